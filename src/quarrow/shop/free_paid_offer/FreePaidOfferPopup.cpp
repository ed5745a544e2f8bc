#include "quarrow/shop/free_paid_offer/FreePaidOfferPopup.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferLook.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferService.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferSlot.h"
#include "quarrow/shop/free_paid_offer/TextKeys.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::FreePaidOffer {

using namespace Engine;
using namespace Infrastructure;
using State = FreePaidOfferSlot::State;

namespace {

constexpr float SlotGap = 22;

// Of the place counted from the top.
Vec2 PlaceAt(int place) {
    return {0, -static_cast<float>(place) * (FreePaidOfferSlot::Size.y + SlotGap)};
}

}  // namespace

void FreePaidOfferPopup::Construct(const ConfigProvider& configProvider,
                                   const FreePaidOfferService& freePaidOfferService,
                                   PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
                                   Economy::RewardVisualDataService& rewardVisuals,
                                   const Pool::PoolService& poolService) {
    skins_ = &configProvider.Get<FreePaidOfferSkinConfiguration>();
    animations_ = &configProvider.Get<FreePaidOfferAnimationConfig>().Animations();
    freePaidOfferService_ = &freePaidOfferService;
    purchaseOfferContainer_ = &purchaseOfferContainer;
    rewardVisuals_ = &rewardVisuals;
    poolService_ = &poolService;
}

int FreePaidOfferPopup::GetFirstDisplayedIdx(int currentIdx, int slotCount) {
    return std::max(std::min(currentIdx, slotCount - DisplayedSlotsAmount), 0);
}

void FreePaidOfferPopup::OnInitialize() {
    const auto skin = skins_->GetFreePaidOfferSkin(freePaidOfferService_->CurrentSkin());
    pieces_.tray.Title().SetText(TextOf(skin.popupHeaderLocKey));
    pieces_.tray.SetTone(skin.tone);
    for (const FreePaidOfferRewardData& step : freePaidOfferService_->Steps()) {
        const auto reward = Economy::RewardUtils::ConvertFromJson(step.rewardJson);
        FreePaidOfferSlot& slot = AddFreePaidOfferSlot(
            pieces_.slotParent, rewardVisuals_->GetOfferItems(reward.value_or(Economy::ComplexReward())),
            step.IsFree());
        const int idx = static_cast<int>(slots_.size());
        slot.Button().Object().SetName(fmt::format("Step {}", idx + 1));
        subscriptions_ += slot.Button().OnClick.Subscribe([this, idx] { HandleTap(idx); });
        slots_.push_back(&slot);
    }
    ShowPrices();
    subscriptions_ += purchaseOfferContainer_->OnPricesChanged.Subscribe([this] { ShowPrices(); });
}

void FreePaidOfferPopup::ShowPrices() {
    for (size_t i = 0; i < slots_.size(); ++i) {
        if (auto offer =
                purchaseOfferContainer_->GetOfferUiDatasource(freePaidOfferService_->Steps()[i].InAppOfferId))
            slots_[i]->Button().SetText(offer->priceString);
    }
}

void FreePaidOfferPopup::Refresh() {
    const int count = static_cast<int>(slots_.size());
    shownIdx_ = freePaidOfferService_->CurrentOfferIdx();
    const int first = GetFirstDisplayedIdx(shownIdx_, count);
    for (int i = 0; i < count; ++i) {
        FreePaidOfferSlot& slot = *slots_[static_cast<size_t>(i)];
        const bool isDisplayed = i >= first && i < first + DisplayedSlotsAmount;
        slot.Object().SetActive(isDisplayed);
        if (!isDisplayed) continue;
        slot.GetTransform().SetLocalScale(1);
        Place(slot).In(Spot::Top, PlaceAt(i - first));
        slot.SetState(i < shownIdx_ ? State::Claimed : i == shownIdx_ ? State::Current : State::Locked);
        const auto id = freePaidOfferService_->Steps()[static_cast<size_t>(i)].InAppOfferId;
        if (id != PurchaseSystem::OfferId::none && trackedOffers_.insert(id).second)
            OnOfferShow.Raise(PurchaseSystem::OfferId(id));
    }
}

void FreePaidOfferPopup::Update() {
    untilNextSecond_ -= GetWorld().Clock().UnscaledDelta();
    if (untilNextSecond_ > 0) return;
    untilNextSecond_ = 1;
    pieces_.timer.SetText(
        TimeUtils::GetTimeStringForWidget(std::max(freePaidOfferService_->TimeRest(), 0.0)));
}

void FreePaidOfferPopup::HandleTap(int idx) {
    if (isMoving_) return;
    if (idx == shownIdx_) {
        OnTakeAttempt.Raise();
        return;
    }
    const FreePaidOfferSlot& slot = *slots_[static_cast<size_t>(idx)];
    slot.PlayLocked();
    auto* text =
        poolService_->Get<Pool::FloatingTextPool>().TryGetItem(Pool::FloatingTextType::FreePaidOfferSlot);
    if (text) text->Show(TextOf(LocKeys::FreePaidOffer::SlotLocked), Vec2(slot.GetTransform().Position()));
}

