#include "quarrow/social/profile/PlayerProfileConfiguration.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::PlayerProfile {

void PlayerProfileConfiguration::ReplaceData(std::string_view json) {
    configData_ =
        Infrastructure::ReadFeatureTable(json, configData_, &PlayerProfileConfigurationData::featureData);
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
