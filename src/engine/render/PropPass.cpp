#include "engine/render/PropPass.h"

#include "engine/base/ForEach.h"
#include "engine/render/FrameBlock.h"

namespace Engine {
namespace {

// A model's levels and whether it stands upright tell apart what can't share a draw.
constexpr int Levels = 3;
constexpr int Buckets = Levels * 2;
// Pixels on the screen above which the finer level is drawn: a coarse surface is off by 1 or 2 hundredths of
// a thing's length, which must stay below about a pixel.
constexpr float FineFrom = 150, MiddleFrom = 75;
// Kinds that none of the last pictures has shown leave the card, but for the latest few.
constexpr int RecentPictures = 8;
constexpr size_t Reserve = 12;
// A draw keeps a phone's processor as busy as so many triangles keep its graphics card.
constexpr int TrianglesOfADraw = 1000;

struct PackedVertex {
    int16_t position[3];
    int16_t unused;
    int8_t normal[4];
    uint16_t uv[2];
};

constexpr std::string_view PlaceText = R"(
layout(location = 3) in vec3 place;
layout(location = 4) in vec4 turn;
layout(location = 5) in vec3 scale;

vec3 Turned(vec3 v) { return v + 2.0 * cross(turn.xyz, cross(turn.xyz, v) + turn.w * v); }
vec3 Placed(vec3 position) { return place + Turned(position * scale); }
)";

constexpr std::string_view VertexText = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 6) in vec4 tint;
layout(location = 7) in vec4 glow;
out vec2 skinPlace;
out vec4 light;  // w: how squarely the lamp is reflected
out vec3 glare;

void main() {
    vec3 world = Placed(position);
    gl_Position = viewProjection * vec4(world, 1.0);
    skinPlace = uv;
    vec3 n = normalize(Turned(normal / scale));
    vec3 toEye = normalize(eye.xyz - world);
    // Less light reaches the foot of a thing that stands on the ground; the outline catches some from behind.
    float foot = smoothstep(-0.05, 0.45, world.y / (scale.y * 0.8));
    float edge = 1.0 - max(dot(n, toEye), 0.0);
    vec3 lit = tint.rgb * tint.rgb * (LightOn(n) * mix(0.62, 1.0, foot) + 0.4 * edge * edge * edge);
    // What sinks into the opening fades into its dark.
    float sunk = sqrt(clamp(-world.y / opening.w, 0.0, 1.0)) * 0.95;
    light = vec4(lit * (1.0 - glow.a), dot(n, normalize(sun.xyz + toEye))) * (1.0 - sunk);
    glare = mix(glow.rgb * glow.rgb * glow.a, bottom.rgb, sunk);
}
)";

constexpr std::string_view FragmentText = R"(
uniform sampler2D skin;
in vec2 skinPlace;
in vec4 light;
in vec3 glare;
out vec4 result;

void main() {
    vec3 color = texture(skin, skinPlace).rgb;
    // A broad, soft reflection of the lamp, as on a glazed toy.
    float shine = clamp(light.w, 0.0, 1.0);
    shine *= shine; shine *= shine; shine *= shine; shine *= shine;
    result = vec4(sqrt(color * color * light.rgb + glare + 0.3 * shine * shine), 1.0);
}
)";

// The light's way down to the ground, seen by the camera. Each thing picks its kind's triangles by itself, so
// that one draw throws all shadows.
constexpr std::string_view ShadowVertexText = R"(
layout(location = 8) in float shadow;  // 1 more than its first triangle; 0: throws none
uniform highp sampler2D corners;

void main() {
    int corner = max(int(shadow) - 1, 0) * 3 + gl_VertexID;
    int row = textureSize(corners, 0).x;
    vec4 position = texelFetch(corners, ivec2(corner % row, corner / row), 0);
    vec3 world = Placed(position.xyz);
    vec2 ground = world.xz - sun.xz * (sun.w * max(world.y, 0.0));
    // What belongs to another kind, or to none, goes out of the picture.
    gl_Position = position.w == shadow ? viewProjection * vec4(ground.x, 0.0, ground.y, 1.0) : vec4(2.0, 2.0, 2.0, 1.0);
}
)";

constexpr std::string_view ShadowFragmentText = R"(
out vec4 result;
void main() { result = vec4(1.0); }
)";

