// Warns of bombs, on the first level that has one.
#pragma once

#include "quarrow/main_menu/tutorials/TutorialBase.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class ConfigProvider;
class GameButton;
class Icon;
class PopupService;
class SceneLoadController;
}  // namespace Infrastructure
namespace Features::Level {
class LevelService;
}

namespace Features::Tutorials {

// Holds its four services by reference, so they must outlive it. PlayAsync is private because it
// is reached through Start of the base, which raises OnComplete after the last step.
class CollectablePopupTutorial final : public TutorialBase {
public:
    CollectablePopupTutorial(const Infrastructure::ConfigProvider& configProvider,
                             const Infrastructure::SceneLoadController& sceneLoadController,
                             const Level::LevelService& levelService,
                             Infrastructure::PopupService& popupService);
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;

    const Infrastructure::ConfigProvider& configProvider_;
    const Infrastructure::SceneLoadController& sceneLoadController_;
    const Level::LevelService& levelService_;
    Infrastructure::PopupService& popupService_;
};

// The popup's view. Its parts are laid out first and handed over as Pieces, so the class itself
// needs no search for them.
class CollectableTutorialPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt;
        Engine::Ref<Infrastructure::Icon> icon;
        Engine::Ref<Infrastructure::GameButton> continueBtn;
    };
    // Static, since it has to run before the popup object exists: the constructor takes its
    // result.
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit CollectableTutorialPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    // Takes the description and the icon only; the header is not among the things a caller can set
    // here. Both strings come by value, so temporaries may be passed.
    void SetUp(std::string description, std::string icon);

private:
    void OnInitialize() override;

    Pieces pieces_;
};
CollectableTutorialPopup& BuildCollectableTutorialPopup(Engine::SceneObject& popup);

}  // namespace Features::Tutorials
