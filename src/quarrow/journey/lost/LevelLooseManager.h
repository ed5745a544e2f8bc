// What happens when the hole has died: the second chances, one after another, each at its price, and the lost
// level when the player declines. The first bomb of all is forgiven.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/journey/lost/LostItems.h"
#include "quarrow/words/LevelWords.h"

namespace Engine {
class Random;
}
namespace Infrastructure {
class ConfigProvider;
class InputService;
class PopupService;
}  // namespace Infrastructure
namespace Features::ShopUi {
class ShopDoor;
}
namespace Features::Boosters {
class PreBoosterInGamePopupController;
}
namespace Features::Competition {
class CompetitionManager;
}
namespace Features::Economy {
class LifeController;
class Wallet;
}  // namespace Features::Economy
namespace Features::Events {
class CollectItemEvent;
class DeathEvent;
class LevelFinishEvent;
class SecondChanceEvent;
}  // namespace Features::Events
namespace Features::RewardTrack {
class RewardTrackCollectController;
}
namespace Features::LavaQuest {
class LavaQuestEventPopupController;
class LavaQuestStateController;
}  // namespace Features::LavaQuest
namespace Features::SuperSpeed {
class SuperSpeedController;
}
namespace Features::WinStreak {
class WinStreakStateController;
}

namespace Features::Level {

class CollectableItem;
class FirstBombResurrectPopup;
class LevelCompleteManager;
class LevelService;
class LevelTaskManager;
class LevelTimeManager;
class QuitLevelController;
class ResurrectPopup;
struct CurrencyResurrectData;
struct RewardResurrectData;

class LevelLooseManager final : public Infrastructure::ISystemInitializable,
                                public Infrastructure::ISystemDeinitializable,
                                public ILevelSessionSavable {
public:
    LevelLooseManager(const Infrastructure::ConfigProvider& configProvider, const LevelService& levelService,
                      LevelTimeManager& levelTimeManager, LevelTaskManager& levelTaskManager,
                      const LevelCompleteManager& levelCompleteManager, Economy::Wallet& wallet,
                      Economy::LifeController& lifeController, QuitLevelController& quitLevelController,
                      SuperSpeed::SuperSpeedController& superSpeedController,
                      const WinStreak::WinStreakStateController& winStreak,
                      const RewardTrack::RewardTrackCollectController& rewardTrack,
                      LavaQuest::LavaQuestStateController& lavaQuest,
                      LavaQuest::LavaQuestEventPopupController& lavaQuestPopups,
                      const Competition::CompetitionManager& competition,
                      Boosters::PreBoosterInGamePopupController& retryPopup, const ShopUi::ShopDoor& shopDoor,
                      Infrastructure::PopupService& popupService, Infrastructure::InputService& input,
                      Engine::Random& random, Events::DeathEvent& deathEvent,
                      Events::CollectItemEvent& collectItemEvent, Events::LevelFinishEvent& levelFinishEvent,
                      Events::SecondChanceEvent& secondChanceEvent);

    void Initialize() override;
    void Deinitialize() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;

    // Also for a level that was interrupted at this point.
    void HandleDeath();
    LoseReason CurrentLoseReason() const { return attempt_.reason; }
    // What the player loses by giving up now, the most important first.
    std::vector<LostItemData> GetLostItems() const;

private:
    struct Attempt {
        LoseReason reason{};
        int loseCounter = 1;              // bought or watched revivals, and one
        int currencyResurrectNumber = 1;  // bought ones, and one
    };
    void ReactOnDamage(const CollectableItem& item);
    Engine::Task<> OpenFirstBombResurrectPopupAsync();
    Engine::Task<> OpenResurrectPopupAsync(const CurrencyResurrectData& offer);
    // For an advertisement; null when none is offered this time.
    const RewardResurrectData* FindRewardOffer() const;
    void OnBuyResurrect(const CurrencyResurrectData& offer);
    void OnRewardedAdsResurrect(int addedSeconds);
    void OnFirstBombResurrect();
    void OnDeclineResurrect();
    Engine::Task<> LoseLevelAsync();
    void Resurrect(int addedSeconds);

    const Infrastructure::ConfigProvider& configProvider_;
    const LevelService& levelService_;
    LevelTimeManager& levelTimeManager_;
    LevelTaskManager& levelTaskManager_;
    const LevelCompleteManager& levelCompleteManager_;
    Economy::Wallet& wallet_;
    Economy::LifeController& lifeController_;
    QuitLevelController& quitLevelController_;
    SuperSpeed::SuperSpeedController& superSpeedController_;
    const WinStreak::WinStreakStateController& winStreak_;
    const RewardTrack::RewardTrackCollectController& rewardTrack_;
    LavaQuest::LavaQuestStateController& lavaQuest_;
    LavaQuest::LavaQuestEventPopupController& lavaQuestPopups_;
    const Competition::CompetitionManager& competition_;
    Boosters::PreBoosterInGamePopupController& retryPopup_;
    const ShopUi::ShopDoor& shopDoor_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::InputService& input_;
    Engine::Random& random_;
    Events::DeathEvent& deathEvent_;
    Events::CollectItemEvent& collectItemEvent_;
    Events::LevelFinishEvent& levelFinishEvent_;
    Events::SecondChanceEvent& secondChanceEvent_;

    Attempt attempt_;
    bool isLost_ = false;
    Engine::Ref<ResurrectPopup> resurrectPopup_;
    Engine::Ref<FirstBombResurrectPopup> firstBombResurrectPopup_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
