// Tells the player, once in a run, that the phone has no room to save the game. They can go on playing.
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class LoadScreenUI;
class SaveStorage;
}  // namespace Infrastructure

namespace Features::Level {

class WarningService;

class FullDiskWarning final : public Infrastructure::ISystemInitializable,
                              public Infrastructure::ISystemDeinitializable {
public:
    FullDiskWarning(Infrastructure::SaveStorage& saveStorage, const Infrastructure::LoadScreenUI& loadScreen,
                    const WarningService& warningService)
        : saveStorage_(saveStorage), loadScreen_(loadScreen), warningService_(warningService) {}

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> ShowAsync();

    Infrastructure::SaveStorage& saveStorage_;
    const Infrastructure::LoadScreenUI& loadScreen_;
    const WarningService& warningService_;
    Engine::Subscription failures_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
