#include "quarrow/economy/warnings/FullDiskWarning.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/economy/warnings/TextKeys.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"

namespace Features::Level {

void FullDiskWarning::Initialize() {
    failures_ = saveStorage_.OnSaveFailed.Subscribe([this] {
        failures_.Dispose();
        tasks_.Run(ShowAsync());
    });
}

void FullDiskWarning::Deinitialize() {
    failures_.Dispose();
    tasks_.Clear();
}

// Most saves happen behind the load screen.
Engine::Task<> FullDiskWarning::ShowAsync() {
    co_await Engine::Until([this] { return !loadScreen_.IsOpened(); });
    warningService_.ShowAlert(Infrastructure::TextOf(Infrastructure::LocKeys::Warning::FullDisk),
                              Infrastructure::Pool::FloatingTextType::RedAlert, {0, 0}, true);
}

}  // namespace Features::Level
