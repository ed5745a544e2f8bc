// The face of a player or rival on the lava quest, on the round frame that it stands, jumps and sinks with.
#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace Engine {
class CanvasGroup;
class RectMask;
}  // namespace Engine
namespace Infrastructure {
class BroSequence;
class Icon;
}  // namespace Infrastructure

namespace Features::LavaQuest {

class CharacterIcon final : public Engine::Component {
public:
    static constexpr float Size = 120;

    struct Look {
        std::string face;
        std::string back;
        bool operator==(const Look&) const = default;
    };
    struct Pieces {
        Infrastructure::Icon& back;
        Infrastructure::Icon& face;
        Engine::CanvasGroup& group;
        Engine::RectMask& mask;
        Engine::SceneObject& lavaFx;
    };
    explicit CharacterIcon(const Pieces& pieces) : pieces_(pieces) {}

    void SetIcon(const Look& look);
    // Puts its foot there, from the middle of the parent's lower edge, upright and in full.
    void SetPosition(Engine::Vec2 foot, float size = 1);

    // Into a sequence, at that time of it.
    void AddFadeIn(Infrastructure::BroSequence& sequence, float at, float duration);
    void AddJump(Infrastructure::BroSequence& sequence, float at, float duration, Engine::Vec2 foot,
                 float size);
    // Down into the lava, turned by so many degrees.
    void AddSinking(Infrastructure::BroSequence& sequence, float at, float duration, float turn);

private:
    Pieces pieces_;
};

CharacterIcon& AddCharacterIcon(Engine::SceneObject& parent);

}  // namespace Features::LavaQuest
