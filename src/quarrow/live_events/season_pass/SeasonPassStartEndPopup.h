// Tells that a season has begun, what there is to win in it and how long it lasts, or that it is over.
#pragma once

#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class Counter;
class GameButton;
class Icon;
}  // namespace Infrastructure
namespace Features::ShopUi {
class PurchaseRewardGridView;
}

namespace Features::SeasonPass {

class SeasonPassStartEndPopup final : public Infrastructure::PopupBase, public Economy::IRewardPopup {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerText, bodyText;
        Engine::Ref<Infrastructure::Icon> image;
        Engine::Ref<ShopUi::PurchaseRewardGridView> prizes;
        Engine::Ref<Infrastructure::Counter> timerText;
        Engine::Ref<Infrastructure::GameButton> button;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit SeasonPassStartEndPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    // Before it opens: a season that begins, its best prizes, and how long it lasts.
    void SetStart(std::vector<Economy::RewardItemVisualData> prizes, double timeLeft);
    // Without it, a season has ended and its rewards follow.
    void SetReward(const Economy::UnseenReward&) override {}

    bool IsDisposeOnClosed() const override { return true; }

private:
    void OnInitialize() override;

    Pieces pieces_;
    bool isStartState_ = false;
    std::vector<Economy::RewardItemVisualData> prizes_;
    double timeLeft_ = 0;
};

SeasonPassStartEndPopup& BuildSeasonPassStartEndPopup(Engine::SceneObject& popup);

}  // namespace Features::SeasonPass
