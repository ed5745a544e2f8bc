// Pulls the things around the hole into it, while the magnet booster runs. It hangs on the hole's visual
// root; the booster switches it on and off.
#pragma once

#include <unordered_map>

#include "engine/base/Curve.h"
#include "engine/physics/Collider.h"

namespace Engine {
class ParticleSystem;
class Random;
class RenderWorld;
}  // namespace Engine

namespace Features::Level {

class CollectableItem;

class MagnetField final : public Engine::Component, public Engine::TriggerListener {
public:
    struct Settings {
        // For a hole of radius 1; the field is as large as its object.
        float radius = 2.6f;
        float upperHeight = 1.2f;  // of the point that pulls what is above it, over the hole's middle
        float lowerHeight = -1.5f;
        // Units a second. Much faster, and the eight seconds of the booster would win a level.
        float upperForce = 4;
        float lowerForce = 5;
        float scaleDuration = 0.25f;
        Engine::Curve scaleCurve =
            Engine::Curve::Through({{0, 1}, {1, 0.85f}});  // shrinks what flies, so that it fits
    };

    // Below the hole's visual root; switched off.
    static MagnetField& AddTo(Engine::SceneObject& viewRoot, Engine::RenderWorld& renderWorld,
                              Engine::Random& random);

    // The trigger is a collider on the same object.
    MagnetField(Engine::Collider& trigger, Engine::ParticleSystem* particles, Settings settings);

    void Activate();
    void Deactivate();

    void OnTriggerEnter(Engine::Collider& other) override;
    void OnTriggerExit(Engine::Collider& other) override;
    void PhysicsStep() override;

private:
    void PlayScale(CollectableItem& item, bool isPlayBackwards) const;
    bool IsPulled(const CollectableItem& item, float lowerPoint) const;
    static void ApplyForce(CollectableItem& item, Engine::Vec3 from, Engine::Vec3 itemPos, float forceValue);

    static constexpr int Step = 2;  // every second thing a frame
    static constexpr float CleanTime = 0.25f;

    Engine::Collider& coll_;
    Engine::ParticleSystem* particles_;
    Settings settings_;
    std::vector<int> itemIds_;
    std::unordered_map<int, CollectableItem*> itemMap_;
    float cleanTimer_ = 0;
    int frameOffset_ = 0;
    int64_t lastProcessedFrame_ = -1;
};

}  // namespace Features::Level
