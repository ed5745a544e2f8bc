#include "quarrow/gameplay/items/CollectableItemDeactivator.h"

#include "engine/base/FrameClock.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

CollectableItemDeactivator::CollectableItemDeactivator(const Engine::FrameClock& clock,
                                                       Events::CollectItemEvent& collectItemEvent)
    : clock_(clock), collectItemEvent_(collectItemEvent) {
    active_.reserve(500);
}

void CollectableItemDeactivator::Initialize() {
    if (collecting_) return;
    collecting_ = collectItemEvent_.Subscribe([this](CollectableItem* item) {
        item->SetCollidersActive(false);
        item->MarkAsCollected();  // or it would be eaten again in a level that is resumed now
        active_.push_back({LifeTime, item});
    });
}

void CollectableItemDeactivator::Deinitialize() {
    collecting_.Dispose();
    active_.clear();
}

void CollectableItemDeactivator::Tick() {
    for (size_t i = 0; i < active_.size();) {
        active_[i].time -= clock_.Delta();
        if (active_[i].time > 0) {
            ++i;
            continue;
        }
        active_[i].item->SetObjectActive(false);
        active_[i] = active_.back();
        active_.pop_back();
    }
}

}  // namespace Features::Level
