#include "quarrow/shop/free_paid_offer/FreePaidOfferSlot.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/shop/free_paid_offer/TextKeys.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/CostlyButton.h"

namespace Features::FreePaidOffer {

using namespace Engine;
using namespace Infrastructure;

void FreePaidOfferSlot::SetState(State state) {
    constexpr Style::CardKind Kinds[] = {Style::CardKind::Done, Style::CardKind::Ready,
                                         Style::CardKind::Plain};
    pieces_.card.SetKind(Kinds[static_cast<size_t>(state)]);
    pieces_.button.Object().SetActive(state != State::Claimed);
    const Tone open = pieces_.isFree ? Tone::Yellow : Tone::Green;
    pieces_.button.SetTone(state == State::Current ? open : Tone::Grey);
    pieces_.lock.Object().SetActive(state == State::Locked);
    pieces_.tick.Object().SetActive(state == State::Claimed);
    pieces_.notifier.Object().SetActive(state == State::Current && pieces_.isFree);
}

void FreePaidOfferSlot::PlayTick(float duration, const Curve& scale) const {
    BroTween::ScaleByCurve(pieces_.tick.GetTransform(), Vec3(1), duration, scale).SetUpdate(true).Play();
}

void FreePaidOfferSlot::PlayLocked() const {
    using namespace Style::Motion;
    BroTween::PunchRotation(pieces_.lock.GetTransform(),
                            {.direction = {0, 0, LockTurn}, .duration = LockTime, .around = Vec3(0)})
        .SetUpdate(true)
        .Play();
}

FreePaidOfferSlot& AddFreePaidOfferSlot(SceneObject& parent,
                                        std::vector<Economy::RewardItemVisualData> rewards, bool isFree) {
    constexpr float MaxCell = 184, Gap = 10, Left = 34, ButtonWidth = 290, Right = 30;
    constexpr float Room = FreePaidOfferSlot::Size.x - Left - ButtonWidth - Right;
    Card& card = AddCard(parent, FreePaidOfferSlot::Size);
    SceneObject& slot = card.Object();
    const float size =
        std::min(MaxCell, Room / static_cast<float>(std::max(rewards.size(), size_t{1})) - Gap);
    float left = Left;
    for (const Economy::RewardItemVisualData& item : rewards) {
        auto& cell = Economy::AddRewardItem(slot, size);
        Place(cell).In(Spot::Left, {left, 0});
        cell.Show(item);
        left += size + Gap;
    }
    // What costs money waits for its price, and has none where it isn't sold.
    GameButton& button = AddButton(slot, {.size = Style::M,
                                          .width = ButtonWidth,
                                          .text = isFree ? TextOf(LocKeys::FreePaidOffer::SlotBtn) : ""});
    Place(button).In(Spot::Right, {-Right, 0});
    if (!isFree) button.Object().Add<CostlyButton>();
    Icon& lock = AddIcon(button.Object(), "lock", 92);
    Place(lock).On(Spot::TopRight, {-18, -4});
    Sign& tick = AddBadge(slot, BadgeKind::Done);
    Place(tick).On(Spot::Right, {-Right - ButtonWidth / 2, 0});
    tick.GetTransform().SetLocalScale(1.8f);
    Sign& notifier = AddBadge(button.Object(), BadgeKind::News, "!");
    Place(notifier).On(Spot::TopRight, {-12, -8});
    return slot.Add<FreePaidOfferSlot>(FreePaidOfferSlot::Pieces{card, button, lock, tick, notifier, isFree},
                                       std::move(rewards));
}

}  // namespace Features::FreePaidOffer
