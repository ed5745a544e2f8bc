#include "quarrow/journey/tutorials/TutorialBase.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace Features::Tutorials {

using namespace Infrastructure;

TutorialGame::TutorialGame(const ConfigProvider& configs, const MainUIProvider& mainUI,
                           const InputService& input, InputUiService& uiInput, PopupService& popups,
                           TooltipService& tooltips, const Level::LevelService& levels,
                           FreeScreen& freeScreen, PauseService& pause, const SceneLoadController& scenes)
    : configs(configs),
      configuration(configs.Get<TutorialConfiguration>()),
      mainUI(mainUI),
      input(input),
      uiInput(uiInput),
      popups(popups),
      tooltips(tooltips),
      levels(levels),
      freeScreen(freeScreen),
      pause(pause),
      scenes_(scenes) {}

bool TutorialGame::IsInLevel() const {
    return scenes_.IsGameSceneActive();
}
bool TutorialGame::IsInMenu() const {
    return scenes_.IsMetaSceneActive();
}

void TutorialBase::Start() {
    steps_.Run(PlayToTheEndAsync());
}

Engine::Task<> TutorialBase::PrepareAsync(float seconds) {
    co_await WaitWithoutInput(game_.uiInput, seconds);
    if (!CanBeStarted()) throw Engine::OperationCancelled();
}

Engine::Task<> TutorialBase::PlayToTheEndAsync() {
    bool isCompleted = true;
    try {
        co_await PlayAsync();
    } catch (const Engine::OperationCancelled&) {
        isCompleted = false;
    } catch (const std::exception& error) {
        Engine::Log::Error("[Tutorials] {} failed and was skipped: {}", Engine::ShortTypeName(typeid(*this)),
                           error.what());
        isCompleted = false;
    }
    OnEnd.Raise(isCompleted);
}

}  // namespace Features::Tutorials
