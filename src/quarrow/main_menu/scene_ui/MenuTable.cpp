#include "quarrow/main_menu/scene_ui/MenuTable.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/assets/ModelLibrary.h"
#include "engine/scene/World.h"
#include "quarrow/gameplay/table/LevelTableSkins.h"
#include "quarrow/gameplay/table/TableShape.h"

namespace Features::MainMenu {

using namespace Engine;
using namespace LevelConfiguration;

namespace {

constexpr float HoleRadius = 2.2f;
constexpr int UsualRows = 8;
constexpr float SquareSize = 2.1f;
constexpr int RingCount = 20, RingStep = 7;  // the next to hop stands so many places on
constexpr float RingRadius = 3.1f, RingSize = 0.78f;
constexpr float LittleSize = 0.88f;
constexpr float HopEvery = 1.5f, HopTime = 0.75f, AwayTime = 0.6f, GrowTime = 0.35f;

// Big things in the corners, little ones in two heaps between them.
struct Laying {
    const char* ring;
    const char* corners[4];  // back left and right, front left and right
    const char* heaps[2];    // back, front
};
constexpr Laying Layings[] = {
    {"StrawberrySmile",
     {"CakeCandlesSmile", "RobotSmile", "BurgerSmile", "IcecreamCupSmile"},
     {"LemonSmile", "CookieLightSmile"}},
    {"CherrySmile",
     {"PineAppleSmile", "PopcornSmile", "TacosSmile", "CakePieceSmile"},
     {"BlueberrySmile", "DonutPinkSmile"}},
    {"MacaronPinkSmile",
     {"TeapotBlueSmile", "CakeSmile", "CroissantSmile", "DuckSmile"},
     {"MacaronGreenSmile", "CupYellowSmile"}},
};
constexpr const char* Eaten[] = {"PineAppleSmile", "DonutChocolateSmile", "StrawberrySmile",
                                 "CookieLightSmile"};

}  // namespace

void MenuTable::SetUpView() {
    view.camera.position = {0, 20, -9};
    view.camera.rotation = FromEuler({69.5f, 0, 0});
    world.opening = {.radius = HoleRadius};
    for (const char* kind : Eaten) {
        if (const Model* model = models_->Find(kind)) eaten_.emplace_back(world, *model);
    }
}

void MenuTable::BuildTable(int rows) {
    if (rows == rows_) return;
    rows_ = rows;
    table_.clear();
    const LevelTableSkinConfiguration skins;
    const LevelTableModelMap pieces;
    const LevelTableSkinData& skin = *skins.GetLevelTableSkinData(Level::LevelTableSkin::Blue);
    const std::vector<std::string_view> squares(static_cast<size_t>(rows), "XXXXXX");
    for (const TableElementData& data : MakeTable("Menu", squares, SquareSize).jsonObject.elementData) {
        RenderSurface& piece = table_.emplace_back(world, pieces.Find(data.model), skin.Of(data.type));
        piece.SetPose(glm::translate(Mat4(1), data.localPosition.ToVector3()) *
                      glm::mat4_cast(data.localRotation.ToQuaternion()) *
                      glm::scale(Mat4(1), data.localScale.ToVector3()));
    }
}

void MenuTable::Put(const char* kind, Vec2 place, float size, float turn) {
    const Model* model = models_->Find(kind);
    if (!model) return;
    treats_.emplace_back(world, *model).SetPose({place.x, 0, place.y}, FromEuler({0, turn, 0}), Vec3(size));
}

void MenuTable::PutHeap(const char* kind, Vec2 middle) {
    Put(kind, middle, LittleSize, 0);
    for (int i = 0; i < 6; ++i) {
        float angle = static_cast<float>(i) * Pi / 3;
        Put(kind, middle + LittleSize * Vec2(std::cos(angle), std::sin(angle)), LittleSize, 0);
    }
}

void MenuTable::Lay(int levelNumber) {
    if (rows_ == 0) SetUpView();
    // The taller the screen, the longer the table.
    Vec2 screen = GetRectTransform().Size();
    int moreRows = std::max(0, static_cast<int>(std::lround(4.5f * (screen.y / screen.x - 16 / 9.0f))));
    BuildTable(UsualRows + moreRows);
    float apart = static_cast<float>(moreRows) * SquareSize * 0.25f;

    const Laying& laying = Layings[static_cast<size_t>(levelNumber) % std::size(Layings)];
    treats_.clear();
    Put(laying.corners[0], {-2.75f, 6 + apart}, 2.5f, 8);
    Put(laying.corners[1], {2.75f, 6 + apart}, 2.4f, -8);
    Put(laying.corners[2], {-2.5f, -4.2f - apart}, 2.1f, 10);
    Put(laying.corners[3], {2.5f, -4.2f - apart}, 1.8f, -10);
    PutHeap(laying.heaps[0], {0, 5.5f + apart});
    PutHeap(laying.heaps[1], {0, -4.85f - apart});

    ring_.clear();
    const Model* fruit = models_->Find(laying.ring);
    for (int i = 0; fruit && i < RingCount; ++i) ring_.emplace_back(world, *fruit);
}

void MenuTable::Pose() {
    view.camera.FitScreen(view.camera.screen);
    view.seconds = static_cast<float>(GetWorld().Clock().UnscaledTime());
    PoseRing(view.seconds);
    PoseEaten(view.seconds);
}

void MenuTable::PoseRing(float seconds) {
    for (int turn = 0; turn < static_cast<int>(ring_.size()); ++turn) {
        int place = turn * RingStep % RingCount;
        float angle = static_cast<float>(place) * 2 * Pi / RingCount;
        float time = std::fmod(seconds - static_cast<float>(turn) * HopEvery, HopEvery * RingCount);
        float hop = std::clamp(time / HopTime, 0.0f, 1.0f);
        float grown = std::clamp((time - HopTime - AwayTime) / GrowTime, 0.0f, 1.0f);
        if (time < 0 || grown > 0) hop = 0;
        if (time < 0) grown = 1;
        float size = hop > 0 && hop < 1 ? 1 : grown * (1 + 1.2f * (1 - grown));
        float distance = RingRadius * (1 - 0.8f * hop);
        Vec3 at(distance * std::cos(angle), 6 * hop * (0.5f - hop), distance * std::sin(angle));
        ring_[static_cast<size_t>(turn)].SetPose(at, FromEuler({hop * 200, 40 * std::cos(angle), 0}),
                                                 Vec3(RingSize * size));
    }
}

void MenuTable::PoseEaten(float seconds) {
    for (size_t i = 0; i < eaten_.size(); ++i) {
        float turn = static_cast<float>(i) * Pi / 2 + seconds * 0.12f;
        float bob = std::sin(seconds * 0.9f + static_cast<float>(i) * 1.7f);
        eaten_[i].SetPose({1.0f * std::cos(turn), -1.9f + 0.15f * bob, 1.0f * std::sin(turn)},
                          FromEuler({-20 + 12 * bob, seconds * 20, 15}), Vec3(i == 0 ? 1.3f : 0.8f));
    }
}

}  // namespace Features::MainMenu
