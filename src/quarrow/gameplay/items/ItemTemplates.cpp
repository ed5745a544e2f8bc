#include "quarrow/gameplay/items/ItemTemplates.h"

#include "engine/assets/ModelLibrary.h"
#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ModelRenderer.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/table/LayerConstants.h"

namespace Features::Level {

using namespace Engine;

ItemGroup GroupOf(CollectableType type) {
    switch (type) {
        case CollectableType::Bomb:
            return ItemGroup::Damage;
        case CollectableType::Coin:
            return ItemGroup::Extra;
        case CollectableType::BonusClock:
        case CollectableType::BoostBottle:
            return ItemGroup::Booster;
        case CollectableType::SpecialRainbowShell:
        case CollectableType::SpecialMagicLamp:
        case CollectableType::SpecialFabergeEgg:
        case CollectableType::SpecialCarnivalMask:
            return ItemGroup::Special;
        default:
            return ItemGroup::Collectable;
    }
}

const ItemTemplate* ItemTemplates::Find(CollectableType type) {
    auto known = templates_.find(type);
    if (known == templates_.end()) {
        const Model* model = models_.Find(EnumName(type));
        if (!model) return nullptr;
        known = templates_.emplace(type, ItemTemplate{model, PhysicsShape::Hull(model->hull), GroupOf(type)})
                    .first;
    }
    return &known->second;
}

CollectableItem& ItemTemplates::Instantiate(const ItemTemplate& from, SceneObject& parent) {
    SceneObject& object = parent.AddInactiveChild(from.model->name);
    object.SetLayer(LayerConstants::DefaultLayer);
    auto& collider = object.Add<ConvexCollider>(from.shape);
    auto& body = object.Add<RigidBody>(BodySettings{.startAsleep = true});
    auto& renderer = object.Add<ModelRenderer>(renderWorld_, *from.model);
    Vec3 center(0, from.model->extent.y / 2, 0);
    return object.Add<CollectableItem>(from.group, center, std::vector<Collider*>{&collider}, body, renderer);
}

CollectableItem* ItemTemplates::AddExtra(const LevelConfiguration::CollectableData& data,
                                         SceneObject& parent) {
    const ItemTemplate* itemTemplate = Find(data.collectableType);
    if (!itemTemplate) {
        Log::Error("[GAME DESIGN] '{}' is not spawned, as it has no model; add its recipe in content/things",
                   EnumName(data.collectableType));
        return nullptr;
    }
    CollectableItem& item = Instantiate(*itemTemplate, parent);
    item.Construct(data.collectableType, data.position.ToVector3(), data.rotation.ToQuaternion(),
                   data.scale.ToVector3());
    item.SetObjectActive(true);
    item.PhysicsWakeUp();
    return &item;
}

}  // namespace Features::Level
