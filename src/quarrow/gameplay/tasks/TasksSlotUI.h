// One kind to eat on the task list: its picture and how many are left. An empty slot shows a tick and closes
// up.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Infrastructure {
class Slot;
}

namespace Features::Level {

class CountFx;

class TasksSlotUI final : public Engine::Component {
public:
    // `root` bounces and shrinks, the object itself keeps its place in the row.
    TasksSlotUI(Infrastructure::Slot& root, CountFx& countFx) : root_(root), countFx_(countFx) {}

    // An empty slot begins to shrink, and has gone.
    Engine::Event<> OnClosing, OnClosed;

    void SetUp(std::string iconValue, int countValue);
    // 0 ends the slot.
    void Refresh(int value);
    void PlayCountFx();

    Engine::RectTransform& IconRect() const;

    void OnDisabled() override;

private:
    void PlayDissapear();

    Infrastructure::Slot& root_;
    CountFx& countFx_;
    Infrastructure::BroTweenSafe shrinkSequence_;
};

TasksSlotUI& BuildTasksSlot(Engine::SceneObject& row);

}  // namespace Features::Level
