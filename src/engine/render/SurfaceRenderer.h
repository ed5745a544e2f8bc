// Shows a mesh of its own material where its object stands.
#pragma once

#include "engine/render/RenderWorld.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class SurfaceRenderer final : public Component {
public:
    SurfaceRenderer(RenderWorld& world, std::shared_ptr<const Mesh> mesh, Material material = {})
        : surface_(world, std::move(mesh), std::move(material)) {}

    void SetMesh(std::shared_ptr<const Mesh> mesh) { surface_.SetMesh(std::move(mesh)); }
    void SetMaterial(Material material) { surface_.SetMaterial(std::move(material)); }

    void OnEnabled() override {
        surface_.SetPose(GetTransform().ToWorld());
        surface_.SetVisible(true);
    }
    void OnDisabled() override { surface_.SetVisible(false); }
    void OnMoved() override { surface_.SetPose(GetTransform().ToWorld()); }

private:
    RenderSurface surface_;
};

}  // namespace Engine
