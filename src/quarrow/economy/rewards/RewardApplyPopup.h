// Presents what the player has received: a title that writes itself, the rewards popping up one after
// another, and "Tap to collect". It only shows: the rewards were applied before. UnseenRewards opens it.
#pragma once

#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class ScrollView;
class TypewriterText;
}  // namespace Engine
namespace Infrastructure {
class CustomButton;
class ManualGridLayout;
}  // namespace Infrastructure

namespace Features::Economy {

class RewardApplyPopup final : public Infrastructure::PopupBase, public IRewardPopup {
public:
    struct Pieces {
        Engine::Ref<Engine::TypewriterText> header;
        Engine::Ref<Engine::Text> bodyText, tapToContinueText;
        Engine::Ref<Infrastructure::CustomButton> collectRewardButton;
        Engine::Ref<Engine::ScrollView> scrollRect;
        Engine::Ref<Infrastructure::ManualGridLayout> contentRoot;
    };
    // What it looks like: RewardApplyPopupLayout.cpp.
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit RewardApplyPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const RewardVisualDataService& rewardVisuals) { rewardVisuals_ = &rewardVisuals; }

    // Ends when everything is there and the popup can be tapped, or when it is closed before. A cancellation
    // ends the wait alone.
    Engine::Task<> ShowAsync(std::vector<RewardItemVisualData> items, std::string headerText,
                             std::string bodyText, std::function<void()> onTapCallBack,
                             Engine::CancellationToken token);

    void SetReward(const UnseenReward& reward) override;

    bool IsDisposeOnClosed() const override { return true; }
    void OnDestroyed() override { cells_.Kill(); }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { subscriptions_.Clear(); }
    void OnBeginOpen() override;
    void OnFinishOpen() override;
    void OnBeginClose() override { cells_.Kill(); }
    void SetContent(const std::vector<RewardItemVisualData>& items, std::string headerText,
                    std::string bodyText, std::function<void()> onTapCallBack);
    void Prepare(const std::vector<RewardItemVisualData>& items);
    void SetCollectable(bool isCollectable);

    Pieces pieces_;
    const RewardVisualDataService* rewardVisuals_ = nullptr;
    std::function<void()> onCollectRewardCallback_;
    Infrastructure::BroTweenSafe cells_;  // pop up once the title is written
    Engine::Subscriptions subscriptions_;
};

RewardApplyPopup& BuildRewardApplyPopup(Engine::SceneObject& popup);

}  // namespace Features::Economy
