#include "engine/render/BillboardPass.h"

#include "engine/render/FrameBlock.h"
#include "engine/render/GlState.h"

namespace Engine {
namespace {

constexpr std::string_view VertexText = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 right;
layout(location = 2) in vec3 up;
layout(location = 3) in vec4 part;
layout(location = 4) in vec4 color;
out vec2 place;
out vec4 tint;

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    place = mix(part.xw, part.zy, corner);
    tint = color;
    vec2 side = corner * 2.0 - 1.0;
    gl_Position = viewProjection * vec4(position + right * side.x + up * side.y, 1.0);
}
)";

constexpr std::string_view FragmentText = R"(
uniform sampler2D sheet;
in vec2 place;
in vec4 tint;
out vec4 result;
void main() { result = texture(sheet, place) * tint; }
)";

}  // namespace

BillboardPass::BillboardPass()
    : program_("billboards", std::string(FrameText) + std::string(VertexText), FragmentText) {
    program_.SetBlock("Frame", FrameBlock::Slot);
    program_.SetSampler("sheet", 0);
}

void BillboardPass::Draw(const RenderWorld& world, const CameraView& camera) {
    const std::vector<Billboard>& billboards = world.billboards;
    if (billboards.empty()) return;
    packed_.clear();
    for (const Billboard& billboard : billboards) {
        float angle = glm::radians(billboard.turn);
        float c = std::cos(angle), s = std::sin(angle);
        Quat facing = billboard.lies ? FromEuler({90, 0, 0}) : camera.rotation;
        // What faces the camera comes towards it and gets smaller by as much: it looks the same, and what
        // stands beside it doesn't cut it.
        const float near = billboard.lies ? 0 : 0.3f;
        const Vec2 half = billboard.size * (0.5f * (1 - near));
        Instance& packed = packed_.emplace_back();
        packed.position = glm::mix(billboard.position, camera.position, near);
        packed.right = facing * Vec3(c, s, 0) * half.x;
        packed.up = facing * Vec3(-s, c, 0) * half.y;
        const Rect& area = billboard.picture.area;
        const Vec4 part(area.min, area.Max());
        // Multiplied by alpha; without any of its own, what is drawn adds to what lies under it.
        const Color& tint = billboard.color;
        const float color[] = {tint.r * tint.a, tint.g * tint.a, tint.b * tint.a,
                               billboard.shines ? 0 : tint.a};
        for (int i = 0; i < 4; ++i) {
            packed.part[i] = static_cast<uint16_t>(std::clamp(part[i], 0.0f, 1.0f) * 65535 + 0.5f);
            packed.color[i] = static_cast<uint8_t>(std::clamp(color[i], 0.0f, 1.0f) * 255 + 0.5f);
        }
    }
    instances_.Stream(std::span(packed_));

    program_.Use();
    GlState{.blend = GlBlend::Premultiplied, .depthTest = true}.Apply();
    for (size_t first = 0, next; first < billboards.size(); first = next) {
        const int sheet = billboards[first].picture.sheet;
        next = first + 1;
        while (next < billboards.size() && billboards[next].picture.sheet == sheet) ++next;
        Uploaded(world.Sheets().at(sheet)).Bind(0);
        layout_.ReadInstances(instances_, sizeof(Instance),
                              {{0, 3, GlNumber::Float, offsetof(Instance, position)},
                               {1, 3, GlNumber::Float, offsetof(Instance, right)},
                               {2, 3, GlNumber::Float, offsetof(Instance, up)},
                               {3, 4, GlNumber::UnitShort, offsetof(Instance, part)},
                               {4, 4, GlNumber::UnitByte, offsetof(Instance, color)}},
                              static_cast<int>(first));
        layout_.DrawStrip(4, static_cast<int>(next - first));
    }
}

const GlTexture& BillboardPass::Uploaded(const RenderWorld::Sheet& sheet) {
    auto it = sheets_.find(sheet.name);
    if (it == sheets_.end()) {
        Picture picture = sheet.load();
        MultiplyByAlpha(picture);
        it = sheets_.emplace(sheet.name, GlTexture::Of(picture, GlFormat::Rgba, {.mipmaps = true})).first;
    }
    return it->second;
}

}  // namespace Engine
