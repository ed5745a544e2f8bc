#include "quarrow/core/systems/ProgressSaver.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/systems/SystemsRegistry.h"

namespace Infrastructure {

ProgressSaver::ProgressSaver(SaveStorage& saveStorage, SystemsRegistryGlobal& systems,
                             SoftResetEvent& softResetEvent)
    : saveStorage_(saveStorage), systems_(systems) {
    softReset_ = softResetEvent.Subscribe([this](CloudCopy) { isOver_ = true; });
}

bool ProgressSaver::Save() {
    if (isOver_) return false;
    systems_.PrepareSave(saveStorage_.GetProgress());
    return saveStorage_.Save();
}

void ProgressSaver::SaveSoon() {
    if (tasks_.IsIdle()) tasks_.Run(SaveAtEndOfFrameAsync());
}

Engine::Task<> ProgressSaver::SaveAtEndOfFrameAsync() {
    co_await Engine::EndOfFrame();
    Save();
}

}  // namespace Infrastructure
