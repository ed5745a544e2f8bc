// How far the player is on the way to something: a card with its picture, its name and the steps that are
// done. Before it opens there is a padlock, and the words that tell when. A tap on the card explains it.
//
//     StepsCard& card = AddStepsCard(tray, {.width = 788, .picture = "streak", .name = "Win streak"});
//     card.GetSteps().SetSteps(5, 3);
#pragma once

#include "quarrow/toolkit/ui/Meters.h"

namespace Infrastructure {

class StepsCard final : public Engine::Component {
public:
    Icon& Picture() const { return *picture_; }
    Steps& GetSteps() const { return *steps_; }
    CustomButton& Button() const { return *button_; }
    // On the right of the name: how far, in figures.
    Engine::Text& Count() const { return *count_; }
    void SetLocked(bool isLocked, std::string words = {});

private:
    friend StepsCard& AddStepsCard(Engine::SceneObject& parent, const struct StepsCardSpec& spec);
    Engine::Ref<Icon> picture_, lock_;
    Engine::Ref<Engine::Text> count_, lockedTxt_;
    Engine::Ref<Steps> steps_;
    Engine::Ref<CustomButton> button_;
};
struct StepsCardSpec {
    float width = 788;
    std::string picture;
    std::string name;
};
StepsCard& AddStepsCard(Engine::SceneObject& parent, const StepsCardSpec& spec);

}  // namespace Infrastructure
