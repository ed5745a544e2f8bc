#include "quarrow/social/profile/PlayerProfileConfiguration.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::PlayerProfile {

bool IsValidName(std::string_view name) {
    return name.size() >= 3 && name.size() <= 15 && std::ranges::all_of(name, [](char character) {
               return character == ' ' || std::isalnum(static_cast<unsigned char>(character));
           });
}

void PlayerProfileConfiguration::ReplaceData(std::string_view json) {
    auto data =
        Infrastructure::ReadFeatureTable(json, configData_, &PlayerProfileConfigurationData::featureData);
    // A new player could save no profile, nor leave it, under a name that isn't allowed.
    std::string& name = data.featureData.front().defaultName;
    if (!IsValidName(name + "0") || !IsValidName(name + "999999")) {
        if (auto* table = Engine::TableReading::Current(); table && !name.empty())
            table->Refuse({}, Engine::JsonError("featureData[0].defaultName",
                                                fmt::format("'{}' with a number is no name", name)));
        name = "Player";
    }
    configData_ = std::move(data);
}

const PlayerProfileFontData& PlayerProfileConfiguration::GetFont(std::string_view fontId) const {
    static const PlayerProfileFontData AsAround;
    for (std::string_view id : {fontId, std::string_view(Feature().defaultFont)}) {
        auto row = std::ranges::find(Fonts(), id, &PlayerProfileFontData::fontId);
        if (row != Fonts().end()) return *row;
    }
    return AsAround;
}

PlayerProfileAvatarDto PlayerProfileConfiguration::Offered(PlayerProfileAvatarDto looks) const {
    const PlayerProfileFeatureData& feature = Feature();
    auto choose = [](std::string& id, const auto& rows, auto idOf, bool isTabEnabled,
                     const std::string& usual) {
        const bool isOffered = isTabEnabled && std::ranges::find(rows, id, idOf) != rows.end();
        if (!isOffered && !usual.empty()) id = usual;
    };
    choose(looks.avatarId, Avatars(), &PlayerProfileAvatarData::avatarId, feature.isAvatarTabEnabled,
           feature.defaultAvatar);
    choose(looks.frameId, Frames(), &PlayerProfileFrameData::frameId, feature.isFrameTabEnabled,
           feature.defaultFrame);
    choose(looks.fontId, Fonts(), &PlayerProfileFontData::fontId, feature.isNameTabEnabled,
           feature.defaultFont);
    return looks;
}

}  // namespace Features::PlayerProfile
