// Lets the player leave a level. That costs a life and ends the level as a loss; when it costs more than the
// life, the player is told first.
#pragma once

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
class LeaveLevelRequest;
}

namespace Features::Level {

class LevelOutcome;
class LostItemList;
class QuitLevelPopup;
enum class QuitLevelState : int32_t;

class QuitLevelController final : public Infrastructure::ISystemInitializable,
                                  public Infrastructure::ISystemDeinitializable {
public:
    QuitLevelController(Infrastructure::PopupService& popupService, LevelOutcome& outcome,
                        const LostItemList* lostItems, Economy::LifeController& lifeController,
                        Events::LeaveLevelRequest& leaveLevelRequest);
    ~QuitLevelController() override;

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> ShowQuitLevelPopupAsync();
    // What leaving costs now.
    void Ask();
    bool CostsLife() const;
    void HandleQuit(QuitLevelState state);

    Infrastructure::PopupService& popupService_;
    LevelOutcome& outcome_;
    const LostItemList* lostItems_;
    Economy::LifeController& lifeController_;
    Events::LeaveLevelRequest& leaveLevelRequest_;

    Engine::Ref<QuitLevelPopup> quitLevelPopup_;
    bool isLifeAsked_ = false;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
