#include "quarrow/live_events/lava_quest/LavaQuestEventPopup.h"

#include "engine/base/Random.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/live_events/lava_quest/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"
#include "quarrow/words/TutorialTrigger.h"

namespace Features::LavaQuest {

using namespace Engine;
using namespace Infrastructure;

namespace {

// Seconds from the popup's opening.
constexpr float FadeInAt = 0.3f, FadeInTime = 0.25f, JumpsAt = 0.9f, TapToContinueAt = 2.5f;
constexpr float MoveTime = 0.5f, SinkTime = 0.9f;
constexpr float FirstRivalDelay = 0.25f, RivalDelayMin = 0.05f, RivalDelayMax = 0.18f;
constexpr int LandingsToFeel = 5;

constexpr Vec2 PlatformSize{350, 112}, TreasurePlatformSize{470, 146};
constexpr float FirstPlatform = 120, LastPlatform = 1030;  // above the lake's lower edge
constexpr float Horizon = 420;                             // below its upper one

void PaintLake(Painter& paint, const Rect& rect) {
    constexpr float Radius = 48;
    paint.Box(rect, {.fill = {Color::Rgb(0xFFC24A), Color::Rgb(0xE32F1C)}, .radius = Radius});
    const Rect sky{rect.min, Vec2(rect.size.x, Horizon)};
    paint.Box(sky,
              {.fill = {Color::Rgb(0x3B1F6B), Color::Rgb(0xF0713A)}, .radius = Radius, .radiusBelow = 0});
    // What is near is large: streaks of light, and bubbles among them.
    Random random(7);
    for (int i = 0; i < 34; ++i) {
        const float near = static_cast<float>(i) / 33, size = std::lerp(0.35f, 1.0f, near);
        const float y = std::lerp(Horizon + 24, rect.size.y - 50, near);
        const Vec2 streak = size * Vec2(random.Range(110.0f, 260.0f), 20);
        const Vec2 place(random.Range(20.0f, rect.size.x - streak.x - 20), y);
        paint.Box({rect.min + place, streak}, {.fill = Color::Rgb(0xFFE27A, 0.34f), .radius = 99});
        if (i % 3) continue;
        const float bubble = size * random.Range(16.0f, 34.0f);
        paint.Circle(
            rect.min + Vec2(random.Range(50.0f, rect.size.x - 50), y), bubble,
            {.fill = Color::Rgb(0xFFD75A, 0.45f), .line = 5, .lineColor = Color::Rgb(0xFFF3B8, 0.7f)});
    }
    paint.Box(rect, {.radius = Radius, .line = 6, .lineColor = Color::Rgb(0xA8281C)});
}

void PaintStone(Painter& paint, const Rect& rect, const Fill& top, Color side, Color edge) {
    const float foot = rect.size.y * 0.3f, radius = rect.size.y * 0.42f;
    const Rect face{rect.min, rect.size - Vec2(0, foot)};
    paint.Shadow(rect, radius, {.down = 4, .blur = 34, .spread = 12, .color = Color::Rgb(0xFFF0A0, 0.9f)});
    paint.Box(rect, {.fill = {side, Color::Rgb(0x8E2A2A)}, .radius = radius});
    paint.Box(face, {.fill = top, .radius = radius, .lineColor = edge, .topLine = 5});
}

void PaintPlatform(Painter& paint, const Rect& rect) {
    PaintStone(paint, rect, {Color::Rgb(0xC3A8CB), Color::Rgb(0x8C6B97)}, Color::Rgb(0x4A2C4E),
               Color::Rgb(0xEBDCEF));
}

void PaintTreasurePlatform(Painter& paint, const Rect& rect) {
    PaintStone(paint, rect, {Color::Rgb(0xFFE98A), Color::Rgb(0xF6B23A)}, Color::Rgb(0xA8631A),
               Color::Rgb(0xFFF8D0));
}

}  // namespace

LavaQuestEventPopup::LavaQuestEventPopup(Pieces pieces)
    : TimerPopup(pieces.timer->Label()), pieces_(std::move(pieces)) {}

void LavaQuestEventPopup::Construct(Tutorials::TutorialTriggerEvent& tutorialTriggerEvent, Random& random) {
    tutorialTriggerEvent_ = &tutorialTriggerEvent;
    random_ = &random;
}

void LavaQuestEventPopup::OnInitialize() {
    pieces_.tray->Title().SetText(Infrastructure::TextOf(LocKeys::LavaQuest::Name));
    pieces_.tapToContinueTxt->SetText(Infrastructure::TextOf(LocKeys::Common::TapToContinue));
    subscriptions_ += pieces_.tray->Info().OnClick.Subscribe([this] { OnInfoRequested.Raise(); });
    subscriptions_ += pieces_.tapToContinueBtn->OnClick.Subscribe([this] { Close(); });
}

void LavaQuestEventPopup::OnBeginOpen() {
    pieces_.tray->SkipEntrance();
    SetTapToContinueActive(false);
}

void LavaQuestEventPopup::OnFinishOpen() {
    tutorialTriggerEvent_->Execute(Tutorials::TutorialTrigger::LavaQuestEventPopupBeginOpen);
}

void LavaQuestEventPopup::SetTapToContinueActive(bool isActive) {
    pieces_.tapToContinueTxt->Object().SetActive(isActive);
    pieces_.tapToContinueBtn->SetTappable(isActive);
}

// ---- How things stand

void LavaQuestEventPopup::Refresh(const View& view) {
    step_ = view.step;
    maxStep_ = view.maxStep;
    playersCount_ = view.playersCount;
    pieces_.descriptionTxt->SetText(view.description);
    pieces_.lostDescriptionTxt->SetText(view.description);
    pieces_.normalStateRoot->SetActive(!view.isLost);
    pieces_.lostStateRoot->SetActive(view.isLost);
    pieces_.rewardImage->SetPicture(view.rewardIcon);
    pieces_.rewardValueTxt->SetText(view.rewardText);
    pieces_.levelsState->SetText(fmt::format("{}/{}", view.step, view.maxStep));
    pieces_.playersState->SetText(std::to_string(view.playersCount));
    pieces_.timer->Object().SetActive(view.timeLeft > 0);
    SetTimeRest(view.timeLeft);
    ShowPlatforms();

    while (characterIcons_.size() < view.faces.size()) {
        CharacterIcon& icon = AddCharacterIcon(*pieces_.characterIconRoot);
        icon.Object().SetAsFirstSibling();  // behind those before it
        characterIcons_.emplace_back(icon);
    }
    activeIconCount_ = view.faces.size();
    const std::vector<Vec2> places = StayPositions(step_, activeIconCount_);
    const float size = StoneAt(step_).size;
    for (size_t i = 0; i < characterIcons_.size(); ++i) {
        characterIcons_[i]->Object().SetActive(i < activeIconCount_);
        if (i >= activeIconCount_) continue;
        characterIcons_[i]->SetIcon(view.faces[i]);
        characterIcons_[i]->SetPosition(places[i], size);
    }
}

// Stones that were left have sunk.
void LavaQuestEventPopup::ShowPlatforms() {
    for (int i = static_cast<int>(platforms_.size()); i <= maxStep_; ++i) {
        SceneObject& platform = pieces_.platformRoot->AddChild("Platform");
        // Which of them is the last one changes with the quest.
        platform.Add<Shape>([this, i](Painter& paint, const Rect& rect) {
            i == maxStep_ ? PaintTreasurePlatform(paint, rect) : PaintPlatform(paint, rect);
        });
        platforms_.emplace_back(platform);
    }
    for (int i = 0; i < static_cast<int>(platforms_.size()); ++i) {
        SceneObject& platform = *platforms_[static_cast<size_t>(i)];
        platform.SetActive(step_ <= i && i <= maxStep_);
        platform.GetTransform().SetLocalScale(1);
        const Stone stone = StoneAt(i);
        Place(platform)
            .Size(i == maxStep_ ? TreasurePlatformSize : PlatformSize * stone.size)
            .On(Spot::Bottom, stone.place);
        platform.Get<Shape>().Repaint();
    }
}

LavaQuestEventPopup::Stone LavaQuestEventPopup::StoneAt(int step) const {
    if (step >= maxStep_) return {{0, LastPlatform}, 0.95f};
    const float way = static_cast<float>(step) / static_cast<float>(maxStep_);
    const float nearWay = way * (1.2f - 0.2f * way);  // stones far away stand closer together
    return {{step % 2 ? 225 : -225, std::lerp(FirstPlatform, LastPlatform, nearWay)},
            std::lerp(1.2f, 0.85f, way)};
}

std::vector<Vec2> LavaQuestEventPopup::StayPositions(int step, size_t count) const {
    Random random(static_cast<uint64_t>(step));
    const Stone stone = StoneAt(step);
    const float width = 270 * stone.size, rowDistance = 34 * stone.size;
    const Vec2 front = stone.place - Vec2(0, 12 * stone.size);
    std::vector<Vec2> places{front};
    // In a line before the treasure, which they don't hide.
    for (size_t i = 1; step == maxStep_ && i < count; ++i) {
        const float away = 104 * static_cast<float>((i + 1) / 2);
        places.push_back(front + Vec2(i % 2 ? -away : away, 8));
    }
    // Each row behind holds twice as many, each somewhere in its share of the width.
    for (size_t row = 1; places.size() < count; ++row) {
        const size_t inRow = std::min(size_t(1) << row, count - places.size());
        const float share = width / static_cast<float>(inRow);
        for (size_t i = 0; i < inRow; ++i) {
            const float x = (static_cast<float>(i) + random.Range(0.3f, 0.7f)) * share - width / 2;
            places.push_back(front + Vec2(x, rowDistance * static_cast<float>(row)));
        }
    }
    places.resize(count);
    return places;
}

// ---- What a level has changed

void LavaQuestEventPopup::PlayMove(const Move& move) {
    BroSequence& sequence = BroTween::Sequence().SetUpdate(true);
    for (size_t i = 0; i < activeIconCount_; ++i)
        characterIcons_[i]->AddFadeIn(sequence, FadeInAt, FadeInTime);
    AddCounting(sequence, move);
    AddJumps(sequence, move);
    sequence.InsertCallback(TapToContinueAt, *this, [this] { SetTapToContinueActive(true); });
    moves_.Kill();
    moves_ = sequence.Play();
}

void LavaQuestEventPopup::AddCounting(BroSequence& sequence, const Move& move) {
    static const Curve Pulse = Curve::Through({{0, 1}, {0.4f, 1.35f}, {1, 1}});
    constexpr float PulseTime = 0.4f, CountTime = 1;
    Text &levels = pieces_.levelsState->Label(), &players = pieces_.playersState->Label();
    if (!move.isPlayerFalling) {
        sequence.Insert(JumpsAt, BroTween::ScaleByCurve(levels.GetTransform(), Vec3(1), PulseTime, Pulse));
        sequence.InsertCallback(JumpsAt + PulseTime / 2, *this, [this] {
            pieces_.levelsState->SetText(fmt::format("{}/{}", step_ + 1, maxStep_));
            Infrastructure::Feel(SfxType::MissionClaim, HapticType::Selection);
        });
    }
    const float countAt = JumpsAt + PulseTime;
    auto show = [&players](int count) { players.SetText(std::to_string(count)); };
    sequence.Insert(countAt, BroTween::Int(players, show, playersCount_, move.playersCount, CountTime));
    sequence.Insert(countAt + CountTime,
                    BroTween::ScaleByCurve(players.GetTransform(), Vec3(1), PulseTime, Pulse));
}

void LavaQuestEventPopup::AddJumps(BroSequence& sequence, const Move& move) {
    std::vector<CharacterIcon*> icons;
    for (size_t i = 0; i < activeIconCount_; ++i) icons.push_back(characterIcons_[i].Get());
    const size_t falling = std::min(static_cast<size_t>(move.fallCount), icons.size());
    const size_t staying = icons.size() - falling;
    // A lost player is the first to fall.
    if (move.isPlayerFalling && falling > 0)
        std::rotate(icons.begin(), icons.begin() + 1, icons.begin() + static_cast<ptrdiff_t>(staying) + 1);

    const int next = std::min(step_ + 1, maxStep_);
    const std::vector<Vec2> places = StayPositions(next, staying);
    float at = JumpsAt;
    for (size_t i = 0; i < staying; ++i) {
        if (i == 1 && !move.isPlayerFalling) at += FirstRivalDelay;
        if (i > 1) at += random_->Range(RivalDelayMin, RivalDelayMax);
        icons[i]->AddJump(sequence, at, MoveTime, places[i], StoneAt(next).size);
        sequence.InsertCallback(at + MoveTime, [isFelt = i < LandingsToFeel] {
            Infrastructure::Feel(SfxType::Jump, isFelt ? HapticType::LightImpact : HapticType::None);
        });
    }

    const float fallAt = at + MoveTime;
    SceneObject& left = *platforms_[static_cast<size_t>(step_)];
    sequence.Insert(fallAt + MoveTime,
                    BroTween::Scale(left.GetTransform(), Vec3(1), Vec3(0), SinkTime).SetEase(Ease::InBack));
    const Stone stone = StoneAt(step_);
    for (size_t j = 0; j < falling; ++j) {
        // Beside the stone, where the lake is wide.
        const float away = 250 + 130 * static_cast<float>(j % 3);
        const Vec2 lava =
            stone.place + stone.size * Vec2(stone.place.x > 0 ? -away : away, random_->Range(-50.0f, 10.0f));
        CharacterIcon& icon = *icons[staying + j];
        icon.AddJump(sequence, fallAt, MoveTime, lava, stone.size);
        icon.AddSinking(sequence, fallAt + MoveTime, SinkTime, random_->Range(-70.0f, 70.0f));
    }
    if (falling > 0)
        sequence.InsertCallback(fallAt + MoveTime,
                                [] { Infrastructure::Feel(SfxType::Lava, HapticType::HeavyImpact); });
}

// ---- Layout

LavaQuestEventPopup::Pieces LavaQuestEventPopup::LayOut(SceneObject& popup) {
    SceneObject& content = AddPopupContent(popup);
    content.Add<TapArea>();
    Pieces pieces;
    pieces.tapToContinueBtn = content.Add<CustomButton>();
    pieces.tapToContinueBtn->SetScaleMod(ScaleMod::None);
    Tray& tray = AddTray(content, {.size = {1000, 1640}, .tone = Tone::Red, .hasInfo = true});
    pieces.tray = tray;
    SceneObject& lake = Place(tray.Object().AddChild("Lake")).Fill(32);
    lake.Add<Shape>(PaintLake).SetRaycastTarget(false);
    lake.SetAsFirstSibling();  // under the ribbon and the buttons
    for (const auto& [size, x] : {std::pair(140.0f, -225.0f), std::pair(200.0f, -340.0f)}) {
        Icon& volcano = AddIcon(lake, "lava-quest", size);
        volcano.SetCastsShadow(false);
        Place(volcano).Stand(Spot::Top, Spot::Bottom, {x, -Horizon - 10});
    }
    SceneObject& platforms = Place(lake.AddChild("Platforms")).Fill();
    pieces.platformRoot = platforms;

    pieces.levelsState = AddCounter(lake, {.picture = "star", .width = 220});
    Place(*pieces.levelsState).On(Spot::Top, {-290, -110});
    pieces.playersState = AddCounter(lake, {.picture = "face-panda", .width = 220});
    Place(*pieces.playersState).On(Spot::Top, {-10, -110});
    pieces.timer = AddCounter(lake, {.picture = "time-up", .width = 260});
    Place(*pieces.timer).On(Spot::Top, {290, -110});

    SceneObject& normal = Place(lake.AddChild("Normal")).Fill();
    pieces.normalStateRoot = normal;
    pieces.descriptionTxt = AddText(normal, {}, {.letters = Letters::White});
    Place(*pieces.descriptionTxt).FillTop(80, {40, 40, 165, 0});
    pieces.rewardImage = AddIcon(normal, {}, 290);
    Place(*pieces.rewardImage).Stand(Spot::Bottom, Spot::Bottom, {0, LastPlatform + 16});
    pieces.rewardValueTxt =
        AddText(normal, {}, {.size = Style::TitleText, .letters = Letters::Coins, .align = AlignX::Left});
    Place(*pieces.rewardValueTxt).Size(300, 100).On(Spot::Bottom, {300, LastPlatform + 130});

    SceneObject& loose = Place(lake.AddChild("Loose")).Fill();
    pieces.lostStateRoot = loose;
    pieces.lostDescriptionTxt = AddToast(loose, {}, true);
    Place(*pieces.lostDescriptionTxt).On(Spot::Top, {0, -220});
    Place(AddIcon(loose, "life-broken", 220)).Stand(Spot::Bottom, Spot::Bottom, {0, LastPlatform + 20});

    SceneObject& faces = Place(lake.AddChild("Faces")).Fill();
    pieces.characterIconRoot = faces;
    pieces.tapToContinueTxt = AddText(content, {}, {.size = Style::HeadingText, .letters = Letters::White});
    Place(*pieces.tapToContinueTxt).FillBottom(90, {60, 60, 0, 24});
    return pieces;
}

LavaQuestEventPopup& BuildLavaQuestEventPopup(SceneObject& popup) {
    return popup.Add<LavaQuestEventPopup>(LavaQuestEventPopup::LayOut(popup));
}

}  // namespace Features::LavaQuest
