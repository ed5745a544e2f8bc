#include "quarrow/gameplay/table/LevelTableView.h"

#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/SurfaceRenderer.h"
#include "quarrow/core/utilities/GameplayUtils.h"

namespace Features::LevelConfiguration {

using namespace Engine;

namespace {

float AreaOf(Collider& plane) {
    Vec3 size = plane.WorldBounds().Size();
    return size.x * size.z;
}

}  // namespace

void LevelTableElement::SetMaterial(const Material* material) {
    renderer_.SetMaterial(material ? *material : Material{});
}

void LevelTableView::BuildFromDto(const LevelTableDto& dto, const LevelTableModelMap& modelMap,
                                  const LevelTableSkinConfiguration& skins) {
    for (size_t i = Object().Children().size(); i-- > 0;) Object().Children()[i]->Destroy();

    int row = 0;
    for (const TableColliderData& data : dto.jsonObject.colliderData) {
        SceneObject& child =
            Object().AddInactiveChild(fmt::format("Collider{}_{}", data.isTablePlane ? "Plane" : "", row++));
        child.SetLayer(data.layer);
        child.GetTransform().SetLocalScale(data.localScale.ToVector3());
        child.GetTransform().SetLocalPosition(data.localPosition.ToVector3());
        child.GetTransform().SetLocalRotation(data.localRotation.ToQuaternion());
        child.Add<BoxCollider>(data.size.ToVector3(), data.center.ToVector3()).SetSurface({.friction = 0.8f});
        child.SetActive(true);
    }
    for (const LevelTablePart& part : modelMap.Join(dto.jsonObject.elementData)) {
        SceneObject& child = Object().AddInactiveChild(std::string(EnumName(part.type)));
        child.Add<LevelTableElement>(part.type, child.Add<SurfaceRenderer>(renderWorld_, part.mesh));
        child.SetActive(true);
    }
    SetSkin(dto.defaultSkin, skins.GetLevelTableSkinData(dto.defaultSkin));
}

void LevelTableView::Initialize() {
    planes_.clear();
    totalArea_ = 0;
    std::vector<Rect> floor;
    for (Collider* collider : Object().FindAllBelow<Collider>(true)) {
        if (collider->Object().Name().find("Plane") == std::string::npos) continue;
        Bounds bounds = collider->WorldBounds();
        Vec3 size = bounds.Size();
        floor.push_back({{bounds.min.x, bounds.min.z}, {size.x, size.z}});
        planes_.push_back(collider);
        totalArea_ += AreaOf(*collider);
    }
    floor_ = TableFloor(std::move(floor));
    renderWorld_.ground = floor_.Areas();
}

void LevelTableView::SetSkin(LevelTableSkin skin, const LevelTableSkinData* data) {
    if (skin == LevelTableSkin::Default) return;
    for (LevelTableElement* element : Object().FindAllBelow<LevelTableElement>(true)) {
        element->SetMaterial(data ? &data->Of(element->ElementType()) : nullptr);
    }
}

Collider& LevelTableView::PickPlane() {
    float place = random_.Range(0.0f, totalArea_);
    float sum = 0;
    for (Collider* plane : planes_) {
        sum += AreaOf(*plane);
        if (sum > place) return *plane;
    }
    return *planes_.at(0);
}

Vec3 LevelTableView::GetRandomPoint(bool useSpawnPadding) {
    Bounds bounds = PickPlane().WorldBounds();
    Vec3 center = bounds.Center();
    Vec3 reach = bounds.Size() * 0.5f - Vec3(useSpawnPadding ? SpawnPadding : 0);
    float x = center.x + random_.Range(-reach.x, reach.x);
    float z = center.z + random_.Range(-reach.z, reach.z);
    return {x, center.y, z};
}

Vec3 LevelTableView::GetClosestPointInPlanes(Vec3 point) const {
    return Infrastructure::GameplayUtils::GetClosestPoint(planes_, point);
}

}  // namespace Features::LevelConfiguration
