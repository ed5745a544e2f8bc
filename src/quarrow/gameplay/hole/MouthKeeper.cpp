#include "quarrow/gameplay/hole/MouthKeeper.h"

#include "engine/physics/GroundOpening.h"
#include "engine/physics/PhysicsBody.h"
#include "quarrow/gameplay/hole/LayerChanger.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Engine;

void MouthKeeper::PhysicsStep() {
    if (++steps_ % StepsBetweenLooks) return;
    std::swap(guests_, before_);
    guests_.clear();
    Vec3 way = opening_.Position() - std::exchange(position_, opening_.Position());
    for (PhysicsCollider* collider : opening_.Mouth().Inside()) guests_.push_back(Look(*collider, way));
    for (Guest& guest : guests_) Judge(guest);
}

MouthKeeper::Guest MouthKeeper::Look(PhysicsCollider& collider, Vec3 way) const {
    Vec3 center = collider.Body().CenterOfMass();
    auto last = std::ranges::find(before_, &collider, &Guest::collider);
    if (last == before_.end()) return {&collider, center, center.y};
    Guest guest = *last;
    float radius = opening_.Radius();
    bool isSinking = center.y < guest.lowest - 0.03f * radius;
    bool isCarried =
        glm::length(way) > 0.05f * radius && glm::dot(center - guest.center, way) > 0.6f * glm::dot(way, way);
    guest.stuckLooks = isSinking ? 0 : guest.stuckLooks + 1;
    guest.carriedLooks = isCarried && !isSinking ? guest.carriedLooks + 1 : 0;
    guest.lowest = std::min(guest.lowest, center.y);
    guest.center = center;
    return guest;
}

void MouthKeeper::Judge(Guest& guest) const {
    // The first bite of a thing switches all its colliders off.
    CollectableItem* item = guest.collider->IsEnabled() ? ItemOf(*guest.collider) : nullptr;
    if (!item) return;
    if (guest.leftBehindBy > 0) {
        // A hole that has grown may try again.
        if (opening_.Radius() <= guest.leftBehindBy) return;
        item->SetCollidersLayerToNonCollab();
        item->PhysicsFree();
        guest = {guest.collider, guest.center, guest.center.y};
    } else if (item->Group() != ItemGroup::Damage && HasTippedIn(*guest.collider)) {
        if (guest.stuckLooks >= LooksForStuck) collectItemEvent_.Execute(item);
    } else if (guest.carriedLooks >= LooksForCarried) {
        item->SetCollidersLayerToDefault();
        item->PhysicsWakeUp();  // standing still
        guest.leftBehindBy = opening_.Radius();
    }
}

// A ball that is too wide only sags.
bool MouthKeeper::HasTippedIn(const PhysicsCollider& collider) const {
    float ground = opening_.Position().y;
    return collider.Body().CenterOfMass().y < ground + 0.35f * opening_.Radius() &&
           collider.WorldBounds().min.y < ground - 0.3f * opening_.Depth();
}

}  // namespace Features::Level
