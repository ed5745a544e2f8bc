// Where the game may show an advertisement. The publisher knows each place by its key.
#pragma once

#include <cstdint>
#include <string_view>

namespace Infrastructure {

enum class AdKind : uint8_t {
    Rewarded,      // the player asked for it and gets something for watching
    Interstitial,  // between two scenes
};

struct AdPlacement {
    AdKind kind;
    std::string_view key;
};

enum class AdResult : uint8_t { Refused, ClosedEarly, Finished };

namespace AdsKeys {

namespace Rewarded {
constexpr AdPlacement LvlCompleteMulti{AdKind::Rewarded, "ad_rewarded_level_complete_multi"};
constexpr AdPlacement Resurrect{AdKind::Rewarded, "ad_rewarded_resurrect"};
constexpr AdPlacement BuyLife{AdKind::Rewarded, "ad_rewarded_buy_life"};
constexpr AdPlacement ShopRewardedCoins{AdKind::Rewarded, "ad_rewarded_coins"};
constexpr AdPlacement SeasonPassSlot{AdKind::Rewarded, "ad_rewarded_season_pass_slot"};
}  // namespace Rewarded

namespace Inter {
constexpr AdPlacement LvlComplete{AdKind::Interstitial, "ad_interstitial_level_completed"};
}  // namespace Inter

}  // namespace AdsKeys

}  // namespace Infrastructure
