#include "quarrow/gameplay/hole/CollidersSensorOverlapBox.h"

#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsScene.h"

namespace Features::Level {

using namespace Engine;

CollidersSensorOverlapBox::CollidersSensorOverlapBox(SceneObject& centerPoint, const Settings& settings)
    : centerPoint_(centerPoint), settings_(settings), box_(PhysicsShape::Box(settings.size)) {}

void CollidersSensorOverlapBox::StartDetect() {
    buffer_.reserve(settings_.bufferCapacity);
    sinceScan_ = 0;
    isDetecting_ = true;
}

void CollidersSensorOverlapBox::StopDetect() {
    buffer_.clear();
    isDetecting_ = false;
}

void CollidersSensorOverlapBox::Tick(float dt) {
    if (!isDetecting_) return;
    sinceScan_ += dt;
    if (!settings_.scanEveryFrame && sinceScan_ < settings_.scanPeriod) return;
    sinceScan_ = 0;
    Scan();
}

void CollidersSensorOverlapBox::Scan() {
    buffer_.clear();
    if (!centerPoint_) return;
    PhysicsScene::Of(Object()).Bodies().FindTouching(box_, centerPoint_->GetTransform().Position(),
                                                     NoRotation, settings_.filter, touching_);
    for (PhysicsCollider* touching : touching_) {
        Collider* collider = Collider::Of(*touching);
        if (collider && buffer_.size() < settings_.bufferCapacity) buffer_.push_back(collider);
    }
    for (size_t i = 0; i < listeners_.size() && isDetecting_;) {
        ICollidersSensorListener* listener = listeners_[i];
        listener->OnCollidersUpdated(buffer_);
        // It may have left the list.
        if (i < listeners_.size() && listeners_[i] == listener) ++i;
    }
}

void CollidersSensorOverlapBox::AddListener(ICollidersSensorListener& listener) {
    if (std::ranges::find(listeners_, &listener) == listeners_.end()) listeners_.push_back(&listener);
}

void CollidersSensorOverlapBox::RemoveListener(ICollidersSensorListener& listener) {
    std::erase(listeners_, &listener);
}

void CollidersSensorOverlapBox::SetScanPeriod(float value) {
    settings_.scanPeriod = value;
    sinceScan_ = 0;
}

}  // namespace Features::Level