std::string Join(std::initializer_list<std::string_view> parts) {
    std::string text;
    for (std::string_view part : parts) text += part;
    return text;
}

PackedVertex Pack(const Vertex& vertex) {
    PackedVertex packed{};
    for (int i = 0; i < 3; ++i) {
        packed.position[i] =
            static_cast<int16_t>(std::lround(std::clamp(vertex.position[i], -1.0f, 1.0f) * 32767));
        packed.normal[i] = static_cast<int8_t>(std::lround(std::clamp(vertex.normal[i], -1.0f, 1.0f) * 127));
    }
    for (int i = 0; i < 2; ++i) {
        packed.uv[i] = static_cast<uint16_t>(std::lround(std::clamp(vertex.uv[i], 0.0f, 1.0f) * 65535));
    }
    return packed;
}

// The four sides of what the camera sees, as planes through its position that face inwards.
struct Frustum {
    explicit Frustum(const CameraView& camera) : position(camera.position) {
        float up = std::tan(glm::radians(camera.fieldOfView) * 0.5f);
        float right = up * camera.screen.x / camera.screen.y;
        forward = camera.rotation * Vec3(0, 0, 1);
        sides[0] = camera.rotation * glm::normalize(Vec3(1, 0, right));
        sides[1] = camera.rotation * glm::normalize(Vec3(-1, 0, right));
        sides[2] = camera.rotation * glm::normalize(Vec3(0, 1, up));
        sides[3] = camera.rotation * glm::normalize(Vec3(0, -1, up));
    }
    bool Sees(const Vec3& center, float radius) const {
        Vec3 from = center - position;
        for (const Vec3& side : sides) {
            if (glm::dot(side, from) < -radius) return false;
        }
        return true;
    }

    Vec3 position;
    Vec3 forward;
    Vec3 sides[4];
};

// What has sunk is seen only through the opening, even where the ground ends.
bool IsBelowGround(const RenderWorld& world, const RenderWorld::Prop& prop, const Vec3& eye) {
    if (prop.center.y > -0.3f * prop.radius) return false;
    if (prop.center.y < -world.opening.depth) return true;
    Vec2 from(eye.x, eye.z), to(prop.center.x, prop.center.z);
    Vec2 through = from + (to - from) * (eye.y / (eye.y - prop.center.y));
    if (glm::distance(through, world.opening.center) > world.opening.radius + prop.radius) return true;
    auto holds = [&](const Rect& ground) { return ground.Contains(through); };
    return !world.ground.empty() && std::ranges::none_of(world.ground, holds);
}

using Instance = RenderWorld::Instance;

// Both programs read where a thing stands.
void ReadPlaces(GlVertexArray& layout, const GlBuffer& instances, int first) {
    layout.ReadInstances(instances, sizeof(Instance),
                         {{3, 3, GlNumber::Float, offsetof(Instance, position)},
                          {4, 4, GlNumber::SignedUnitShort, offsetof(Instance, rotation)},
                          {5, 3, GlNumber::HalfFloat, offsetof(Instance, scale)}},
                         first);
}

}  // namespace

PropPass::PropPass(const ModelLibrary& library)
    : library_(library),
      program_("props", Join({FrameText, PlaceText, VertexText}), FragmentText),
      shadowProgram_("prop shadows", Join({FrameText, PlaceText, ShadowVertexText}), ShadowFragmentText) {
    program_.SetBlock("Frame", FrameBlock::Slot);
    program_.SetSampler("skin", 0);
    shadowProgram_.SetBlock("Frame", FrameBlock::Slot);
    shadowProgram_.SetSampler("corners", 0);
    ReadPlaces(shadowLayout_, instances_, 0);
    shadowLayout_.ReadInstances(instances_, sizeof(Instance),
                                {{8, 1, GlNumber::Short, offsetof(Instance, shadow)}});
}

