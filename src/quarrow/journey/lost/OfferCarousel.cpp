#include "quarrow/journey/lost/OfferCarousel.h"

#include "engine/base/FrameClock.h"
#include "engine/scene/World.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollView.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;
using ShopUi::ShopOfferScrollElement;
using ShopUi::SmallOfferSize;

namespace {

constexpr float PageWidth = 1080, DotsHeight = 50, FlagHeight = 40;
constexpr float ShowTime = 5, TurnTime = 0.35f;
constexpr float FlickSpeed = 400;  // a quick finger turns to the next offer, however short its way

}  // namespace

OfferCarousel::OfferCarousel(ScrollView& view) : view_(view) {
    SetRaycastTarget(false);
}

void OfferCarousel::UpdateOfferList(const std::vector<Offer>& offers,
                                    const std::function<std::string(const Offer&)>& noteOf) {
    auto looksLike = [](const Ref<ShopOfferScrollElement>& card, const Offer& offer) {
        return card->ElementDatasource().LooksLike(offer);
    };
    if (!std::ranges::equal(cards_, offers, looksLike)) {
        for (const Ref<ShopOfferScrollElement>& card : cards_) card->Object().Destroy();
        cards_.clear();
        clicks_.Clear();
        RectTransform& content = view_->Content();
        content.SetSize(
            {PageWidth * static_cast<float>(std::max<size_t>(offers.size(), 1)), content.Size().y});
        for (const Offer& offer : offers) {
            auto items = rewardVisuals_->GetOfferItems(offer.complexReward);
            ShopOfferScrollElement& card = ShopUi::AddSmallShopOffer(content.Object(), offer, items);
            Place(card).Stand(Spot::Left, Spot::Middle,
                              {PageWidth * (static_cast<float>(Count()) + 0.5f), 0});
            card.ShowPlayer(*player_);
            if (std::string note = noteOf(offer); !note.empty())
                Place(AddFlag(card.Object(), std::move(note), Tone::Green)).On(Spot::Top, {0, 4});
            if (GameButton* button = card.BuyButton())
                clicks_ += button->OnClick.Subscribe(
                    [this, id = offer.id] { OnOfferBuyAttempt.Raise(OfferId(id)); });
            cards_.emplace_back(card);
        }
        Begin();
    }
    for (size_t i = 0; i < offers.size(); ++i) cards_[i]->SetTimeRest(offers[i].timeRest);
}

void OfferCarousel::Begin() {
    turning_.Kill();
    view_->Content().SetAnchoredPosition({PositionOf(0), DotsHeight});
    page_ = -1;
    direction_ = 1;
    untilNext_ = ShowTime;
    Repaint();
}

float OfferCarousel::PositionOf(int page) const {
    return -PageWidth * static_cast<float>(page);
}

void OfferCarousel::TurnTo(int page) {
    untilNext_ = ShowTime;
    turning_.Kill();
    turning_ = BroTween::AnchoredPosition(view_->Content(), Vec2(PositionOf(page), DotsHeight), TurnTime)
                   .SetEase(Ease::OutCubic)
                   .SetUpdate(true)
                   .Play();
}

void OfferCarousel::Show(int page) {
    page_ = page;
    if (page == 0) direction_ = 1;
    if (page == Count() - 1) direction_ = -1;
    Repaint();
    const ShopOfferScrollElement& card = *cards_[static_cast<size_t>(page)];
    CostlyButton::HoldAll(card.Object());
    OnOfferShow.Raise(OfferId(card.ElementDatasource().id));
}

void OfferCarousel::Update() {
    if (cards_.empty()) return;
    const float turned = -view_->Content().AnchoredPosition().x / PageWidth;
    const int page = std::clamp(static_cast<int>(std::lround(turned)), 0, Count() - 1);
    if (page != page_) Show(page);
    if (Count() == 1) return;
    if (view_->IsDragged()) {
        turning_.Kill();
        isDragged_ = true;
        return;
    }
    if (std::exchange(isDragged_, false)) {
        const float speed = view_->Velocity().x;
        const int wanted = std::abs(speed) < FlickSpeed ? page
                           : speed < 0                  ? static_cast<int>(std::ceil(turned))
                                                        : static_cast<int>(std::floor(turned));
        view_->StopMovement();
        TurnTo(std::clamp(wanted, 0, Count() - 1));
        return;
    }
    if (isResting_) return;
    untilNext_ -= GetWorld().Clock().UnscaledDelta();
    if (untilNext_ <= 0) TurnTo(page_ + direction_);
}

void OfferCarousel::Paint(Painter& painter, const Rect& rect) const {
    if (Count() < 2) return;
    constexpr float Radius = 9, Step = 36;
    Vec2 center(rect.Center().x - Step * static_cast<float>(Count() - 1) / 2, rect.Max().y - DotsHeight / 2);
    for (int i = 0; i < Count(); ++i, center.x += Step)
        painter.Circle(center, Radius, {.fill = Style::White.WithAlpha(i == page_ ? 1 : 0.5f)});
}

OfferCarousel& AddOfferCarousel(SceneObject& parent) {
    SceneObject& object = Place(parent.AddChild("Offers"))
                              .Size(PageWidth, FlagHeight + SmallOfferSize.y + DotsHeight)
                              .Stand(Spot::Bottom, Spot::Top);
    object.Add<LayoutElement>().SetIgnoresLayout(true);
    SceneObject& window = Place(object.AddChild("Window")).Fill();
    window.Add<RectMask>();
    SceneObject& content = Place(window.AddChild("Content"))
                               .Size(PageWidth, SmallOfferSize.y)
                               .In(Spot::BottomLeft, {0, DotsHeight});
    auto& view = window.Add<ScrollView>(content.Rectangle(), true, false);
    return object.Add<OfferCarousel>(view);
}

}  // namespace Features::Level
