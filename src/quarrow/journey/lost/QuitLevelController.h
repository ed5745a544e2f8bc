// Lets the player leave a level. That costs a life and ends the level as a loss; when it costs more than the
// life, the player is told first.
#pragma once

#include <functional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class PopupService;
}
namespace Features::Economy {
class LifeController;
}
namespace Features::Events {
class LevelFinishEvent;
}
namespace Features::LavaQuest {
class LavaQuestEventPopupController;
class LavaQuestStateController;
}  // namespace Features::LavaQuest
namespace Features::SuperSpeed {
class SuperSpeedController;
}

namespace Features::Level {

class LevelService;
class LevelSessionStateService;
class QuitLevelPopup;
enum class QuitLevelState : int32_t;
struct LostItemData;

class QuitLevelController final : public Infrastructure::ISystemDeinitializable {
public:
    QuitLevelController(Economy::LifeController& lifeController, Infrastructure::PopupService& popupService,
                        const LevelService& levelService, const LevelSessionStateService& sessionStateService,
                        SuperSpeed::SuperSpeedController& superSpeedController,
                        LavaQuest::LavaQuestStateController& lavaQuest,
                        LavaQuest::LavaQuestEventPopupController& lavaQuestPopups,
                        Events::LevelFinishEvent& levelFinishEvent);
    ~QuitLevelController() override;

    // The player has left, with a life less or, when nothing was in play, without.
    Engine::Event<bool> OnQuitHandled;

    void ShowQuitLevelPopup() { tasks_.Run(ShowQuitLevelPopupAsync()); }

    // Who knows what leaving costs, while there is a level.
    using LostItems = std::function<std::vector<LostItemData>()>;
    void RegisterLostItems(LostItems lostItems) { lostItems_ = std::move(lostItems); }

    void Deinitialize() override;

private:
    Engine::Task<> ShowQuitLevelPopupAsync();
    void HandleQuit(QuitLevelState state);
    Engine::Task<> FinishQuitAsync();

    Economy::LifeController& lifeController_;
    Infrastructure::PopupService& popupService_;
    const LevelService& levelService_;
    const LevelSessionStateService& sessionStateService_;
    SuperSpeed::SuperSpeedController& superSpeedController_;
    LavaQuest::LavaQuestStateController& lavaQuest_;
    LavaQuest::LavaQuestEventPopupController& lavaQuestPopups_;
    Events::LevelFinishEvent& levelFinishEvent_;

    LostItems lostItems_;
    Engine::Ref<QuitLevelPopup> quitLevelPopup_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
