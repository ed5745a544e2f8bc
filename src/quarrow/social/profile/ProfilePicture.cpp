#include "quarrow/social/profile/ProfilePicture.h"

#include "engine/ui/UiSystem.h"
#include "engine/ui/paint/Font.h"

namespace Features::PlayerProfile {

using namespace Engine;
using namespace Infrastructure;

ProfilePicture& AddProfilePicture(SceneObject& parent, float size) {
    Icon& frame = AddIcon(parent, {}, size);
    Icon& avatar = AddIcon(frame.Object(), {}, 0.66f * size);
    return frame.Object().Add<ProfilePicture>(frame, avatar);
}

void ProfilePicture::Show(const PlayerProfileAvatarDto& looks,
                          const PlayerProfileConfiguration& configuration) {
    SetAvatar(looks.avatarId, configuration);
    SetFrame(looks.frameId, configuration);
}

void ProfilePicture::SetAvatar(const std::string& avatarId, const PlayerProfileConfiguration& configuration) {
    avatar_->SetPicture(Known(avatarId, configuration.Feature().defaultAvatar));
}

void ProfilePicture::SetFrame(const std::string& frameId, const PlayerProfileConfiguration& configuration) {
    frame_->SetPicture(Known(frameId, configuration.Feature().defaultFrame));
}

const std::string& ProfilePicture::Known(const std::string& id, const std::string& usual) const {
    return frame_->Ui().GetFont().FindSprite(id) ? id : usual;
}

void WriteName(Text& text, std::string name, const PlayerProfileFontData& font) {
    using enum Letters;
    TextSpec spec{.size = text.Style().size, .align = text.Look().alignX};
    if (font.overrideFont) {
        constexpr Letters LettersOf[] = {Ink, White, Coins};
        spec.letters = LettersOf[static_cast<size_t>(font.font)];
        spec.color = font.fontColor;
    }
    text.SetText(std::move(name));
    text.SetLook(LookOf(spec));
}

}  // namespace Features::PlayerProfile
