// Draws a RenderWorld as a camera sees it, into the frame or into a texture for the interface.
//
//     WorldRenderer renderer(library);                 // needs a current GraphicsContext
//     graphics->Begin(background);
//     renderer.Draw(world, {.camera = camera}, *graphics);
//     ... the interface ...
//     graphics->Present();
#pragma once

#include <optional>

#include "engine/platform/GraphicsContext.h"
#include "engine/render/BillboardPass.h"
#include "engine/render/CameraView.h"
#include "engine/render/GlSurface.h"
#include "engine/render/GroundPass.h"
#include "engine/render/PropPass.h"
#include "engine/render/RenderWorld.h"

namespace Engine {

struct RenderView {
    CameraView camera;  // its screen is the whole frame
    // The player's graphics level draws fewer pixels and stretches them; the frame keeps its size.
    float resolution = 1;
    bool smoothEdges = true;
    bool shadows = true;
    float shadowDistance = 1000;  // what is farther from the camera throws none
    Color background = {0, 0, 0, 0};
    Vec3 sun{-0.36f, 1.0f, 0.42f};        // towards it
    Color bounce = Color::Rgb(0x8FB4D8);  // the light that the ground throws back
    float seconds = 0;                    // moves what lives in the opening
};

class WorldRenderer {
public:
    explicit WorldRenderer(const ModelLibrary& library);

    void Draw(const RenderWorld& world, const RenderView& view, const GraphicsContext& frame);
    // For an image of the interface. The surface's texture is like any picture's, rows from the top, its
    // colours multiplied by alpha: where nothing is drawn, the background may be clear. Needs a surface with
    // depth.
    void Draw(const RenderWorld& world, const RenderView& view, const GlSurface& surface);

    // While no world is drawn into the frame.
    void ForgetFrame() { picture_.reset(); }

    // How many props the last picture showed.
    int DrawnProps() const { return props_.Drawn(); }

private:
    void DrawInto(const GlSurface& surface, const RenderWorld& world, const RenderView& view, bool fromTop);
    void SetFrame(const RenderWorld& world, const RenderView& view, IVec2 pixels, bool fromTop);
    void DrawShadows(IVec2 pixels);
    void Blur(const GlSurface& from, const GlSurface& to, Vec2 step) const;

    PropPass props_;
    GroundPass ground_;
    BillboardPass billboards_;
    GlBuffer frame_{GlBuffer::Kind::Uniforms};
    GlProgram blur_;
    int blurStep_;
    GlVertexArray whole_;
    std::optional<GlSurface> picture_, shade_, blurred_;
    GlTexture noShade_{IVec2(1), GlFormat::Gray};
    bool pictureIsSmooth_ = false;
};

}  // namespace Engine
