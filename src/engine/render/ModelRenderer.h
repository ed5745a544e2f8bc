// Shows a model where its object stands.
#pragma once

#include "engine/render/RenderWorld.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class ModelRenderer final : public Component {
public:
    ModelRenderer(RenderWorld& world, const Model& model) : prop_(world, model) {}

    RenderProp& Prop() { return prop_; }
    bool CastsShadow() const { return castsShadow_; }
    void SetCastsShadow(bool casts) {
        castsShadow_ = casts;
        prop_.SetCastsShadow(casts);
    }

    void OnEnabled() override { Follow(); }
    void OnDisabled() override { prop_.Hide(); }
    void OnMoved() override {
        if (IsActiveAndEnabled()) Follow();
    }

private:
    void Follow() {
        const Transform& place = GetTransform();
        prop_.SetPose(place.Position(), place.Rotation(), place.Scale());
    }

    RenderProp prop_;
    bool castsShadow_ = true;
};

}  // namespace Engine
