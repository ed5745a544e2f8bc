#include "quarrow/live_events/missions/MissionBoardViews.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/live_events/missions/MissionAnimationConfig.h"
#include "quarrow/live_events/missions/TextKeys.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Missions {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr Vec2 SlotSize{888, 188};
const Curve Pop = Curve::Through({{0, 0.6f}, {0.6f, 1.12f}, {1, 1}});
const Curve Bounce = Curve::Through({{0, 1}, {0.5f, 0.94f}, {1, 1}});

}  // namespace

// ---- A mission

void MissionStatePopupSlotView::Refresh(const Content& content) {
    const auto& [mission, state, icon, pointIcon] = content;
    state_ = state;
    stageNumber_ = mission.stageNumber;
    missionIndex_ = mission.missionIndex;
    tooltipText_ = mission.GetTooltipText();
    pieces_.card.SetKind(state == State::Completed       ? Style::CardKind::Ready
                         : state == State::RewardClaimed ? Style::CardKind::Done
                                                         : Style::CardKind::Plain);
    pieces_.missionIcon.SetPicture(icon);
    pieces_.title.SetText(mission.GetDescription());
    const bool isClaimed = state == State::RewardClaimed;
    Place(pieces_.title).Fill(isClaimed ? Edges(190, 180, 0, 0) : Edges(190, 300, 22, 96));
    pieces_.progressSlider.Object().SetActive(!isClaimed);
    pieces_.progressSlider.SetTone(state == State::Completed ? Tone::Yellow : Tone::Green);
    pieces_.progressSlider.SetShare(mission.Progress());
    pieces_.progressSlider.SetText(fmt::format("{}/{}", mission.amount, mission.max));
    const std::string reward = fmt::format("<sprite name={}> x{}", pointIcon, mission.reward);
    pieces_.rewardText.SetText(reward);
    pieces_.rewardText.Object().SetActive(state == State::Progress);
    pieces_.claimReward.SetText(reward);
    pieces_.claimReward.Object().SetActive(state == State::Completed);
    pieces_.claimButton.Object().SetActive(state == State::Completed);
    pieces_.completeTick.Object().SetActive(isClaimed);
    pieces_.lock.Object().SetActive(state == State::Locked);
}

const RectTransform& MissionStatePopupSlotView::IconRect() const {
    return pieces_.missionIcon.GetRectTransform();
}
const RectTransform& MissionStatePopupSlotView::LockRect() const {
    return pieces_.lock.GetRectTransform();
}

void MissionStatePopupSlotView::PlayOpen(int place, const MissionStatePopupAnimParams& times) {
    const float at = times.slotAppearDelay + times.slotAppearInterval * static_cast<float>(place);
    play_.Kill();
    pieces_.group.SetAlpha(0);  // until its turn
    play_ = BroTween::Sequence()
                .SetUpdate(true)
                .Insert(at, BroTween::Scale(GetTransform(), Vec3(times.slotMinScale), Vec3(1),
                                            times.slotAnimationDuration)
                                .SetEase(Ease::OutBack))
                .Insert(at, BroTween::FadeCanvasGroup(pieces_.group, times.slotFadeAlphaMin, 1,
                                                      times.slotAnimationDuration))
                .Play();
}

void MissionStatePopupSlotView::PlayBounce(const MissionStatePopupAnimParams& times) {
    play_.Complete(false);
    play_ = BroTween::ScaleByCurve(GetTransform(), Vec3(1), 2 * times.slotBounceDuration, Bounce)
                .SetUpdate(true)
                .Play();
}

void MissionStatePopupSlotView::PlayLocked() const {
    using namespace Style::Motion;
    BroTween::PunchRotation(pieces_.lock.GetTransform(),
                            {.direction = {0, 0, LockTurn}, .duration = LockTime, .around = Vec3(0)})
        .SetUpdate(true)
        .Play();
}

MissionStatePopupSlotView& AddMissionSlot(SceneObject& parent) {
    Card& card = AddCard(parent, SlotSize);
    SceneObject& slot = card.Object();
    CanvasGroup& group = slot.Add<CanvasGroup>();
    CustomButton& button = slot.Add<CustomButton>();
    Slot& picture = AddSlot(slot, {.size = 144});
    Place(picture).On(Spot::Left, {98, 0});
    Text& title = AddText(slot, {}, {.align = AlignX::Left});
    Bar& bar = AddBar(slot, {.width = 390, .height = 48, .tone = Tone::Green});
    Place(bar).On(Spot::Left, {385, -40});
    Text& reward = AddText(slot, {}, {.size = Style::HeadingText, .letters = Letters::White});
    Place(reward).Size(230, 100).On(Spot::Right, {-140, 0});
    GameButton& claim = AddButton(
        slot, {.size = Style::S, .width = 260, .text = TextOf(LocKeys::Missions::MissionStatePopupClaim)});
    claim.SetPreset(ButtonPreset::ClaimRewardHarder);
    Place(claim).On(Spot::Right, {-156, -22});
    Sign& claimReward = AddTag(slot, {});
    Place(claimReward).On(Spot::Right, {-156, 56});
    Sign& tick = AddBadge(slot, BadgeKind::Done);
    Place(tick).On(Spot::Right, {-96, 0});
    tick.GetTransform().SetLocalScale(1.5f);
    Icon& lock = AddIcon(slot, "lock", 100);
    Place(lock).On(Spot::Right, {-140, 0});
    return slot.Add<MissionStatePopupSlotView>(MissionStatePopupSlotView::Pieces{
        card, group, button, picture.Picture(), title, bar, reward, claim, claimReward, tick, lock});
}

// ---- A chest

