// What other players see of a player beside the name. The game server keeps it as a JSON text in the
// account's avatar url.
#pragma once

#include <optional>
#include <string_view>

#include "quarrow/social/account/PlayerProfileData.h"

namespace Features::Social {

struct PlayerStatistics {
    int32_t firstWinCount = 0;
    int32_t totalWinCount = 0;
    int32_t maxWinStreak = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = PlayerStatistics;
        return Engine::FieldList(Field("fwc", &S::firstWinCount), Field("twc", &S::totalWinCount),
                                 Field("mws", &S::maxWinStreak));
    }
};

struct PlayerMetaData {
    // Accounts of older games hold the looks alone. Nothing when it is neither: other players wrote the text.
    static std::optional<PlayerMetaData> Read(std::string_view json);

    PlayerProfile::PlayerProfileAvatarDto playerAvatar;
    PlayerStatistics playerStatistics;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("pa", &PlayerMetaData::playerAvatar),
                                 Engine::Field("ps", &PlayerMetaData::playerStatistics));
    }
};

}  // namespace Features::Social
