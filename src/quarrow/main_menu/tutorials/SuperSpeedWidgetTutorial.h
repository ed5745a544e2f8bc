// Shows where the way to super speed begins, in the popup before the first level that counts.
#pragma once

#include "quarrow/main_menu/tutorials/TutorialBase.h"

namespace Infrastructure {
class ConfigProvider;
class InputUiService;
class MainUIProvider;
class PopupService;
class SceneLoadController;
}  // namespace Infrastructure
namespace Features::Level {
class LevelService;
}
namespace Features::SuperSpeed {
class SuperSpeedController;
}

namespace Features::Tutorials {

// The services are borrowed and must outlive the tutorial. Nothing about the progress is stored in
// the object: it lives in the locals of PlayAsync, so a second run begins afresh.
class SuperSpeedWidgetTutorial final : public TutorialBase {
public:
    SuperSpeedWidgetTutorial(const Infrastructure::ConfigProvider& configProvider,
                             const Infrastructure::SceneLoadController& sceneLoadController,
                             const Infrastructure::MainUIProvider& mainUI,
                             Infrastructure::InputUiService& input,
                             Infrastructure::PopupService& popupService,
                             const Level::LevelService& levelService,
                             const SuperSpeed::SuperSpeedController& superSpeed);
    // Four conditions must hold at once: the feature is enabled, the current level is its unlock
    // level, the menu scene is active and PreBoostersPopup is open.
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;

    const Infrastructure::ConfigProvider& configProvider_;
    const Infrastructure::SceneLoadController& sceneLoadController_;
    const Infrastructure::MainUIProvider& mainUI_;
    // Not const like most of its neighbours, because PlayAsync hands it to the wait that precedes
    // the highlight.
    Infrastructure::InputUiService& input_;
    Infrastructure::PopupService& popupService_;
    const Level::LevelService& levelService_;
    // Asked in CanBeStarted alone, for the feature switch and the unlock level.
    const SuperSpeed::SuperSpeedController& superSpeed_;
};

}  // namespace Features::Tutorials
