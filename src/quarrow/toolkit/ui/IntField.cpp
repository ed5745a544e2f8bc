#include "quarrow/toolkit/ui/IntField.h"

#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

using namespace Engine;

void IntField::Initialize() {
    pieces_.label->SetText(spec_.labelName);
    Set(spec_.initialValue);
    clicks_.Clear();
    clicks_ += pieces_.plus->OnClick.Subscribe([this] { Set(currentValue_ + spec_.step); });
    clicks_ += pieces_.minus->OnClick.Subscribe([this] { Set(currentValue_ - spec_.step); });
}

void IntField::Set(int value) {
    if (spec_.clampType == ClampType::ClampMinMax) {
        value = std::clamp(value, spec_.valueMin, spec_.valueMax);
    } else if (spec_.clampType == ClampType::CycleMinMax) {
        if (value < spec_.valueMin) {
            value = spec_.valueMax;
        } else if (value > spec_.valueMax) {
            value = spec_.valueMin;
        }
    }
    currentValue_ = value;
    pieces_.state->SetText(std::to_string(value));
}

IntField& AddIntField(SceneObject& parent, const IntFieldSpec& spec) {
    Row& row = AddRow(parent, {.roomOnTheRight = 360});
    auto addButton = [&](const char* sign, float fromRight) {
        GameButton& button = AddRoundButton(row.Object(), Tone::Blue, {}, sign);
        Place(button).In(Spot::Right, {-fromRight, 0});
        button.SetHapticType(HapticType::LightImpact);
        return Ref<GameButton>(button);
    };
    Text& state = AddText(row.Object(), {});
    Place(state).Size(130, 80).In(Spot::Right, {-130, 0});
    return row.Object().Add<IntField>(
        spec, IntField::Pieces{addButton("-", 260), addButton("+", 20), row.Label(), state});
}

}  // namespace Infrastructure
