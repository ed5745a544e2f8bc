/*
 * Draws the table behind the menu and lays it for a given level. Lay builds the table, the treats
 * and the ring; Pose then fits them between two parts of the interface and moves the ring and the
 * eaten things by the clock. Both share room_, through which OnTable turns places round a hole at
 * the origin into places in the world. Construct has to come before Lay, and StandBetween before
 * the first Pose, which reads the pointers they set.
 */
#include "quarrow/journey/menu/MenuTable.h"

#include "engine/assets/ModelLibrary.h"
#include "engine/scene/World.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/table/LevelTableSkins.h"
#include "quarrow/gameplay/table/TableShape.h"

namespace Features::MainMenu {

using namespace Engine;
using namespace LevelConfiguration;

namespace {

constexpr float HoleRadius = 2.2f;
constexpr int UsualRows = 8;
constexpr float SquareSize = 2.1f;
// 7 and 20 share no factor, so turn * 7 % 20 meets each place once before it repeats: 0, 7, 14, 1,
// 8 and so on.
constexpr int RingCount = 20, RingStep = 7;  // the next to hop stands so many places on
constexpr float RingRadius = 3.1f, RingSize = 0.78f;
constexpr float LittleSize = 0.88f;
// How far the treats reach from the hole's middle, and how high those at the back are.
constexpr float ReachBack = 7.1f, ReachFront = 6.2f, TreatHeight = 1.2f;
// A round lasts 1.5 * 20 = 30 seconds for each thing in the ring. Hop, absence and growth take
// 0.75 + 0.6 + 0.35 = 1.7 of them, so the next one leaps while the last is still growing.
constexpr float HopEvery = 1.5f, HopTime = 0.75f, AwayTime = 0.6f, GrowTime = 0.35f;

// Big treats lie in the corners; little things stand in the ring and in two heaps.
using LittleKinds = std::array<std::string, 3>;  // ring, heap at the back, heap in front
struct Laying {
    const char* corners[4];  // back left and right, front left and right
    const char* littleKinds[3];
};
constexpr Laying Layings[] = {
    {{"CakeCandlesSmile", "RobotSmile", "BurgerSmile", "IcecreamCupSmile"},
     {"StrawberrySmile", "LemonSmile", "CookieLightSmile"}},
    {{"PineAppleSmile", "PopcornSmile", "TacosSmile", "CakePieceSmile"},
     {"CherrySmile", "BlueberrySmile", "DonutPinkSmile"}},
    {{"TeapotBlueSmile", "CakeSmile", "CroissantSmile", "DuckSmile"},
     {"MacaronPinkSmile", "MacaronGreenSmile", "CupYellowSmile"}},
};
constexpr const char* Eaten[] = {"PineAppleSmile", "DonutChocolateSmile", "StrawberrySmile",
                                 "CookieLightSmile"};

// What the level asks for. Where that is less than three kinds, others fill in.
LittleKinds LittleKindsOf(const LevelData& level, const Laying& laying) {
    LittleKinds kinds;
    // The laying's own kinds go in first and tasks overwrite them from the front: with one task
    // only the ring changes, and a fourth task is left out.
    std::ranges::copy(laying.littleKinds, kinds.begin());
    std::vector<CollectableType> tasks;
    LevelUtil::TryGetTasks(level.id, level.taskJson, tasks);
    for (size_t i = 0; i < std::min(tasks.size(), kinds.size()); ++i) kinds[i] = EnumName(tasks[i]);
    return kinds;
}

// A place in the ring: its fruit hops into the hole, and after a while another one grows there.
struct RingMoment {
    float hop = 0, size = 1;
};
// Time counts from the start of a thing's own round. At 0.375 hop is 0.5; from 0.75 to 1.35 the
// size is 0; at 1.525 grown is 0.5 and the size 0.5 * 1.6 = 0.8.
RingMoment MomentAt(float time) {
    if (time < 0) return {};  // the first round has not come so far
    if (time < HopTime) return {.hop = time / HopTime};
    float grown = std::clamp((time - HopTime - AwayTime) / GrowTime, 0.0f, 1.0f);
    return {.size = grown * (1 + 1.2f * (1 - grown))};
}

}  // namespace

// Must run only once, as it adds to eaten_ without clearing it. Lay sees to that by calling it
// while rows_ is still 0.
void MenuTable::SetUpView() {
    view.camera.position = {0, 20, -9};
    view.camera.rotation = FromEuler({69.5f, 0, 0});
    for (const char* kind : Eaten) {
        if (const Model* model = models_->Find(kind)) eaten_.emplace_back(world, *model);
    }
}

void MenuTable::BuildTable(int rows, LevelTableSkin skin) {
    if (rows == rows_ && skin == skin_) return;
    rows_ = rows;
    skin_ = skin;
    table_.clear();
    const LevelTableSkinConfiguration skins;
    const LevelTableModelMap pieces;
    const LevelTableSkinData* materials = skins.GetLevelTableSkinData(skin);
    if (!materials) materials = skins.GetLevelTableSkinData(LevelTableSkin::Blue);
    const std::vector<std::string_view> squares(static_cast<size_t>(rows), "XXXXXX");
    for (const LevelTablePart& part :
         pieces.Join(MakeTable("Menu", squares, SquareSize).jsonObject.elementData))
        table_.emplace_back(world, part.mesh, materials->Of(part.type));
}

// A kind without a model is left out. The prop gets its pose later, in PoseTreats.
void MenuTable::Put(std::string_view kind, Vec2 place, float size, float turn) {
    const Model* model = models_->Find(kind);
    if (model) treats_.push_back({RenderProp(world, *model), place, size, turn});
}

// One in the middle and six round it, 60 degrees apart. As the circle's radius is LittleSize,
// neighbours on it stand as far from each other as from the middle.
void MenuTable::PutHeap(std::string_view kind, Vec2 middle) {
    Put(kind, middle, LittleSize, 0);
    for (int i = 0; i < 6; ++i) {
        float angle = static_cast<float>(i) * Pi / 3;
        Put(kind, middle + LittleSize * Vec2(std::cos(angle), std::sin(angle)), LittleSize, 0);
    }
}

void MenuTable::Lay(int levelNumber, const LevelData& level) {
    if (rows_ == 0) SetUpView();
    // The taller the screen, the longer the table.
    Vec2 screen = GetRectTransform().Size();
    // Screens of 16 to 9 or less tall get no more rows. At 1080 by 2400 it is 4.5 * (2.222 -
    // 1.778) = 2, so 10 rows in all.
    int moreRows = std::max(0, static_cast<int>(std::lround(4.5f * (screen.y / screen.x - 16 / 9.0f))));
    BuildTable(UsualRows + moreRows, level.defaultSkin);

    const Laying& laying = Layings[static_cast<size_t>(levelNumber) % std::size(Layings)];
    treats_.clear();
    Put(laying.corners[0], {-2.75f, 6}, 2.5f, 8);
    Put(laying.corners[1], {2.75f, 6}, 2.4f, -8);
    Put(laying.corners[2], {-2.5f, -4.2f}, 2.1f, 10);
    Put(laying.corners[3], {2.5f, -4.2f}, 1.8f, -10);

    const LittleKinds kinds = LittleKindsOf(level, laying);
    PutHeap(kinds[1], {0, 5.5f});
    PutHeap(kinds[2], {0, -4.85f});

    ring_.clear();
    const Model* fruit = models_->Find(kinds[0]);
    for (int i = 0; fruit && i < RingCount; ++i) ring_.emplace_back(world, *fruit);
    // FitBetween gives no size below 0.5, so the next room differs from this one and the new
    // treats get their poses even on an unchanged screen.
    room_.size = 0;  // to be fitted anew
}

void MenuTable::FitBetween() {
    const Rect above = above_->Rectangle().WorldRect(), below = below_->Rectangle().WorldRect();
    const Vec2 origin = GetRectTransform().WorldRect().min;
    const float pixel = above.size.y / above_->Rectangle().Size().y;
    // Signs hang over the edges of both.
    const float top = above_->IsActive() ? above.min.y - 30 * pixel : above.Max().y,
                bottom = below.Max().y + 50 * pixel;
    // Taken on a plane at TreatHeight, so that the tops of the treats at the back, not their feet,
    // stay below the part above.
    const float back = view.camera.ScreenToPlane({view.camera.screen.x / 2, top - origin.y}, TreatHeight).z;
    const float front = view.camera.ScreenToPlane({view.camera.screen.x / 2, bottom - origin.y}).z;
    const float length = back - front;
    // The usual laying needs 7.1 + 6.2 = 13.3. A length of 10 gives size 0.75 and no more; a
    // length of 15.3 gives size 1 and more = 1.
    const float size = std::clamp(length / (ReachBack + ReachFront), 0.5f, 1.0f);
    const float more = std::max(0.0f, length - ReachBack - ReachFront) / 2;
    const Room room{front + ReachFront * size + more, size, more};
    if (room == room_) return;
    room_ = room;
    world.opening = {.center = {0, room.middle}, .radius = HoleRadius * size};
    PoseTreats();
}

// From a place round a hole of the usual size in the middle of the world.
Vec3 MenuTable::OnTable(Vec3 place) const {
    return place * room_.size + Vec3(0, 0, room_.middle);
}

void MenuTable::PoseTreats() {
    for (Treat& treat : treats_) {
        // Treats behind the hole move back and those in front move forward, by half of more, so
        // the spare length is shared between the hole's side and the outer edge.
        const float more = treat.place.y > 0 ? room_.more : -room_.more;
        treat.prop.SetPose(OnTable({treat.place.x, 0, treat.place.y}) + Vec3(0, 0, more / 2),
                           FromEuler({0, treat.turn, 0}), Vec3(treat.size * room_.size));
    }
}

void MenuTable::Pose() {
    SetResolution(levelView_->resolution);
    view.smoothEdges = levelView_->smoothEdges;
    // The camera has to fit the screen before FitBetween asks it where screen points meet the
    // table.
    view.camera.FitScreen(view.camera.screen);
    FitBetween();
    view.seconds = static_cast<float>(GetWorld().Clock().UnscaledTime());
    PoseRing(view.seconds);
    PoseEaten(view.seconds);
}

void MenuTable::PoseRing(float seconds) {
    for (int turn = 0; turn < static_cast<int>(ring_.size()); ++turn) {
        float angle = static_cast<float>(turn * RingStep % RingCount) * 2 * Pi / RingCount;
        // fmod keeps the sign of its first argument, so before a thing's first hop the time is
        // negative and MomentAt leaves it whole and at rest.
        auto [hop, size] =
            MomentAt(std::fmod(seconds - static_cast<float>(turn) * HopEvery, HopEvery * RingCount));
        float distance = RingRadius * (1 - 0.8f * hop);
        // The height peaks at 0.375 when hop is 0.25, is back at 0 at 0.5 and ends at -3. At 0.5
        // the distance is 3.1 * 0.6 = 1.86, already inside the hole's 2.2, so it sinks through the
        // opening and not the table.
        Vec3 at(distance * std::cos(angle), 6 * hop * (0.5f - hop), distance * std::sin(angle));
        ring_[static_cast<size_t>(turn)].SetPose(OnTable(at), FromEuler({hop * 200, 40 * std::cos(angle), 0}),
                                                 Vec3(RingSize * size * room_.size));
    }
}

void MenuTable::PoseEaten(float seconds) {
    for (size_t i = 0; i < eaten_.size(); ++i) {
        // They circle below the table a quarter turn apart, each bobbing at its own phase.
        float turn = static_cast<float>(i) * Pi / 2 + seconds * 0.12f;
        float bob = std::sin(seconds * 0.9f + static_cast<float>(i) * 1.7f);
        eaten_[i].SetPose(OnTable({std::cos(turn), -1.9f + 0.15f * bob, std::sin(turn)}),
                          FromEuler({-20 + 12 * bob, seconds * 20, 15}),
                          Vec3((i == 0 ? 1.3f : 0.8f) * room_.size));
    }
}

}  // namespace Features::MainMenu
