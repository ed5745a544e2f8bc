// Thanks for the premium pass, before its rewards are shown.
#pragma once

#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
}

namespace Features::SeasonPass {

class SeasonPassOfferRewardPopup final : public Infrastructure::PopupBase, public Economy::IRewardPopup {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt;
        Engine::Ref<Infrastructure::GameButton> continueBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit SeasonPassOfferRewardPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void SetReward(const Economy::UnseenReward&) override {}

    bool IsDisposeOnClosed() const override { return true; }

private:
    void OnInitialize() override;

    Pieces pieces_;
};

SeasonPassOfferRewardPopup& BuildSeasonPassOfferRewardPopup(Engine::SceneObject& popup);

}  // namespace Features::SeasonPass
