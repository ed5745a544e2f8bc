#include "quarrow/live_events/lava_quest/LavaQuestEventPopup.h"

#include "engine/base/Random.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/live_events/lava_quest/TextKeys.h"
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

}  // namespace

LavaQuestEventPopup::LavaQuestEventPopup(Pieces pieces)
    : TimerPopup(pieces.timer->Label()), pieces_(std::move(pieces)) {}

void LavaQuestEventPopup::Construct(Tutorials::TutorialTriggerEvent& tutorialTriggerEvent, Random& random) {
    tutorialTriggerEvent_ = &tutorialTriggerEvent;
    random_ = &random;
}

void LavaQuestEventPopup::OnInitialize() {
    pieces_.tray->Title().SetText(TextOf(LocKeys::LavaQuest::Name));
    pieces_.tapToContinueTxt->SetText(TextOf(LocKeys::Common::TapToContinue));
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

void LavaQuestEventPopup::OnBeginClose() {
    moves_.Kill();
    counting_.reset();
}

void LavaQuestEventPopup::SetTapToContinueActive(bool isActive) {
    pieces_.tapToContinueTxt->Object().SetActive(isActive);
    pieces_.tapToContinueBtn->SetTappable(isActive);
}

// ---- How things stand

void LavaQuestEventPopup::Refresh(const View& view) {
    step_ = view.step;
    lake_.lastStep = view.maxStep;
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
    const std::vector<Vec2> places = lake_.StayPositions(step_, activeIconCount_);
    const float size = lake_.StoneAt(step_).size;
    for (size_t i = 0; i < characterIcons_.size(); ++i) {
        characterIcons_[i]->Object().SetActive(i < activeIconCount_);
        if (i >= activeIconCount_) continue;
        characterIcons_[i]->SetIcon(view.faces[i]);
        characterIcons_[i]->SetPosition(places[i], size);
    }
}

// Stones that were left have sunk.
void LavaQuestEventPopup::ShowPlatforms() {
    for (int i = static_cast<int>(platforms_.size()); i <= lake_.lastStep; ++i) {
        SceneObject& platform = pieces_.platformRoot->AddChild("Platform");
        // Which of them is the last one changes with the quest.
        platform.Add<Shape>([this, i](Painter& paint, const Rect& rect) {
            LavaLake::PaintStone(paint, rect, i == lake_.lastStep);
        });
        platforms_.emplace_back(platform);
    }
    for (int i = 0; i < static_cast<int>(platforms_.size()); ++i) {
        SceneObject& platform = *platforms_[static_cast<size_t>(i)];
        platform.SetActive(step_ <= i && i <= lake_.lastStep);
        platform.GetTransform().SetLocalScale(1);
        const LavaLake::Stone stone = lake_.StoneAt(i);
        Place(platform).Size(stone.plate).On(Spot::Bottom, stone.place);
        platform.Get<Shape>().Repaint();
    }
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
            pieces_.levelsState->SetText(fmt::format("{}/{}", step_ + 1, lake_.lastStep));
            Feel(SfxType::MissionClaim, HapticType::Selection);
        });
    }
    const float countAt = JumpsAt + PulseTime;
    auto show = [&players](int count) { players.SetText(std::to_string(count)); };
    sequence.InsertCallback(countAt, *this, [this] { counting_.emplace(SfxType::ClickUI); });
    sequence.Insert(countAt, BroTween::Int(players, show, playersCount_, move.playersCount, CountTime));
    sequence.InsertCallback(countAt + CountTime, *this, [this] {
        counting_.reset();
        Feel(SfxType::MissionClaim, HapticType::Selection);
    });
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

    const int next = std::min(step_ + 1, lake_.lastStep);
    const std::vector<Vec2> places = lake_.StayPositions(next, staying);
    float at = JumpsAt;
    for (size_t i = 0; i < staying; ++i) {
        if (i == 1 && !move.isPlayerFalling) at += FirstRivalDelay;
        if (i > 1) at += random_->Range(RivalDelayMin, RivalDelayMax);
        icons[i]->AddJump(sequence, at, MoveTime, places[i], lake_.StoneAt(next).size);
        sequence.InsertCallback(at + MoveTime, [isFelt = i < LandingsToFeel] {
            Feel(SfxType::Jump, isFelt ? HapticType::LightImpact : HapticType::None);
        });
    }

    const float fallAt = at + MoveTime;
    SceneObject& left = *platforms_[static_cast<size_t>(step_)];
    sequence.Insert(fallAt + MoveTime,
                    BroTween::Scale(left.GetTransform(), Vec3(1), Vec3(0), SinkTime).SetEase(Ease::InBack));
    const LavaLake::Stone stone = lake_.StoneAt(step_);
    for (size_t j = 0; j < falling; ++j) {
        // Beside the stone, where the lake is wide.
        const float away = 250 + 130 * static_cast<float>(j % 3);
        const Vec2 lava =
            stone.place + stone.size * Vec2(stone.place.x > 0 ? -away : away, random_->Range(-50.0f, 10.0f));
        CharacterIcon& icon = *icons[staying + j];
        icon.AddJump(sequence, fallAt, MoveTime, lava, stone.size);
        icon.AddSinking(sequence, fallAt + MoveTime, SinkTime, random_->Range(-70.0f, 70.0f));
    }
    if (falling == 0) return;
    const float splashAt = fallAt + MoveTime;
    sequence.InsertCallback(splashAt, [] { Feel(SfxType::Lava, HapticType::HeavyImpact); });
    sequence.InsertCallback(splashAt + 0.15f, [] { Vibrate(HapticType::MediumImpact); });
    sequence.InsertCallback(splashAt + 0.3f, [] { Vibrate(HapticType::LightImpact); });
}

}  // namespace Features::LavaQuest
