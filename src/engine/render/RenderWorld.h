// What there is to see, apart from how it is drawn: props (models, many of each kind), surfaces (the ground
// and what is built of it), one round opening in the ground, and billboards. Scene components keep a
// RenderProp or a RenderSurface and tell it when something changes; a thing that lies still costs nothing.
// Nothing here needs a display: WorldRenderer draws a world once there is one.
//
//     RenderWorld world;
//     RenderProp apple(world, *library.Find("Apple"));
//     apple.SetPose({1, 0, 2}, rotation, Vec3(0.8f));
//     world.opening = {.center = {0, 0}, .radius = 1.5f};
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Model.h"
#include "engine/assets/Picture.h"
#include "engine/base/Handle.h"
#include "engine/base/Math.h"

namespace Engine {

// What a surface is made of. A pattern is repeated over the ground, seen from above.
struct Material {
    Color color;
    std::shared_ptr<const Picture> pattern = nullptr;
    float patternSize = 4;     // units that one copy of the pattern covers
    float gloss = 0;           // 0 dull to 1 polished
    bool hasOpening = false;   // the opening goes through it
    bool takesShadows = true;  // those of props that stand on y = 0
};

// A hole in everything whose material lets it through, at y = 0. No hole while the radius is 0.
struct Opening {
    Vec2 center{0, 0};  // x and z
    float radius = 0;
    float depth = 3;
    float rimWidth = 0.08f;  // shares of the radius
    Color rim = Color::Rgb(0xFFFFFF);
    // A share of the rim in another colour, clockwise; it begins `filledFrom` of a turn past the far side.
    float filled = 0;
    float filledFrom = 0;
    Color filledRim = Color::Rgb(0x8BE03C);
    Color wall = Color::Rgb(0x3B55E0);
    Color bottom = Color::Rgb(0x07051C);
};

// A piece of one of a world's sheets, in shares of the sheet from its upper left.
struct SheetPart {
    int sheet = 0;
    Rect area{{0, 0}, {1, 1}};
};

// A picture in the world: a particle, a mark on the ground.
struct Billboard {
    SheetPart picture;
    Vec3 position;
    Vec2 size;
    float turn = 0;  // degrees, counter-clockwise
    Color color;
    bool lies = false;    // on the ground; others face the camera
    bool shines = false;  // adds light and covers nothing
};

class RenderWorld : public Referable {
public:
    RenderWorld() = default;
    RenderWorld(const RenderWorld&) = delete;
    RenderWorld& operator=(const RenderWorld&) = delete;

    Opening opening;
    // The ground that the opening lies in, as rectangles in x and z: beyond them nothing is seen of it. None:
    // endless. At most MaxGround are looked at.
    static constexpr size_t MaxGround = 12;
    std::vector<Rect> ground;
    // Drawn in this order over everything else. None is left when LateUpdate begins; add yours there.
    std::vector<Billboard> billboards;
    // A picture for billboards, by a name of its own; `load` runs when it is first drawn.
    SheetPart AddPicture(const std::string& name, std::function<Picture()> load);

    // What follows is for the renderer.

    // As the graphics card reads it.
    struct Instance {
        Vec3 position;
        int16_t rotation[4];
        uint16_t scale[3];  // half floats
        uint16_t shadow;    // which of the renderer's meshes throws it; 0: none
        uint8_t tint[4];
        uint8_t glow[4];
    };
    struct Prop {
        Vec3 center;       // of the ball around it
        float radius = 0;  // 0 while hidden
        int kind = 0;      // in Models()
        bool upright = false;
        bool castsShadow = true;
        Instance instance;
    };
    struct Surface {
        std::shared_ptr<const Mesh> mesh;  // none: free
        Material material;
        Mat4 toWorld{1};
        bool visible = true;
    };

    struct Sheet {
        std::string name;
        std::function<Picture()> load;
    };

    const std::vector<Prop>& Props() const { return props_; }
    const std::vector<const Model*>& Models() const { return models_; }
    const std::vector<Surface>& Surfaces() const { return surfaces_; }
    const std::vector<Sheet>& Sheets() const { return sheets_; }

private:
    friend class RenderProp;
    friend class RenderSurface;

    int KindOf(const Model& model);

    std::vector<Prop> props_;
    std::vector<int> freeProps_;
    std::vector<const Model*> models_;
    std::vector<Surface> surfaces_;
    std::vector<Sheet> sheets_;
};

// One model in a world. Hidden until it has a pose.
class RenderProp {
public:
    RenderProp() = default;
    RenderProp(RenderWorld& world, const Model& model);
    RenderProp(RenderProp&& other) noexcept
        : world_(std::exchange(other.world_, nullptr)), index_(other.index_) {}
    RenderProp& operator=(RenderProp&& other) noexcept {
        std::swap(world_, other.world_);
        std::swap(index_, other.index_);
        return *this;
    }
    ~RenderProp();

    void SetPose(const Vec3& position, const Quat& rotation, const Vec3& scale);
    void Hide();
    // Multiplies the skin's colours.
    void SetTint(const Color& tint);
    // Covers the skin by the glow's alpha: a flash of white, a frozen blue.
    void SetGlow(const Color& glow);
    void SetCastsShadow(bool casts);

private:
    RenderWorld::Prop& Slot() const { return world_->props_[index_]; }

    Ref<RenderWorld> world_;
    int index_ = 0;
};

// A mesh of its own material in a world.
class RenderSurface {
public:
    RenderSurface() = default;
    RenderSurface(RenderWorld& world, std::shared_ptr<const Mesh> mesh, Material material);
    RenderSurface(RenderSurface&& other) noexcept
        : world_(std::exchange(other.world_, nullptr)), index_(other.index_) {}
    RenderSurface& operator=(RenderSurface&& other) noexcept {
        std::swap(world_, other.world_);
        std::swap(index_, other.index_);
        return *this;
    }
    ~RenderSurface();

    void SetPose(const Mat4& toWorld) { Slot().toWorld = toWorld; }
    void SetMaterial(Material material) { Slot().material = std::move(material); }
    void SetMesh(std::shared_ptr<const Mesh> mesh) { Slot().mesh = std::move(mesh); }
    void SetVisible(bool visible) { Slot().visible = visible; }

private:
    RenderWorld::Surface& Slot() const { return world_->surfaces_[index_]; }

    Ref<RenderWorld> world_;
    int index_ = 0;
};

}  // namespace Engine
