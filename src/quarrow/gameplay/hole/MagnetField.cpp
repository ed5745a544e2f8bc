#include "quarrow/gameplay/hole/MagnetField.h"

#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/World.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/gameplay/effects/EffectPictures.h"
#include "quarrow/gameplay/hole/LayerChanger.h"
#include "quarrow/gameplay/items/CollectableItem.h"

namespace Features::Level {

using namespace Engine;

namespace {

const Surface MinFriction{.friction = 0, .rollingFriction = 0};

}  // namespace

MagnetField::MagnetField(Collider& trigger, ParticleSystem* particles, Settings settings)
    : coll_(trigger), particles_(particles), settings_(std::move(settings)) {
    itemIds_.reserve(1000);
    itemMap_.reserve(1000);
}

MagnetField& MagnetField::AddTo(SceneObject& viewRoot, RenderWorld& renderWorld, Random& random) {
    SceneObject& object = viewRoot.AddInactiveChild("MagnetField");
    Settings settings;
    // Rings that run inwards over the table.
    ParticleRecipe rings{.rate = 2.4f,
                         .duration = 1,
                         .repeats = true,
                         .follows = true,
                         .speed = {0, 0},
                         .life = {0.9f, 0.9f},
                         .size = {2 * settings.radius, 2 * settings.radius},
                         .sizeAtEnd = 0.35f,
                         .fadeIn = 0.3f,
                         .fadeOut = 0.3f,
                         .colors = {Color::Rgb(0xFF5FA2, 0.75f)},
                         .pictures = {EffectPicture(renderWorld, EffectShape::Ring)},
                         .lies = true};
    auto& particles =
        object.AddChild("Particles").Add<ParticleSystem>(renderWorld, random, std::vector{rings});
    particles.GetTransform().SetLocalPosition({0, 0.05f, 0});
    auto& trigger = object.Add<SphereCollider>(settings.radius, Vec3(0), true);
    auto& field = object.Add<MagnetField>(trigger, &particles, settings);
    trigger.SetEnabled(false);
    field.SetEnabled(false);
    object.SetActive(true);
    return field;
}

void MagnetField::Activate() {
    coll_.SetEnabled(true);
    SetEnabled(true);
    if (particles_) particles_->Play();
    Infrastructure::PlaySound(Infrastructure::SfxType::SuperMagnet);
}

void MagnetField::Deactivate() {
    for (auto& [number, item] : itemMap_) {
        item->KillScaleAnimation();
        item->ResetScaleToDefault();
        item->SetVelocity(Vec3(0));
        item->SetPhysicMaterial({});
    }
    itemIds_.clear();
    itemMap_.clear();
    coll_.SetEnabled(false);
    SetEnabled(false);
    if (particles_) particles_->Stop();
}

void MagnetField::OnTriggerEnter(Collider& other) {
    CollectableItem* item = ItemOf(other.AttachedBody());
    if (!item || item->Group() == ItemGroup::Damage) return;
    item->SetInMagnetField(true);
    PlayScale(*item, false);
    if (!itemMap_.emplace(item->OrderNumber(), item).second) return;
    item->SetPhysicMaterial(MinFriction);
    item->PhysicsWakeUp();
    itemIds_.push_back(item->OrderNumber());
}

void MagnetField::OnTriggerExit(Collider& other) {
    CollectableItem* item = ItemOf(other.AttachedBody());
    if (!item || !itemMap_.contains(item->OrderNumber())) return;
    item->SetInMagnetField(false);
    PlayScale(*item, true);
}

void MagnetField::PlayScale(CollectableItem& item, bool isPlayBackwards) const {
    item.PlayScaleAnimation(settings_.scaleCurve, settings_.scaleDuration, isPlayBackwards);
}

bool MagnetField::IsPulled(const CollectableItem& item, float lowerPoint) const {
    return !item.IsCollected() && item.InMagnetField() && item.IsActive() && item.Center().y >= lowerPoint;
}

void MagnetField::PhysicsStep() {
    const FrameClock& clock = GetWorld().Clock();
    if (std::exchange(lastProcessedFrame_, clock.Frame()) == clock.Frame()) return;
    cleanTimer_ += clock.Delta();
    bool isCleaning = cleanTimer_ >= CleanTime;
    if (isCleaning) cleanTimer_ = 0;

    Vec3 upper = GetTransform().PointToWorld({0, settings_.upperHeight, 0});
    Vec3 lower = GetTransform().PointToWorld({0, settings_.lowerHeight, 0});
    for (size_t i = ++frameOffset_ % Step; i < itemIds_.size(); i += Step) {
        CollectableItem& item = *itemMap_.at(itemIds_[i]);
        if (IsPulled(item, lower.y)) {
            Vec3 center = item.Center();
            bool isAbove = center.y >= upper.y;
            ApplyForce(item, isAbove ? upper : lower, center,
                       isAbove ? settings_.upperForce : settings_.lowerForce);
        } else if (isCleaning) {
            item.SetPhysicMaterial({});
            itemMap_.erase(itemIds_[i]);
            itemIds_[i] = itemIds_.back();
            itemIds_.pop_back();
        }
    }
}

void MagnetField::ApplyForce(CollectableItem& item, Vec3 from, Vec3 itemPos, float forceValue) {
    Vec3 way = from - itemPos;
    float distance = glm::length(way);
    if (distance >= 0.001f) item.SetVelocity(way * (forceValue / distance));
}

}  // namespace Features::Level
