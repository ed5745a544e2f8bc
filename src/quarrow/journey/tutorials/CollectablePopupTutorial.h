// Warns of bombs, on the first level that has one.
#pragma once

#include "quarrow/journey/tutorials/TutorialBase.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
class Icon;
}  // namespace Infrastructure

namespace Features::Tutorials {

class CollectablePopupTutorial final : public TutorialBase {
public:
    using TutorialBase::TutorialBase;
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;
};

class CollectableTutorialPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt;
        Engine::Ref<Infrastructure::Icon> icon;
        Engine::Ref<Infrastructure::GameButton> continueBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit CollectableTutorialPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void SetUp(std::string description, std::string icon);

private:
    void OnInitialize() override;

    Pieces pieces_;
};
CollectableTutorialPopup& BuildCollectableTutorialPopup(Engine::SceneObject& popup);

}  // namespace Features::Tutorials