PropPass::UploadedModel::UploadedModel(const ModelLibrary::Look& look, int picture)
    : skin(GlTexture::Of(look.skin, GlFormat::Rgba, {.mipmaps = true})), lastUse(picture) {
    std::vector<PackedVertex> packed;
    std::vector<uint16_t> all;
    // The last level only throws the shadow.
    for (size_t i = 0; i < std::max<size_t>(look.levels.size() - 1, 1); ++i) {
        const Mesh& mesh = look.levels[i];
        auto firstVertex = static_cast<uint16_t>(packed.size());
        levels.push_back({static_cast<int>(all.size()), static_cast<int>(mesh.indices.size()),
                          static_cast<int>(mesh.upperIndices ? mesh.upperIndices : mesh.indices.size())});
        for (const Vertex& vertex : mesh.vertices) packed.push_back(Pack(vertex));
        for (uint16_t index : mesh.indices) all.push_back(firstVertex + index);
    }
    vertices.Store(std::span(packed));
    indices.Store(std::span(all));
    layout.Read(vertices, sizeof(PackedVertex),
                {{0, 3, GlNumber::SignedUnitShort, offsetof(PackedVertex, position)},
                 {1, 3, GlNumber::SignedUnitByte, offsetof(PackedVertex, normal)},
                 {2, 2, GlNumber::UnitShort, offsetof(PackedVertex, uv)}});
    layout.ReadIndices(indices);
    const Mesh& last = look.levels.back();
    for (uint16_t index : last.indices) shadow.push_back(last.vertices[index].position);
}

int PropPass::Batch::Triangles() const {
    const Piece& piece = model->levels[static_cast<size_t>(level)];
    return count * (upright ? piece.upperIndices : piece.indices) / 3;
}

void PropPass::FindKinds(const RenderWorld& world) {
    const std::vector<const Model*>& models = world.Models();
    isShown_.assign(models.size(), false);
    for (const RenderWorld::Prop& prop : world.Props()) {
        if (prop.radius > 0) isShown_[prop.kind] = true;
    }
    std::vector<const Model*> missing;
    for (size_t i = 0; i < models.size(); ++i) {
        if (!isShown_[i]) continue;
        if (const auto known = models_.find(models[i]); known != models_.end()) {
            known->second->lastUse = pictures_;
        } else {
            missing.push_back(models[i]);
        }
    }
    if (!missing.empty()) Upload(missing);
    kinds_.assign(models.size(), nullptr);
    for (size_t i = 0; i < models.size(); ++i) {
        if (isShown_[i]) kinds_[i] = models_.at(models[i]).get();
    }
}

void PropPass::Upload(const std::vector<const Model*>& missing) {
    std::vector<ModelLibrary::Look> looks(missing.size());
    ForEach(looks.size(), [&](size_t i) { looks[i] = library_.LookOf(*missing[i]); });
    for (size_t i = 0; i < looks.size(); ++i)
        models_.emplace(missing[i], std::make_unique<UploadedModel>(looks[i], pictures_));
    ForgetTheUnused();
    GatherShadows();
}

void PropPass::Collect(const RenderWorld& world, const CameraView& camera, float shadowDistance) {
    const Frustum frustum(camera);
    const float pixels = camera.PixelsPerUnit() * 2;
    // The flattest look of the picture, along its upper edge: from 35 degrees on, standing things hide their
    // feet.
    const float flattest = glm::degrees(std::asin(-frustum.forward.y)) - camera.fieldOfView / 2;
    const bool isFromAbove = flattest >= 35;
    const std::vector<RenderWorld::Prop>& props = world.Props();
    ++pictures_;
    // Kinds are uploaded with the first picture of their world, not in the middle of play when they come into
    // view.
    FindKinds(world);
    starts_.assign(kinds_.size() * Buckets + 1, 0);
    seen_.clear();
    for (size_t i = 0; i < props.size(); ++i) {
        const RenderWorld::Prop& prop = props[i];
        if (prop.radius == 0) continue;
        // A thing just outside may still throw its shadow in.
        if (!frustum.Sees(prop.center, prop.radius * 1.5f)) continue;
        if (IsBelowGround(world, prop, camera.position)) continue;
        float depth = glm::dot(prop.center - frustum.position, frustum.forward);
        float size = prop.radius * pixels / std::max(depth, camera.nearest);
        int level = size > FineFrom ? 0 : size > MiddleFrom ? 1 : 2;
        int bucket = prop.kind * Buckets + (prop.upright && isFromAbove ? 0 : Levels) + level;
        seen_.push_back({static_cast<int>(i), bucket});
        ++starts_[bucket + 1];
    }
    for (size_t i = 1; i < starts_.size(); ++i) starts_[i] += starts_[i - 1];
    FillBatches();

    sorted_.resize(seen_.size());
    for (const Seen& seen : seen_) {
        const RenderWorld::Prop& prop = props[seen.prop];
        Instance& instance = sorted_[starts_[seen.bucket]++] = prop.instance;
        const bool castsShadow = prop.castsShadow && prop.center.y >= 0 &&
                                 glm::distance(prop.center, camera.position) <= shadowDistance;
        instance.shadow = castsShadow ? kinds_[prop.kind]->shadowId : uint16_t{0};
    }
    if (!sorted_.empty()) instances_.Stream(std::span(sorted_));
}

