#include "engine/render/WorldRenderer.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/FrameBlock.h"
#include "engine/render/GlState.h"

namespace Engine {
namespace {

// Shadows are soft, so a few pixels are enough; always as many from top to bottom, or a finer screen would
// see harder shadows.
constexpr int ShadowRows = 320;
// Every graphics card takes as much. A window that is pulled very flat has coarser shadows.
constexpr int MostShadowColumns = 2048;

// One triangle that covers everything.
constexpr std::string_view WholeVertexText = R"(
out vec2 place;
void main() {
    place = vec2((gl_VertexID & 1) * 2, (gl_VertexID >> 1) * 2);
    gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
}
)";

// Nine pixels' weight in five reads, each between two pixels.
constexpr std::string_view BlurText = R"(
uniform sampler2D picture;
uniform vec2 step;
in vec2 place;
out vec4 result;
void main() {
    float sum = texture(picture, place).r * 0.227;
    sum += (texture(picture, place + step * 1.385).r + texture(picture, place - step * 1.385).r) * 0.316;
    sum += (texture(picture, place + step * 3.231).r + texture(picture, place - step * 3.231).r) * 0.0703;
    result = vec4(sum);
}
)";

}  // namespace

WorldRenderer::WorldRenderer(const ModelLibrary& library)
    : props_(library), blur_("blur", WholeVertexText, BlurText), blurStep_(blur_.Uniform("step")) {
    blur_.SetSampler("picture", 0);
    const uint8_t light = 0;
    noShade_.Write({0, 0}, {1, 1}, &light);
}

void WorldRenderer::Draw(const RenderWorld& world, const RenderView& view, const GraphicsContext& frame) {
    IVec2 size = glm::max(IVec2(Vec2(frame.Size()) * view.resolution), IVec2(1));
    if (!picture_ || picture_->Size() != size || pictureIsSmooth_ != view.smoothEdges) {
        picture_.emplace(size, GlSurface::Options{.smooth = view.smoothEdges, .depth = true});
        pictureIsSmooth_ = view.smoothEdges;
    }
    DrawInto(*picture_, world, view, false);
    picture_->CopyTo(frame.Framebuffer(), frame.Size());
}

void WorldRenderer::Draw(const RenderWorld& world, const RenderView& view, const GlSurface& surface) {
    DrawInto(surface, world, view, true);
}

void WorldRenderer::DrawInto(const GlSurface& surface, const RenderWorld& world, const RenderView& view,
                             bool fromTop) {
    SetFrame(world, view, surface.Size(), fromTop);
    CameraView camera = view.camera;
    camera.screen = surface.Size();  // details are chosen by what is really drawn
    props_.Collect(world, camera, view.shadowDistance);
    if (view.shadows) DrawShadows(surface.Size());

    surface.Begin(view.background);
    GlState{.depthTest = true, .depthWrite = true, .cullBack = true, .mirrored = fromTop}.Apply();
    props_.Draw();
    GlState{.depthTest = true, .depthWrite = true}.Apply();
    ground_.DrawSurfaces(world, view.shadows ? shade_->Texture() : noShade_);
    if (world.opening.radius > 0) ground_.DrawOpening();
    billboards_.Draw(world, view.camera);
    surface.End();
    ground_.Sweep();
}

void WorldRenderer::SetFrame(const RenderWorld& world, const RenderView& view, IVec2 pixels, bool fromTop) {
    const Opening& opening = world.opening;
    Vec3 sun = glm::normalize(view.sun);
    const size_t groundCount = std::min(world.ground.size(), RenderWorld::MaxGround);
    FrameBlock block{
        .viewProjection = glm::scale(Mat4(1), Vec3(1, fromTop ? -1 : 1, 1)) * view.camera.ViewProjection(),
        .eye = Vec4(view.camera.position, 1),
        .sun = Vec4(sun, 1 / sun.y),
        .opening = {opening.center, opening.radius, opening.depth},
        .rim = Vec4(Vec3(LinearLight(opening.rim)), opening.rimWidth),
        .wall = LinearLight(opening.wall),
        .bottom = LinearLight(opening.bottom),
        .bounce = Vec4(Vec3(LinearLight(view.bounce)) * 0.6f, groundCount),
        .filledRim = Vec4(Vec3(LinearLight(opening.filledRim)), opening.filled),
        .pixel = {1.0f / pixels.x, 1.0f / pixels.y, view.seconds, opening.filledFrom},
    };
    for (size_t i = 0; i < groundCount; ++i)
        block.ground[i] = Vec4(world.ground[i].min, world.ground[i].Max());
    frame_.Stream(std::span(&block, 1));
    frame_.BindSlot(FrameBlock::Slot);
}

void WorldRenderer::DrawShadows(IVec2 pixels) {
    IVec2 size(std::clamp(ShadowRows * pixels.x / pixels.y, 1, MostShadowColumns), ShadowRows);
    if (!shade_ || shade_->Size() != size) {
        shade_.emplace(size, GlSurface::Options{.format = GlFormat::Gray});
        blurred_.emplace(size, GlSurface::Options{.format = GlFormat::Gray});
    }
    shade_->Begin({0, 0, 0, 0});
    GlState{}.Apply();
    props_.DrawShadows();
    Blur(*shade_, *blurred_, {0.8f / size.x, 0});
    Blur(*blurred_, *shade_, {0, 0.8f / size.y});
}

void WorldRenderer::Blur(const GlSurface& from, const GlSurface& to, Vec2 step) const {
    to.Begin({0, 0, 0, 0});
    blur_.Use();
    GlProgram::Set(blurStep_, step);
    from.Texture().Bind(0);
    whole_.Draw(3);
}

}  // namespace Engine
