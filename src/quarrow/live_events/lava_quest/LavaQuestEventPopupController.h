// Shows the lava quest on its lake: how it stands, and what the last level has changed. The end of a level
// schedules that with the LavaQuestStateController and then waits here until the player has seen it:
//
//     lavaQuest.ScheduleActionWin();
//     co_await lavaQuestPopups.PlayScheduledActionAsync();
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/live_events/lava_quest/LavaQuestPopups.h"

namespace Engine {
class Random;
}
namespace Infrastructure {
class ConfigProvider;
class PopupService;
}  // namespace Infrastructure
namespace Features::PlayerProfile {
class PlayerProfileController;
}

namespace Features::LavaQuest {

class LavaQuestEventPopup;
class LavaQuestStateController;

class LavaQuestEventPopupController final : public Infrastructure::ISystemDeinitializable {
public:
    LavaQuestEventPopupController(const Infrastructure::ConfigProvider& configProvider,
                                  LavaQuestStateController& stateController,
                                  Infrastructure::PopupService& popupService,
                                  const PlayerProfile::PlayerProfileController& playerProfileController,
                                  Engine::Random& random);

    // Each ends when the player has closed what it opened. This one ends at once when there is nothing to
    // show, and tells of a run whose time is over.
    Engine::Task<> PlayScheduledActionAsync();
    Engine::Task<> OpenPopupAsync();
    // Those who set out with the player.
    Engine::Task<> OpenConnectPlayersPopupAsync();

    void Deinitialize() override;

private:
    struct Prize {
        std::string icon;
        Economy::RewardItemVisualData visual;
    };
    Engine::Task<> PlayMoveAsync();
    Engine::Task<> OpenCongratulationPopupAsync(Prize prize, int rivals);
    Engine::Task<> OpenPlayersPopupAsync(LavaQuestPlayersPopup::View view);
    Engine::Task<> OpenInfoPopupAsync();
    Engine::Task<Engine::Ref<LavaQuestEventPopup>> PrepareAsync();
    Prize CurrentPrize() const;
    std::vector<CharacterIcon::Look> TakeFaces(int count);

    const Infrastructure::ConfigProvider& configProvider_;
    LavaQuestStateController& stateController_;
    Infrastructure::PopupService& popupService_;
    const PlayerProfile::PlayerProfileController& playerProfileController_;
    Engine::Random& random_;

    // Who is on the stones: the player, then rivals as chance has them. They stay until they fall.
    std::vector<CharacterIcon::Look> faces_;
    Engine::Subscription infoRequest_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::LavaQuest
