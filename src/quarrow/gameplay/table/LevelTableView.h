// The table of a level: boxes on which things lie, and the pieces that show it in a skin's materials.
// Code that drops more things asks it for places.
#pragma once

#include "engine/scene/SceneObject.h"
#include "quarrow/gameplay/table/LevelTableSkins.h"
#include "quarrow/gameplay/table/TableFloor.h"

namespace Engine {
class Collider;
class Random;
class SurfaceRenderer;
}  // namespace Engine

namespace Features::LevelConfiguration {

class LevelTableElement final : public Engine::Component {
public:
    LevelTableElement(LevelTableElementType type, Engine::SurfaceRenderer& renderer)
        : elementType_(type), renderer_(renderer) {}
    LevelTableElementType ElementType() const { return elementType_; }
    void SetMaterial(const Engine::Material* material);

private:
    LevelTableElementType elementType_;
    Engine::SurfaceRenderer& renderer_;
};

class LevelTableView final : public Engine::Component {
public:
    static constexpr float SpawnPadding = 0.15f;

    LevelTableView(Engine::RenderWorld& renderWorld, Engine::Random& random)
        : renderWorld_(renderWorld), random_(random) {}

    void BuildFromDto(const LevelTableDto& dto, const LevelTableModelMap& modelMap,
                      const LevelTableSkinConfiguration& skins);
    // Finds the planes; after building.
    void Initialize();
    void SetScale(Engine::Vec3 scale) { GetTransform().SetLocalScale(scale); }
    // A skin without data takes every material away; Default changes nothing.
    void SetSkin(LevelTableSkin skin, const LevelTableSkinData* data);

    // Somewhere over the planes, each as often as it is large.
    Engine::Vec3 GetRandomPoint(bool useSpawnPadding);
    // The point itself when it lies on a plane.
    Engine::Vec3 GetClosestPointInPlanes(Engine::Vec3 point) const;
    // Seen from above.
    const TableFloor& Floor() const { return floor_; }

private:
    Engine::Collider& PickPlane();

    Engine::RenderWorld& renderWorld_;
    Engine::Random& random_;
    std::vector<Engine::Collider*> planes_;
    float totalArea_ = 0;
    TableFloor floor_;
};

}  // namespace Features::LevelConfiguration
