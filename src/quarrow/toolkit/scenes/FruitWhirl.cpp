#include "quarrow/toolkit/scenes/FruitWhirl.h"

#include "engine/assets/ModelLibrary.h"
#include "engine/scene/World.h"
#include "quarrow/toolkit/style/Style.h"

namespace Infrastructure {

using namespace Engine;

namespace {

constexpr const char* Kinds[] = {"Strawberry", "OrangeSmile", "LemonSmile", "PearSmile", "BlueberrySmile"};
constexpr int Arms = 15;
constexpr int Falling = 5, Lying = 9;  // fruits of an arm
constexpr float OverTheRim = 0.9f;     // in steps past the last one that lies
constexpr float HoleRadius = 2.2f;
constexpr float FirstDistance = 2.95f, Growth = 1.33f;  // each next one is that much further out
constexpr float Winding = 0.235f;                       // and turned by so many radians
constexpr float SizeShare = 1 / 3.0f;                   // of its distance
constexpr float StepSeconds = 1.6f;

std::shared_ptr<const Mesh> Floor() {
    auto mesh = std::make_shared<Mesh>();
    constexpr float Half = 60;
    for (Vec2 corner : {Vec2(-Half, -Half), Vec2(Half, -Half), Vec2(-Half, Half), Vec2(Half, Half)}) {
        mesh->vertices.push_back({{corner.x, 0, corner.y}, {0, 1, 0}, {}});
    }
    mesh->indices = {0, 1, 2, 1, 3, 2};
    return mesh;
}

std::shared_ptr<const Picture> Tiles() {
    constexpr int Side = 64;
    auto picture = std::make_shared<Picture>(Side, Side);
    for (int y = 0; y < Side; ++y) {
        for (int x = 0; x < Side; ++x) {
            const Color& tile = Style::TableTiles[(x * 2 / Side + y * 2 / Side) % 2];
            uint8_t* pixel = picture->At(x, y);
            for (int i = 0; i < 3; ++i) pixel[i] = static_cast<uint8_t>((&tile.r)[i] * 255);
            pixel[3] = 255;
        }
    }
    return picture;
}

}  // namespace

void FruitWhirl::Construct(const ModelLibrary& models) {
    view.camera.position = {0, 20, -10.4f};
    view.camera.rotation = FromEuler({65.8f, 0, 0});
    world.opening = {.radius = HoleRadius};
    floor_ = RenderSurface(world, Floor(), {.pattern = Tiles(), .patternSize = 5.6f, .hasOpening = true});
    for (int arm = 0; arm < Arms; ++arm) {
        const Model* model = models.Find(Kinds[arm % std::size(Kinds)]);
        if (!model) continue;
        for (int step = -Falling; step < Lying; ++step) {
            fruits_.push_back({RenderProp(world, *model), arm, step});
        }
    }
}

void FruitWhirl::Pose() {
    view.seconds = static_cast<float>(GetWorld().Clock().UnscaledTime());
    for (Fruit& fruit : fruits_) {
        // No two neighbours in step, or they would fall in rings.
        PlaceFruit(fruit,
                   std::fmod(view.seconds / StepSeconds + static_cast<float>(fruit.arm) * 0.618f, 1.0f));
    }
}

void FruitWhirl::PlaceFruit(Fruit& fruit, float moved) {
    float step = static_cast<float>(fruit.step) + 1 - moved;
    float distance = FirstDistance * std::pow(Growth, step);
    float angle = static_cast<float>(fruit.arm) * 2 * Pi / Arms + Winding * step;
    // Over the rim it tips and falls.
    float fallen = std::max(0.0f, -step - OverTheRim);
    float height = -fallen * (0.7f + 0.8f * fallen);
    Vec3 place(distance * std::cos(angle), height, distance * std::sin(angle));
    // All show their faces, leaning with the arm.
    float lean = 40 * std::cos(angle);
    fruit.prop.SetPose(place, FromEuler({fallen * 130, lean, fallen * 40}), Vec3(SizeShare * distance));
}

}  // namespace Infrastructure
