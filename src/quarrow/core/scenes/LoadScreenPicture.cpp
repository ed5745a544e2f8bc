/*
 * Draws an endless whirl of fruit in a small world with its own camera and shows it through the
 * Image on the same object. Construct makes the picture, the ground and the fruit, and has to run
 * before OnEnabled, which uses that picture. Update fits the picture to the screen, advances the
 * shared way_ and has Place work out each pose afresh, so no error builds up from loop to loop.
 */
#include "quarrow/core/scenes/LoadScreenPicture.h"

#include "engine/assets/ModelLibrary.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/ui/CameraPicture.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiSystem.h"

namespace Infrastructure {

using namespace Engine;

namespace {

constexpr const char* Kinds[] = {"Strawberry", "LemonSmile", "Pear", "OrangeSmile", "Blueberry"};
constexpr int Arms = 15;       // fruit of one kind, one behind the other
constexpr int FirstRing = -3;  // in the hole
constexpr int LastRing = 7;
constexpr float Growth = 1.36f;  // from one ring to the next outer one
constexpr float Twist = 0.35f;   // of an arm, from ring to ring
constexpr float HoleRadius = 1.5f;
constexpr float SecondsPerRing = 1.6f;

// A square from -size to size on both axes, so 40 gives 80 across. The corner order makes both
// triangles face up, like the normal.
std::shared_ptr<const Mesh> MakeGround(float size) {
    Mesh mesh;
    for (Vec2 corner : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)}) {
        mesh.vertices.push_back({.position = {corner.x * size, 0, corner.y * size}, .normal = {0, 1, 0}});
    }
    mesh.indices = {0, 1, 2, 0, 2, 3};
    return std::make_shared<Mesh>(std::move(mesh));
}

// Two tones of the table, in fields.
std::shared_ptr<const Picture> MakeCloth() {
    constexpr int Size = 64;
    Picture cloth(Size, Size);
    for (int i = 0; i < Size * Size; ++i) {
        // Pixel 40 is in column 40 and row 0, so one test fails and one holds: it takes the first
        // tone. Diagonal quarters match, so the chequers continue when the cloth repeats.
        bool isLight = (i % Size < Size / 2) == (i / Size < Size / 2);
        const uint8_t tones[2][4] = {{132, 204, 238, 255}, {146, 214, 244, 255}};
        std::copy_n(tones[isLight], 4, &cloth.rgba[static_cast<size_t>(i) * 4]);
    }
    return std::make_shared<Picture>(std::move(cloth));
}

}  // namespace

LoadScreenPicture::~LoadScreenPicture() = default;

void LoadScreenPicture::Construct(CameraPictures& cameras, const ModelLibrary& models, const UiSystem& ui) {
    ui_ = &ui;
    picture_ = cameras.Add();
    picture_->view.camera = {
        .position = {0, 17, -4.6f}, .rotation = FromEuler({75, 0, 0}), .fieldOfView = 50};
    picture_->view.background = Color::Rgb(0x8BD0F0);
    picture_->world.opening = {.radius = HoleRadius, .depth = 4};
    ground_ = RenderSurface(picture_->world, MakeGround(40),
                            {.pattern = MakeCloth(), .patternSize = 4, .hasOpening = true});
    ground_.SetPose(Mat4(1));
    for (int ring = FirstRing; ring <= LastRing; ++ring) {
        for (int arm = 0; arm < Arms; ++arm) {
            const Model* model = models.Find(Kinds[arm % std::size(Kinds)]);
            // A missing model only leaves gaps; the other fruit keep their arm and ring.
            if (model) fruits_.push_back({RenderProp(picture_->world, *model), arm, ring});
        }
    }
}

void LoadScreenPicture::OnEnabled() {
    picture_->SetOn(true);
    Object().Get<Image>().SetSprite(Sprite::Whole(picture_));
}

void LoadScreenPicture::OnDisabled() {
    picture_->SetOn(false);
}

void LoadScreenPicture::Update() {
    IVec2 screen(ui_->Screen());
    if (picture_->Size() != screen) {
        picture_->SetSize(screen);
        picture_->view.camera.screen = screen;
        Object().Get<Image>().SetSprite(Sprite::Whole(picture_));
    }
    // The fraction past a full ring is kept: at 0.95, a frame of 0.16 seconds adds a tenth of a
    // ring and gives 0.05.
    way_ = std::fmod(way_ + GetWorld().Clock().UnscaledDelta() / SecondsPerRing, 1.0f);
    picture_->view.seconds = static_cast<float>(GetWorld().Clock().UnscaledTime());
    for (Fruit& fruit : fruits_) Place(fruit);
}

void LoadScreenPicture::Place(Fruit& fruit) const {
    // When a fruit has come to the next ring, all look as they did at first.
    float ring = static_cast<float>(fruit.ring) - way_;
    float size = std::pow(Growth, ring);
    float radius = HoleRadius * 1.25f * size;
    // Each ring is offset by half the gap between arms, 12 of 24 degrees, plus about 20 for Twist,
    // so a fruit turns some 32 degrees per ring.
    float angle = (static_cast<float>(fruit.arm) + ring * 0.5f) * 2 * Pi / Arms + ring * Twist;
    // Zero until the fruit is inside the hole's edge. Ring 0 has radius 1.875 and stays level;
    // ring -3 has about 0.75 and sinks to about -1.89.
    float fall = std::max(HoleRadius - radius, 0.0f);
    Vec3 position(std::cos(angle) * radius, -2.5f * fall, std::sin(angle) * radius);
    Quat rotation = FromEuler({fall * 120, 90 - glm::degrees(angle), fall * 60});
    fruit.prop.SetPose(position, rotation, Vec3(size * 0.6f));
}

}  // namespace Infrastructure
