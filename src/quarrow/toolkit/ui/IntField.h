// A number between a minus and a plus, for developers' panels:
//
//     IntField& level = AddIntField(panel, {.labelName = "Level", .initialValue = 1, .valueMin = 1});
//     level.Initialize();
//
// Nothing in the game uses this yet: it waits for developers' panels that set numbers.
#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
class Text;
}

namespace Infrastructure {

class GameButton;

ENGINE_ENUM(ClampType, int32_t, None = 0,
            ClampMinMax = 1,   // stops at its bounds
            CycleMinMax = 2);  // goes on at the other one

struct IntFieldSpec {
    std::string labelName;
    int initialValue = 0;
    int step = 1;
    ClampType clampType = ClampType::ClampMinMax;
    int valueMin = 0;
    int valueMax = 100;
};

class IntField final : public Engine::Component {
public:
    struct Pieces {
        Engine::Ref<GameButton> minus, plus;
        Engine::Ref<Engine::Text> label, state;
    };
    IntField(const IntFieldSpec& spec, Pieces pieces) : spec_(spec), pieces_(std::move(pieces)) {}

    void Initialize();
    void Deinitialize() { clicks_.Clear(); }
    int CurrentValue() const { return currentValue_; }
    void Set(int value);

private:
    IntFieldSpec spec_;
    Pieces pieces_;
    int currentValue_ = 0;
    Engine::Subscriptions clicks_;
};

IntField& AddIntField(Engine::SceneObject& parent, const IntFieldSpec& spec);

}  // namespace Infrastructure