void MissionRewardChestView::UpdateState(State state) {
    state_ = state;
    pieces_.icon.Object().SetActive(state != State::Claimed);
    pieces_.amount.Object().SetActive(state != State::Unclaimed);
    pieces_.openButton.Object().SetActive(state == State::Unclaimed);
    pieces_.completedTick.Object().SetActive(state == State::Claimed);
    pieces_.button.SetEnabled(state == State::Progress);
}

void MissionRewardChestView::PlayTransition(const MissionStatePopupAnimParams& times) const {
    BroTween::ScaleByCurve(GetTransform(), Vec3(1), times.rewardChestClaimedDuration, Pop)
        .SetUpdate(true)
        .Play();
}

const RectTransform& MissionRewardChestView::TooltipRect() const {
    return pieces_.icon.GetRectTransform();
}

MissionRewardChestView& AddMissionChest(SceneObject& parent, int targetCount) {
    SceneObject& chest = Place(parent.AddChild("Chest")).Size(160, 180);
    chest.Add<TapArea>();
    CustomButton& button = chest.Add<CustomButton>();
    Icon& icon = AddIcon(chest, "box", 124);
    Place(icon).In(Spot::Top);
    Sign& amount = AddTag(chest, std::to_string(targetCount));
    Place(amount).In(Spot::Bottom);
    Sign& tick = AddBadge(chest, BadgeKind::Done);
    Place(tick).On(Spot::Middle, {0, 10});
    tick.GetTransform().SetLocalScale(1.5f);
    GameButton& open = AddButton(chest, {.size = Style::XS,
                                         .width = 164,
                                         .text = TextOf(LocKeys::Missions::MissionStatePopupOpenRewardText)});
    Place(open).In(Spot::Bottom, {0, -10});
    return chest.Add<MissionRewardChestView>(
        MissionRewardChestView::Pieces{icon, amount, open, tick, button});
}

// ---- The cook

void MissionCharacterAnimation::UpdateCharacterObject(ObjectState state) {
    state_ = state;
    pieces_.upper.SetAlpha(state == ObjectState::Whole ? 1 : 0);
    pieces_.lower.SetAlpha(state == ObjectState::Destroyed ? 0 : 1);
    pieces_.chest.Object().SetActive(state == ObjectState::LowerHalf);
    pieces_.chest.GetTransform().SetLocalScale(1);
}

void MissionCharacterAnimation::Work() const {
    static const Curve Hops =
        Curve::Through({{0, 1}, {0.15f, 0.9f}, {0.35f, 1.08f}, {0.55f, 0.92f}, {0.8f, 1.05f}, {1, 1}});
    BroTween::ScaleByCurve(pieces_.character.GetTransform(), Vec3(1), 0.8f, Hops).SetUpdate(true).Play();
}

void MissionCharacterAnimation::PlayCharacterWorkAnimation(const MissionStatePopupAnimParams& times) {
    Work();
    if (state_ != ObjectState::Whole) return;
    play_.Kill();
    UpdateCharacterObject(ObjectState::LowerHalf);
    play_ = BroTween::FadeCanvasGroup(pieces_.upper, 1, 0, times.characterObjectUpperHalfDisappearDuration)
                .SetUpdate(true)
                .Play();
}

void MissionCharacterAnimation::PlayCharacterObjectDestroyAnimation(
    bool objectReappear, const MissionStatePopupAnimParams& times) {
    static const Curve Burst = Curve::Through({{0, 1}, {0.5f, 1.5f}, {1, 0}});
    Work();
    play_.Kill();
    UpdateCharacterObject(ObjectState::LowerHalf);
    BroSequence& play = BroTween::Sequence().SetUpdate(true);
    play.Append(
            BroTween::FadeCanvasGroup(pieces_.lower, 1, 0, times.characterObjectLowerHalfDisappearDuration))
        .Append(BroTween::ScaleByCurve(pieces_.chest.GetTransform(), Vec3(1),
                                       times.characteChestScaleDuration, Burst))
        .AppendCallback(*this, [this, objectReappear] {
            UpdateCharacterObject(objectReappear ? ObjectState::Whole : ObjectState::Destroyed);
        });
    if (objectReappear)
        play.Append(BroTween::ScaleByCurve(pieces_.object.GetTransform(), Vec3(1),
                                           times.characterObjectFadeReappearDuration, Pop));
    play_ = play.Play();
}

namespace {

// Half of the cake's picture, cut at its middle.
CanvasGroup& AddHalf(SceneObject& object, float size, bool isUpper) {
    SceneObject& half = Place(object.AddChild(isUpper ? "Upper" : "Lower"))
                            .Size(size, size / 2)
                            .Stand(Spot::Middle, isUpper ? Spot::Bottom : Spot::Top);
    half.Add<RectMask>();
    Icon& cake = AddIcon(half, "cake", size);
    cake.SetCastsShadow(false);
    Place(cake).On(isUpper ? Spot::Bottom : Spot::Top);
    return half.Add<CanvasGroup>();
}

}  // namespace

MissionCharacterAnimation& AddMissionCharacter(SceneObject& parent) {
    constexpr float Size = 210;
    SceneObject& scene = Place(parent.AddChild("Character"));
    Icon& character = AddIcon(scene, "cook", Size);
    Place(character).On(Spot::Middle, {-130, 0});
    SceneObject& object = Place(scene.AddChild("Object")).Size(Size).On(Spot::Middle, {130, 0});
    Icon& chest = AddIcon(object, "box", Size * 0.6f);
    CanvasGroup& lower = AddHalf(object, Size, false);
    CanvasGroup& upper = AddHalf(object, Size, true);
    return scene.Add<MissionCharacterAnimation>(
        MissionCharacterAnimation::Pieces{character, object, upper, lower, chest});
}

}  // namespace Features::Missions
