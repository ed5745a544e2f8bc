// What the bonus bank pays at the end of a season: the bank flies in from the pass's widget, a tap opens it,
// the coins count up, and another tap closes it. The reward has been credited before.
#pragma once

#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Infrastructure {
class CustomButton;
class Icon;
}  // namespace Infrastructure

namespace Features::MainMenu {
class WidgetManager;
}

namespace Features::SeasonPass {

class SeasonPassBonusBankRewardPopup final : public Infrastructure::PopupBase, public Economy::IRewardPopup {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerText, tapToContinueText, currencyText;
        Engine::Ref<Infrastructure::CustomButton> collectRewardButton;
        Engine::Ref<Infrastructure::Icon> mainIcon, currencyIcon;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit SeasonPassBonusBankRewardPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void Construct(const Economy::RewardVisualDataService& rewardVisuals,
                   const MainMenu::WidgetManager& widgetManager) {
        rewardVisuals_ = &rewardVisuals;
        widgetManager_ = &widgetManager;
    }

    void SetReward(const Economy::UnseenReward& reward) override;

    bool IsDisposeOnClosed() const override { return true; }
    void OnDestroyed() override { seq_.Kill(); }

private:
    enum class Phase : uint8_t { WaitShow, WaitTapToOpen, WaitOpenAnimation, WaitTapToClaim };
    void OnInitialize() override;
    void OnDeinitialize() override { click_.Dispose(); }
    void OnBeginOpen() override;
    void OnBeginClose() override { seq_.Kill(); }
    void OnTapHandler();
    void PlayOpenPhase();
    void AskForTap(std::string text, Phase next);

    Pieces pieces_;
    const Economy::RewardVisualDataService* rewardVisuals_ = nullptr;
    const MainMenu::WidgetManager* widgetManager_ = nullptr;
    Phase currentPhase_{};
    int targetTextCount_ = 0;
    std::optional<Engine::Vec2> startPosition_;
    Infrastructure::BroTweenSafe seq_;
    Engine::Subscription click_;
};

SeasonPassBonusBankRewardPopup& BuildSeasonPassBonusBankRewardPopup(Engine::SceneObject& popup);

}  // namespace Features::SeasonPass
