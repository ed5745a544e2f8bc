// Starts the next level from the menu, by its button or at a StartLevelRequest, unless the player has no life
// left: then those are offered first. Features that prepare a level for its start, such as the choice of
// boosters, listen to OnStartClicked.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/LevelWords.h"

namespace Infrastructure {
class InputUiService;
class MainUIProvider;
}  // namespace Infrastructure
namespace Features::Economy {
class LifeController;
class LifeUiController;
}  // namespace Features::Economy
namespace Features::Events {
class StartLevelRequest;
}
namespace Features::Level {
class LevelService;
}
namespace Features::WinStreak {
class WinStreakStateController;
}

namespace Features::MainMenu {

class StartLevelButtonView;

struct StartLevelArgs {
    int levelNumber;
    Level::LevelDifficulty difficulty;
};

class StartLevelButtonController final : public Infrastructure::ISystemInitializable,
                                         public Infrastructure::IEssential,
                                         public Infrastructure::ISystemDeinitializable {
public:
    StartLevelButtonController(const Infrastructure::MainUIProvider& mainUIProvider,
                               const Level::LevelService& levelService,
                               const Economy::LifeController& lifeController,
                               Economy::LifeUiController& lifeUiController,
                               const WinStreak::WinStreakStateController* winStreak,
                               Infrastructure::InputUiService& inputUiService,
                               Events::StartLevelRequest& startLevelRequest);

    Engine::Event<const StartLevelArgs&> OnStartClicked;

    void Initialize() override;
    void Deinitialize() override;

private:
    void StartLevel();

    StartLevelButtonView& startLevelButtonView_;
    const Level::LevelService& levelService_;
    const Economy::LifeController& lifeController_;
    Economy::LifeUiController& lifeUiController_;
    const WinStreak::WinStreakStateController* winStreak_;
    Infrastructure::InputUiService& inputUiService_;
    Events::StartLevelRequest& startLevelRequest_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::MainMenu
