// Saves the player's game between two changes of scene, so that a crash costs nothing that was given:
//
//     saver.SaveSoon();               // at the end of this frame, once for all who ask
//     if (!saver.Save()) co_return;   // now; whether it lies on the disk
//
// Give a thing and note that it was given in one step, without a wait between them: a save holds both or
// neither.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"

namespace Infrastructure {

class SaveStorage;
class SoftResetEvent;
class SystemsRegistryGlobal;

class ProgressSaver {
public:
    ProgressSaver(SaveStorage& saveStorage, SystemsRegistryGlobal& systems, SoftResetEvent& softResetEvent);

    void SaveSoon();
    bool Save();

private:
    Engine::Task<> SaveAtEndOfFrameAsync();

    SaveStorage& saveStorage_;
    SystemsRegistryGlobal& systems_;
    // The file then holds what the new start begins with.
    bool isOver_ = false;
    Engine::Subscription softReset_;
    Engine::TaskScope tasks_;
};

}  // namespace Infrastructure
