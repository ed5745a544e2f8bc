// One kind to eat on the task list: its picture and how many are left. An empty slot shows a tick and closes
// up.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class Shape;
class SpriteAtlas;
class Text;
struct Sprite;
}  // namespace Engine

namespace Features::Level {

class TasksSlotUI final : public Engine::Component {
public:
    static constexpr float Width = 148;  // with the gap to the next one

    struct Pieces {
        Engine::SceneObject& root;  // bounces
        Engine::Shape& icon;
        Engine::Text& count;
        Engine::SceneObject& checkMark;
    };
    explicit TasksSlotUI(const Pieces& pieces);

    // Null shows no picture.
    void SetUp(const Engine::Sprite* iconValue, int countValue);
    // 0 ends the slot.
    void Refresh(int value);
    void PlayCountFx();

    Engine::RectTransform& IconRect() const;

    void OnDisabled() override;

private:
    void PlayDissapear();

    Pieces pieces_;
    Engine::Curve bounceCurve_, scaleCurve_;
    Infrastructure::BroTweenSafe bounceTween_, shrinkSequence_;
};

TasksSlotUI& BuildTasksSlot(Engine::SceneObject& row, const Engine::SpriteAtlas& pictures);

}  // namespace Features::Level
