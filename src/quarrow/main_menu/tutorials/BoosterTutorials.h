// On the level that unlocks a booster, the menu presents it, and everything but its slot grows dark until the
// player has tried it: in the level, or in the popup before it.
#pragma once

#include "quarrow/main_menu/tutorials/TutorialBase.h"
#include "quarrow/words/BoosterType.h"

namespace Infrastructure {
class ConfigProvider;
class InputUiService;
class MainUIProvider;
class PopupService;
class SceneLoadController;
}  // namespace Infrastructure
namespace Features::Boosters {
class BoosterModel;
class BoostersManager;
}  // namespace Features::Boosters
namespace Features::Level {
class LevelService;
}

namespace Features::Tutorials {

class TutorialConfiguration;

// Common ground of the booster tutorials: the services, the booster's type and the test of its
// level. A derived class adds its own condition and its steps.
class BoosterTutorial : public TutorialBase {
public:
    BoosterTutorial(const Boosters::BoosterType& type, const Infrastructure::ConfigProvider& configProvider,
                    const Infrastructure::SceneLoadController& sceneLoadController,
                    const Infrastructure::MainUIProvider& mainUI, Infrastructure::InputUiService& input,
                    Infrastructure::PopupService& popupService, const Level::LevelService& levelService,
                    Boosters::BoostersManager& boostersManager);

protected:
    // Must not be called when the manager has no model of this type.
    const Boosters::BoosterModel& Booster() const;
    // True when the booster is known and its unlock level is the current level; an unknown type
    // gives false.
    bool IsNew() const;

    Boosters::BoosterType type_;
    // Fetched once, in the constructor, so the provider must be able to give it by the time a
    // tutorial is built.
    const TutorialConfiguration& configuration_;
    const Infrastructure::SceneLoadController& sceneLoadController_;
    const Infrastructure::MainUIProvider& mainUI_;
    Infrastructure::InputUiService& input_;
    Infrastructure::PopupService& popupService_;

private:
    // Private, as derived classes reach the level and the models through IsNew and Booster.
    const Level::LevelService& levelService_;
    Boosters::BoostersManager& boostersManager_;
};

// Plays in the menu scene and ends when its popup is closed.
class BoosterPopupTutorial final : public BoosterTutorial {
public:
    using BoosterTutorial::BoosterTutorial;
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;
};

// Plays in the game scene and ends with a tap on the booster's slot in the HUD.
class BoosterInGameTutorial final : public BoosterTutorial {
public:
    using BoosterTutorial::BoosterTutorial;
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;
};

// Plays in the menu while PreBoostersPopup is open, and ends when the slot of this type is clicked
// there.
class PreBoosterTutorial final : public BoosterTutorial {
public:
    using BoosterTutorial::BoosterTutorial;
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;
};

}  // namespace Features::Tutorials
