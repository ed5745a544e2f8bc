#include "quarrow/game/Features.h"

namespace Infrastructure {

// One line a feature. `ADD(LavaQuest)` calls AddLavaQuest, which lies in the feature's folder, in
// LavaQuestFeature.cpp. Where the order of their services matters it stands in Order.cpp.
#define FEATURES         \
    ADD(Ground)          \
    ADD(Toolkit)         \
    ADD(Ads)             \
    ADD(BoosterStock)    \
    ADD(CurrencyHud)     \
    ADD(Lives)           \
    ADD(Rewards)         \
    ADD(Wallet)          \
    ADD(Warnings)        \
    ADD(Level)           \
    ADD(BoostersInLevel) \
    ADD(SuperSpeed)      \
    ADD(Account)         \
    ADD(CloudSave)       \
    ADD(Leaderboards)    \
    ADD(Profile)         \
    ADD(Shop)            \
    ADD(FreePaidOffer)   \
    ADD(NoAds)           \
    ADD(SuperDiscount)   \
    ADD(Competition)     \
    ADD(LavaQuest)       \
    ADD(Missions)        \
    ADD(RewardTrack)     \
    ADD(Scoring)         \
    ADD(SeasonPass)      \
    ADD(WinStreak)       \
    ADD(LevelAnalytics)  \
    ADD(BeforeLevel)     \
    ADD(LevelOutcome)    \
    ADD(LostLevel)       \
    ADD(Menu)            \
    ADD(Recommendations) \
    ADD(Settings)        \
    ADD(Tutorials)       \
    ADD(WonLevel)

#define ADD(Name) void Add##Name(FeatureList& game);
FEATURES
#undef ADD

const FeatureList& GameFeatures() {
    static const FeatureList features = [] {
        FeatureList game;
#define ADD(Name) Add##Name(game);
        FEATURES
#undef ADD
        return game;
    }();
    return features;
}

}  // namespace Infrastructure