// ---- A step was taken

Task<> FreePaidOfferPopup::ShowTakenAsync() {
    if (isMoving_ || freePaidOfferService_->CurrentOfferIdx() == shownIdx_) co_return;
    isMoving_ = true;
    const FreePaidOfferSlot& taken = *slots_[static_cast<size_t>(shownIdx_)];
    const Vec3 place = taken.Button().GetTransform().Position();
    slots_[static_cast<size_t>(shownIdx_)]->SetState(State::Claimed);
    taken.PlayTick(animations_->tickScaleDuration, animations_->tickScaleCurve);
    if (auto* sparks = poolService_->Get<Pool::ParticlesPool>().TryGetItem(
            Pool::PoolableParticleType::FreePaidOfferSparks)) {
        sparks->SetParent(Object());  // and closes with it
        sparks->GetTransform().SetPosition(place);
    }
    Vibrate(animations_->rewardFloatHaptic);
    PlaySound(SfxType::MissionClaim);
    if (freePaidOfferService_->Steps()[static_cast<size_t>(shownIdx_)].IsFree())
        Run(rewardVisuals_->PlayFloatingIconsAsync({.rewards = taken.Rewards()},
                                                   Vec2(taken.GetTransform().Position()), {}));

    const int count = static_cast<int>(slots_.size());
    const int next = freePaidOfferService_->CurrentOfferIdx();
    if (GetFirstDisplayedIdx(next, count) > GetFirstDisplayedIdx(shownIdx_, count))
        co_await MoveUpAsync(GetFirstDisplayedIdx(next, count));
    else
        co_await UnscaledSeconds(animations_->currentSlotScaleDelayAfterAllRewards);
    if (next < count) PlayUnlock(*slots_[static_cast<size_t>(next)]);
    Refresh();
    HoldTaps();  // the next step may have come to where the last one was, and cost money
    isMoving_ = false;
}

// Until `first` is the topmost; one more comes in at the foot.
Task<> FreePaidOfferPopup::MoveUpAsync(int first) {
    const float time = animations_->otherSlotsMovementDuration;
    BroSequence& moves = BroTween::Sequence();
    moves.Insert(animations_->currentSlotScaleDelayAfterAllRewards,
                 BroTween::Scale(slots_[static_cast<size_t>(first - 1)]->GetTransform(), Vec3(0),
                                 animations_->currentSlotScaleDuration)
                     .SetEase(Ease::InQuad));
    for (int place = 0; place < DisplayedSlotsAmount; ++place) {
        FreePaidOfferSlot& slot = *slots_[static_cast<size_t>(first + place)];
        const float start = animations_->MovementDelay(static_cast<size_t>(place));
        if (place == DisplayedSlotsAmount - 1) {
            Place(slot).In(Spot::Top, PlaceAt(place));
            slot.SetState(State::Locked);
            slot.GetTransform().SetLocalScale(0);
            slot.Object().SetActive(true);
            moves.Insert(start,
                         BroTween::Scale(slot.GetTransform(), Vec3(0), Vec3(1), time).SetEase(Ease::OutBack));
        } else {
            moves.Insert(start, BroTween::AnchoredPosition(slot.GetRectTransform(), PlaceAt(place + 1),
                                                           PlaceAt(place), time)
                                    .SetEase(Ease::OutQuad));
        }
    }
    co_await moves.SetUpdate(true).Play().ToAwaitable(BroTweenCancelBehaviour::Kill, {});
}

void FreePaidOfferPopup::PlayUnlock(const FreePaidOfferSlot& slot) const {
    if (auto* lock = poolService_->Get<Pool::FloatingIconPool>().TryGetItem(
            Pool::FloatingIconType::FreePaidOfferSlotLock)) {
        lock->SetParent(Object());
        lock->ShowAndFly({}, slot.Lock().GetTransform(), animations_->lockFinishPosShiftedFromStart);
    }
    Vibrate(HapticType::CExtraLight);
    PlaySound(SfxType::LockerOpen);
}

FreePaidOfferPopup& BuildFreePaidOfferPopup(SceneObject& popup) {
    constexpr float Head = 236;
    constexpr int Count = FreePaidOfferPopup::DisplayedSlotsAmount;
    const float height = FreePaidOfferSlot::Size.y * Count + SlotGap * (Count - 1);
    Tray& tray = AddTray(AddPopupContent(popup), {.size = {980, Head + height + 70}, .tone = Tone::Orange});
    Counter& timer = AddCounter(tray.Object(), {.picture = "time-up", .width = 290, .height = 64});
    Place(timer).On(Spot::Top, {20, -150});
    SceneObject& slots = Place(tray.Object().AddChild("Slots"))
                             .Size(FreePaidOfferSlot::Size.x, height)
                             .In(Spot::Top, {0, -Head});
    return popup.Add<FreePaidOfferPopup>(FreePaidOfferPopup::Pieces{tray, timer, slots});
}

}  // namespace Features::FreePaidOffer
