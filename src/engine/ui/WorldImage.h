// A small world of its own, shown as a picture of the interface: things that turn behind a title, a table
// behind the load screen. Derive from it, fill `world`, aim `view`, and move things in Pose. The program
// draws every one that is on before it draws the interface; without a display nothing is drawn and Pose never
// comes.
#pragma once

#include <optional>

#include "engine/render/GlSurface.h"
#include "engine/render/RenderWorld.h"
#include "engine/render/WorldRenderer.h"
#include "engine/ui/Graphic.h"

namespace Engine {

class WorldImage : public Graphic {
public:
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

    RenderWorld world;
    RenderView view;  // its screen is the rectangle's

private:
    std::optional<GlSurface> surface_;
    Sprite sprite_;
};

}  // namespace Engine
