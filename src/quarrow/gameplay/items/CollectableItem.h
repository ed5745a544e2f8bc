// A thing on the table of a level: a model that lies there, can be pushed, and falls into the hole. To create
// one, take its kind's template (ItemTemplates) and call Construct. Levels know their things by the order
// number.
#pragma once

#include "engine/scene/SceneObject.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/toolkit/pools/GameplayContainer.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/words/CollectableType.h"
#include "quarrow/words/LevelWords.h"

namespace Engine {
class Collider;
class Curve;
class ModelRenderer;
class RigidBody;
struct Surface;
}  // namespace Engine

namespace Features::Level {

// Numbers the things of a level, from 1.
class CollectableId {
public:
    static int GetNext() { return ++current_; }
    static int GetCurrent() { return current_; }
    static void Reset() { current_ = 0; }

private:
    static inline int current_ = 1;
};

class CollectableItem final : public Engine::Component, public Infrastructure::Pool::IContainerItem {
public:
    // `center` is the middle of the thing's model, in the object's own space.
    CollectableItem(ItemGroup group, Engine::Vec3 center, std::vector<Engine::Collider*> colliders,
                    Engine::RigidBody& body, Engine::ModelRenderer& renderer);

    // Prepares a fresh instance and gives it its number.
    void Construct(CollectableType type, Engine::Vec3 position, Engine::Quat rotation, Engine::Vec3 scale);

    CollectableType Type() const { return collectableType_; }
    ItemGroup Group() const { return group_; }
    void SetItemGroup(ItemGroup group) { group_ = group; }
    int OrderNumber() const { return orderNumber_; }
    // None: the order number tells things apart.
    const std::string& ObjectId() const override;
    Engine::Vec3 Center() const { return GetTransform().PointToWorld(center_); }
    Engine::ModelRenderer& MeshRenderer() const { return renderer_; }

    // Whether its scene object is switched on.
    bool IsActive() const { return isActive_; }
    void SetObjectActive(bool value);
    // Counted already; it may still be on its way down.
    bool IsCollected() const { return isCollected_; }
    void MarkAsCollected();
    bool InMagnetField() const { return inMagnetField_; }
    void SetInMagnetField(bool value) { inMagnetField_ = value; }

    void SetCollidersActive(bool value);
    void SetPhysicMaterial(const Engine::Surface& material);
    void SetCollidersLayer(int layer);
    void SetCollidersLayerToDefault();
    void SetCollidersLayerToNonCollab();

    // Free to fall, with the speed that it has.
    void PhysicsFree();
    // The same, standing still.
    void PhysicsWakeUp();
    void RigidbodyWakeUpIfSleeping();
    void PhysicsSetSleep();
    bool IsSleeping() const;
    void SetVelocity(Engine::Vec3 value);
    void SetPositionAndRotation(Engine::Vec3 position, Engine::Quat rotation);

    Engine::Vec3 DefaultScale() const { return defaultScale_; }
    void ResetScaleToDefault();
    // The resting scale times the curve; once more while it plays, it starts over in the new direction.
    void PlayScaleAnimation(const Engine::Curve& curve, float duration, bool isPlayBackwards);
    void KillScaleAnimation();

    // How it lies now, for the snapshot of a level; the extended form has its scale too.
    LevelConfiguration::CollectableData GetData() const;
    LevelConfiguration::CollectableData GetDataExtended() const;

    void OnEnabled() override { isActive_ = true; }
    void OnDisabled() override;

private:
    CollectableType collectableType_{};
    ItemGroup group_;
    Engine::Vec3 center_;
    std::vector<Engine::Collider*> colliders_;
    Engine::RigidBody& rb_;
    Engine::ModelRenderer& renderer_;
    Engine::Vec3 defaultScale_{1};
    Infrastructure::BroTweenSafe scaleTween_;
    int orderNumber_ = 0;
    bool isActive_ = false;
    bool isCollected_ = false;
    bool inMagnetField_ = false;
};

}  // namespace Features::Level