void PropPass::FillBatches() {
    batches_.clear();
    shadowVertices_ = 0;
    for (size_t bucket = 0; bucket + 1 < starts_.size(); ++bucket) {
        const int count = starts_[bucket + 1] - starts_[bucket];
        if (count == 0) continue;
        const UploadedModel& model = *kinds_[bucket / Buckets];
        const int level =
            std::min(static_cast<int>(bucket % Levels), static_cast<int>(model.levels.size()) - 1);
        const Batch next{&model, level, bucket % Buckets < Levels, starts_[bucket], count};
        shadowVertices_ = std::max(shadowVertices_, static_cast<int>(model.shadow.size()));
        // A few things are drawn more finely than they need, if that spares a draw.
        if (!batches_.empty() && batches_.back().model == &model) {
            Batch& last = batches_.back();
            const Batch both{&model, std::min(last.level, level), last.upright && next.upright, last.first,
                             last.count + count};
            if (both.Triangles() - last.Triangles() - next.Triangles() < TrianglesOfADraw) {
                last = both;
                continue;
            }
        }
        batches_.push_back(next);
    }
}

void PropPass::ForgetTheUnused() {
    std::vector<std::pair<int, const Model*>> unused;
    for (const auto& [kind, model] : models_) {
        if (model->lastUse <= pictures_ - RecentPictures) unused.emplace_back(model->lastUse, kind);
    }
    std::ranges::sort(unused, std::greater());
    for (size_t i = Reserve; i < unused.size(); ++i) models_.erase(unused[i].second);
}

void PropPass::GatherShadows() {
    constexpr int CornersInARow = 1024;
    std::vector<Vec4> corners;
    size_t longest = 0;
    for (const auto& [kind, model] : models_) {
        model->shadowId = static_cast<uint16_t>(corners.size() / 3 + 1);
        for (const Vec3& corner : model->shadow) corners.emplace_back(corner, model->shadowId);
        longest = std::max(longest, model->shadow.size());
    }
    // A kind with fewer triangles than others reads on beyond its own.
    const int rows = static_cast<int>((corners.size() + longest) / CornersInARow) + 1;
    corners.resize(static_cast<size_t>(rows) * CornersInARow);
    const IVec2 size(CornersInARow, rows);
    shadowCorners_.emplace(size, GlFormat::Numbers, GlSampling{.nearest = true});
    shadowCorners_->Write({0, 0}, size, reinterpret_cast<const uint8_t*>(corners.data()));
}

void PropPass::DrawShadows() const {
    if (sorted_.empty()) return;
    shadowProgram_.Use();
    shadowCorners_->Bind(0);
    shadowLayout_.Draw(shadowVertices_, static_cast<int>(sorted_.size()));
}

void PropPass::Draw() const {
    if (batches_.empty()) return;
    program_.Use();
    for (const Batch& batch : batches_) {
        batch.model->skin.Bind(0);
        GlVertexArray& layout = batch.model->layout;
        ReadPlaces(layout, instances_, batch.first);
        layout.ReadInstances(instances_, sizeof(Instance),
                             {{6, 4, GlNumber::UnitByte, offsetof(Instance, tint)},
                              {7, 4, GlNumber::UnitByte, offsetof(Instance, glow)}},
                             batch.first);
        const Piece& piece = batch.model->levels[static_cast<size_t>(batch.level)];
        layout.DrawIndexed(piece.firstIndex, batch.upright ? piece.upperIndices : piece.indices, batch.count);
    }
}

}  // namespace Engine
