// Turns the last bite of a level's list into a won level: books it, pays its coins, and shows the joy and the
// reward. The player's continue leads to the next scene, past an advertisement at times; whoever watches one
// for more coins is spared that.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class Advertisement;
class ConfigProvider;
class InputService;
class PopupService;
class SceneLoadController;
}  // namespace Infrastructure
namespace Features::Economy {
class CurrencyHudFxService;
class Wallet;
}  // namespace Features::Economy
namespace Features::Events {
class AllTaskCompleteEvent;
class LevelFinishEvent;
}  // namespace Features::Events
namespace Features::LavaQuest {
class LavaQuestEventPopupController;
class LavaQuestStateController;
}  // namespace Features::LavaQuest
namespace Features::RewardTrack {
class RewardTrackCollectController;
}
namespace Features::SuperSpeed {
class SuperSpeedController;
}
namespace Features::WinStreak {
class WinStreakStateController;
}

namespace Features::Level {

class CollectableCurrencyService;
class LevelCompleteConfig;
class LevelService;
class LevelTimeManager;

class LevelCompleteManager final : public Infrastructure::ISystemInitializable,
                                   public Infrastructure::ISystemDeinitializable {
public:
    LevelCompleteManager(const Infrastructure::ConfigProvider& configProvider, LevelService& levelService,
                         LevelTimeManager& levelTimeManager,
                         const CollectableCurrencyService& collectableCurrency, Economy::Wallet& wallet,
                         Economy::CurrencyHudFxService& currencyHudFxService,
                         SuperSpeed::SuperSpeedController& superSpeedController,
                         WinStreak::WinStreakStateController& winStreak,
                         RewardTrack::RewardTrackCollectController& rewardTrack,
                         LavaQuest::LavaQuestStateController& lavaQuest,
                         LavaQuest::LavaQuestEventPopupController& lavaQuestPopups,
                         Infrastructure::Advertisement& advertisement,
                         Infrastructure::PopupService& popupService, Infrastructure::InputService& input,
                         Infrastructure::SceneLoadController& sceneLoadController,
                         Events::AllTaskCompleteEvent& allTaskCompleteEvent,
                         Events::LevelFinishEvent& levelFinishEvent);

    void Initialize() override;
    void Deinitialize() override;

    // The coins that the current level pays, as the player is told.
    int GetButtonCoins() const;
    // How often each treat of the reward track counts.
    int GetTreatMultiplier() const;

private:
    void OnWin();
    Engine::Task<> OpenCompletePopupsAsync(int coins, int adsReward);
    Engine::Task<> ContinueAsync();
    void MultiplyByRewardedAds(int adsReward);
    Engine::Task<> ReturnToMainMenuAsync();
    // Of the things on the level's list.
    std::vector<std::string> TaskPictures() const;

    const Infrastructure::ConfigProvider& configProvider_;
    const LevelCompleteConfig& config_;
    LevelService& levelService_;
    LevelTimeManager& levelTimeManager_;
    const CollectableCurrencyService& collectableCurrency_;
    Economy::Wallet& wallet_;
    Economy::CurrencyHudFxService& currencyHudFxService_;
    SuperSpeed::SuperSpeedController& superSpeedController_;
    WinStreak::WinStreakStateController& winStreak_;
    RewardTrack::RewardTrackCollectController& rewardTrack_;
    LavaQuest::LavaQuestStateController& lavaQuest_;
    LavaQuest::LavaQuestEventPopupController& lavaQuestPopups_;
    Infrastructure::Advertisement& advertisement_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::InputService& input_;
    Infrastructure::SceneLoadController& sceneLoadController_;
    Events::AllTaskCompleteEvent& allTaskCompleteEvent_;
    Events::LevelFinishEvent& levelFinishEvent_;

    bool isExitSceneRequested_ = false;
    Engine::Subscription winning_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
