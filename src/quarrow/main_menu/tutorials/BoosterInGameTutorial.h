// On the level that unlocks a booster: everything but its slot grows dark, and the player tries it.
#pragma once

#include "quarrow/main_menu/tutorials/TutorialBase.h"
#include "quarrow/words/BoosterType.h"

namespace Infrastructure {
class ConfigProvider;
class MainUIProvider;
class SceneLoadController;
}  // namespace Infrastructure
namespace Features::Boosters {
struct BoosterData;
}
namespace Features::Level {
class LevelService;
}

namespace Features::Tutorials {

struct TutorialPlaces;

// Teaches one booster, given by its type. The services are held by reference and must outlive the
// tutorial; the type is the tutorial's own copy.
class BoosterInGameTutorial final : public TutorialBase {
public:
    BoosterInGameTutorial(const Boosters::BoosterType& type,
                          const Infrastructure::ConfigProvider& configProvider,
                          const Infrastructure::SceneLoadController& sceneLoadController,
                          const Infrastructure::MainUIProvider& mainUI,
                          const Level::LevelService& levelService);
    // True only in the game scene of the level whose number equals the booster's unlock level.
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;
    // Null when the configuration has no in-game booster of this type; CanBeStarted then answers
    // false, and PlayAsync counts on that having been checked.
    const Boosters::BoosterData* FindBooster() const;

    Boosters::BoosterType type_;
    const Infrastructure::ConfigProvider& configProvider_;
    const Infrastructure::SceneLoadController& sceneLoadController_;
    const Infrastructure::MainUIProvider& mainUI_;
    const Level::LevelService& levelService_;
};

}  // namespace Features::Tutorials
