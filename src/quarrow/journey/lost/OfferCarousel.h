// Some of the shop's offers below a popup, one at a time. Every five seconds the next one comes, back and
// forth; the player may turn them as well.
#pragma once

#include "quarrow/shop/ShopOfferRows.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class ScrollView;
}
namespace Features::Economy {
class RewardVisualDataService;
}

namespace Features::Level {

class OfferCarousel final : public Engine::Graphic {
public:
    using OfferId = Infrastructure::PurchaseSystem::OfferId;
    using Offer = Infrastructure::PurchaseSystem::PurchaseOfferUiDatasource;

    explicit OfferCarousel(Engine::ScrollView& view);
    void Construct(const Economy::RewardVisualDataService& rewardVisuals,
                   const PlayerProfile::PlayerProfileController& player) {
        rewardVisuals_ = &rewardVisuals;
        player_ = &player;
    }

    Engine::Event<OfferId> OnOfferBuyAttempt;
    // It has come into sight.
    Engine::Event<OfferId> OnOfferShow;

    // May be called at any time: what looks the same stays as it is. `noteOf` gives the words on an offer's
    // upper edge.
    void UpdateOfferList(const std::vector<Offer>& offers,
                         const std::function<std::string(const Offer&)>& noteOf);
    int Count() const { return static_cast<int>(cards_.size()); }
    // The first one comes again, and is told anew.
    void Begin();
    // No other one comes by itself.
    void SetResting(bool isResting) { isResting_ = isResting; }

    void Update() override;
    void OnDisabled() override { turning_.Kill(); }
    // A dot for each offer.
    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override;

private:
    float PositionOf(int page) const;
    void TurnTo(int page);
    void Show(int page);

    Engine::Ref<Engine::ScrollView> view_;
    const Economy::RewardVisualDataService* rewardVisuals_ = nullptr;
    const PlayerProfile::PlayerProfileController* player_ = nullptr;
    std::vector<Engine::Ref<ShopUi::ShopOfferScrollElement>> cards_;
    int page_ = -1;  // none was shown yet
    int direction_ = 1;
    float untilNext_ = 0;
    bool isDragged_ = false;
    bool isResting_ = false;
    Infrastructure::BroTweenSafe turning_;
    Engine::Subscriptions clicks_;
};
// With its upper edge in the middle of the parent's lower one.
OfferCarousel& AddOfferCarousel(Engine::SceneObject& parent);

}  // namespace Features::Level
