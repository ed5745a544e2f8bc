#include "quarrow/social/profile/ProfileInputs.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/social/profile/PlayerProfileConfiguration.h"
#include "quarrow/social/profile/ProfileChoiceList.h"
#include "quarrow/social/profile/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::PlayerProfile {

namespace LocKeys = Infrastructure::LocKeys;

namespace {

bool MayBeInAName(char32_t character) {
    return character == ' ' || (character < 128 && std::isalnum(static_cast<int>(character)));
}

// Without spaces around it, and one at a time inside.
std::string Tidy(std::string_view text) {
    std::string name;
    for (char character : text) {
        if (character != ' ') {
            name += character;
        } else if (!name.empty() && name.back() != ' ') {
            name += ' ';
        }
    }
    if (name.ends_with(' ')) name.pop_back();
    return name;
}

}  // namespace

void TakeOnlyNames(Engine::TextInput& input, Engine::Event<>& onWrongSymbol) {
    input.SetValidator([&onWrongSymbol](const std::string&, int, char32_t character) -> char32_t {
        if (MayBeInAName(character)) return character;
        onWrongSymbol.Raise();
        return 0;
    });
}

std::string TakeName(Engine::TextInput& input) {
    std::string name = Tidy(input.Value());
    input.SetText(name);
    return name;
}

SavingNote::SavingNote(Infrastructure::GameButton& save) : lock_(save.Object()), save_(save) {
    save.SetText(Infrastructure::TextOf(LocKeys::PlayerProfileEditPopup::Saving));
}

SavingNote::~SavingNote() {
    if (save_) save_->SetText(Infrastructure::TextOf(LocKeys::PlayerProfileEditPopup::SaveButton));
}

void AddAvatars(ProfileChoiceList& list, const PlayerProfileConfiguration& configuration) {
    for (const PlayerProfileAvatarData& row : configuration.Avatars()) {
        if (row.avatarId == configuration.Feature().defaultAvatar) continue;
        Infrastructure::AddIcon(list.Add(row.avatarId), row.avatarId, 130);
    }
}

}  // namespace Features::PlayerProfile
