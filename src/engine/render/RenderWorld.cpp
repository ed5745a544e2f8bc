#include "engine/render/RenderWorld.h"

#include <glm/gtc/packing.hpp>

namespace Engine {
namespace {

void PackColor(const Color& color, uint8_t (&bytes)[4]) {
    const float channels[] = {color.r, color.g, color.b, color.a};
    for (int i = 0; i < 4; ++i)
        bytes[i] = static_cast<uint8_t>(std::clamp(channels[i], 0.0f, 1.0f) * 255.0f + 0.5f);
}

}  // namespace

SheetPart RenderWorld::AddPicture(const std::string& name, std::function<Picture()> load) {
    auto it =
        std::find_if(sheets_.begin(), sheets_.end(), [&](const Sheet& sheet) { return sheet.name == name; });
    if (it == sheets_.end()) it = sheets_.insert(it, {name, std::move(load)});
    return {.sheet = static_cast<int>(it - sheets_.begin())};
}

int RenderWorld::KindOf(const Model& model) {
    auto it = std::find(models_.begin(), models_.end(), &model);
    if (it == models_.end()) it = models_.insert(it, &model);
    return static_cast<int>(it - models_.begin());
}

RenderProp::RenderProp(RenderWorld& world, const Model& model) : world_(&world) {
    if (world.freeProps_.empty()) {
        index_ = static_cast<int>(world.props_.size());
        world.props_.emplace_back();
    } else {
        index_ = world.freeProps_.back();
        world.freeProps_.pop_back();
    }
    Slot() = {.kind = world.KindOf(model)};
    SetTint({});
    SetGlow({0, 0, 0, 0});
}

RenderProp::~RenderProp() {
    if (!world_) return;
    Hide();
    world_->freeProps_.push_back(index_);
}

void RenderProp::SetPose(const Vec3& position, const Quat& rotation, const Vec3& scale) {
    RenderWorld::Prop& prop = Slot();
    const Vec3& extent = world_->models_[prop.kind]->extent;
    prop.center = position + rotation * (Vec3(0, extent.y * 0.5f, 0) * scale);
    prop.radius = glm::length(extent * scale) * 0.5f;
    prop.upright = (rotation * Vec3(0, 1, 0)).y > 0.99f;
    prop.instance.position = position;
    const float turns[] = {rotation.x, rotation.y, rotation.z, rotation.w};
    for (int i = 0; i < 4; ++i) {
        prop.instance.rotation[i] =
            static_cast<int16_t>(std::lround(std::clamp(turns[i], -1.0f, 1.0f) * 32767.0f));
    }
    for (int i = 0; i < 3; ++i) prop.instance.scale[i] = glm::packHalf1x16(scale[i]);
}

void RenderProp::Hide() {
    if (world_) Slot().radius = 0;
}
void RenderProp::SetTint(const Color& tint) {
    PackColor(tint, Slot().instance.tint);
}
void RenderProp::SetGlow(const Color& glow) {
    PackColor(glow, Slot().instance.glow);
}
void RenderProp::SetCastsShadow(bool casts) {
    Slot().castsShadow = casts;
}

RenderSurface::RenderSurface(RenderWorld& world, std::shared_ptr<const Mesh> mesh, Material material)
    : world_(&world) {
    auto& surfaces = world.surfaces_;
    auto free = std::find_if(surfaces.begin(), surfaces.end(), [](auto& surface) { return !surface.mesh; });
    index_ = static_cast<int>(free - surfaces.begin());
    if (free == surfaces.end()) surfaces.emplace_back();
    Slot() = {.mesh = std::move(mesh), .material = std::move(material)};
}

RenderSurface::~RenderSurface() {
    if (world_) Slot() = {};
}

}  // namespace Engine
