// A small world of its own, seen by a camera of its own, as a picture of the interface: models that fly over
// the screen, a table behind the load screen. Fill `world` and aim `view`; one that moves by itself derives
// from it and does so in Pose. The program draws those that are on before it draws the interface; without a
// display nothing is drawn and Pose never comes.
#pragma once

#include <optional>

#include "engine/render/GlSurface.h"
#include "engine/render/RenderWorld.h"
#include "engine/render/WorldRenderer.h"
#include "engine/ui/Graphic.h"

namespace Engine {

class WorldImage : public Graphic {
public:
    RenderWorld world;
    RenderView view;  // its screen is the rectangle's

    // Draws fewer pixels and stretches them.
    void SetResolution(float share) { resolution_ = share; }

    // Those that are on.
    static const std::vector<WorldImage*>& Shown();
    // Needs the graphics context of the renderer; leaves another surface bound.
    void Draw(WorldRenderer& renderer);

    void Paint(Painter& painter, const Rect& rect) const override;
    void OnEnabled() override;
    void OnDisabled() override;

protected:
    // Before each picture.
    virtual void Pose() {}

private:
    float resolution_ = 1;
    std::optional<GlSurface> surface_;
    Sprite sprite_;
};

}  // namespace Engine
