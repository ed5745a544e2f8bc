// On the level that unlocks a booster, the menu presents it, and in the level everything but its slot grows
// dark until the player has tried it.
#pragma once

#include "quarrow/main_menu/tutorials/TutorialBase.h"
#include "quarrow/words/BoosterType.h"

namespace Infrastructure {
class ConfigProvider;
class MainUIProvider;
class PopupService;
class SceneLoadController;
}  // namespace Infrastructure
namespace Features::Boosters {
struct BoosterData;
}
namespace Features::Level {
class LevelService;
}

namespace Features::Tutorials {

class BoosterTutorial : public TutorialBase {
public:
    BoosterTutorial(const Boosters::BoosterType& type, const Infrastructure::ConfigProvider& configProvider,
                    const Infrastructure::SceneLoadController& sceneLoadController,
                    const Infrastructure::MainUIProvider& mainUI, const Level::LevelService& levelService,
                    Infrastructure::PopupService& popupService);

protected:
    // Null when the table doesn't have it.
    const Boosters::BoosterData* FindBooster() const;
    bool IsNew() const;

    Boosters::BoosterType type_;
    const Infrastructure::ConfigProvider& configProvider_;
    const Infrastructure::SceneLoadController& sceneLoadController_;
    const Infrastructure::MainUIProvider& mainUI_;
    const Level::LevelService& levelService_;
    Infrastructure::PopupService& popupService_;
};

class BoosterPopupTutorial final : public BoosterTutorial {
public:
    using BoosterTutorial::BoosterTutorial;
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;
};

class BoosterInGameTutorial final : public BoosterTutorial {
public:
    using BoosterTutorial::BoosterTutorial;
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;
};

}  // namespace Features::Tutorials
