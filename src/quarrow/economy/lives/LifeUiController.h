// The two popups about lives: the refill, and the question before a level is left. Leaving costs a life and
// ends the level as a loss; when it costs more than that, the player is told first.
#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class ConfigProvider;
class PopupService;
}  // namespace Infrastructure
namespace Features::ShopUi {
class ShopDoor;
}
namespace Features::Events {
class LevelFinishEvent;
}
namespace Features::LavaQuest {
class LavaQuestEventPopupController;
class LavaQuestStateController;
}  // namespace Features::LavaQuest
namespace Features::Level {
class LevelService;
class LevelSessionStateService;
struct LostItemData;
}  // namespace Features::Level
namespace Features::SuperSpeed {
class SuperSpeedController;
}

namespace Features::Economy {

class BuyLifePopup;
class LifeController;
class LifeUiConfiguration;
class QuitLevelPopup;
enum class QuitLevelState : int32_t;

class LifeUiController final : public Infrastructure::ISystemInitializable,
                               public Infrastructure::ISystemDeinitializable {
public:
    LifeUiController(const Infrastructure::ConfigProvider& configProvider, LifeController& lifeController,
                     Infrastructure::PopupService& popupService, const Level::LevelService& levelService,
                     const Level::LevelSessionStateService& sessionStateService,
                     SuperSpeed::SuperSpeedController& superSpeedController,
                     LavaQuest::LavaQuestStateController& lavaQuest,
                     LavaQuest::LavaQuestEventPopupController& lavaQuestPopups,
                     const ShopUi::ShopDoor& shopDoor, Events::LevelFinishEvent& levelFinishEvent);
    ~LifeUiController() override;

    // The player has left, with a life less or, when nothing was in play, without.
    Engine::Event<bool> OnQuitHandled;
    // The refill needs the player's coins in sight; false when it is over.
    Engine::Event<bool> OnShowCurrencyRequest;

    void ShowBuyLifePopup() { tasks_.Run(ShowBuyLifePopupAsync()); }
    void ShowQuitLevelPopup() { tasks_.Run(ShowQuitLevelPopupAsync()); }

    // Who knows what leaving costs, while there is a level.
    using LostItems = std::function<std::vector<Level::LostItemData>()>;
    void RegisterLostItems(LostItems lostItems) { lostItems_ = std::move(lostItems); }

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> ShowBuyLifePopupAsync();
    Engine::Task<> ShowQuitLevelPopupAsync();
    void RefreshBuyLifePopup();
    void BuyLife();
    void TakeRewardedLife();
    void HandleQuit(QuitLevelState state);
    Engine::Task<> FinishQuitAsync();

    const LifeUiConfiguration& config_;
    LifeController& lifeController_;
    Infrastructure::PopupService& popupService_;
    const Level::LevelService& levelService_;
    const Level::LevelSessionStateService& sessionStateService_;
    SuperSpeed::SuperSpeedController& superSpeedController_;
    LavaQuest::LavaQuestStateController& lavaQuest_;
    LavaQuest::LavaQuestEventPopupController& lavaQuestPopups_;
    const ShopUi::ShopDoor& shopDoor_;
    Events::LevelFinishEvent& levelFinishEvent_;

    LostItems lostItems_;
    Engine::Ref<BuyLifePopup> buyLifePopup_;
    Engine::Ref<QuitLevelPopup> quitLevelPopup_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Economy
