// The whole reward track: how far the player is, the time left, and what each step pays. Closes when the
// track changes.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Engine {
class ScrollView;
}
namespace Infrastructure {
class Bar;
class ConfigProvider;
class Counter;
class Icon;
class TooltipService;
class Tray;
}  // namespace Infrastructure
namespace Features::Economy {
class PurchaseRewardItemView;
class RewardVisualDataService;
}  // namespace Features::Economy

namespace Features::RewardTrack {

class RewardTrackStateController;

class RewardTrackStatePopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Infrastructure::Counter> timeLeft;
        Engine::Ref<Infrastructure::Icon> targetIcon;
        Engine::Ref<Infrastructure::Bar> progressBar;
        Engine::Ref<Economy::PurchaseRewardItemView> rewardItemView;
        Engine::Ref<Engine::ScrollView> steps;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit RewardTrackStatePopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(RewardTrackStateController& track, const Economy::RewardVisualDataService& rewardVisuals,
                   const Infrastructure::ConfigProvider& configProvider,
                   Infrastructure::TooltipService& tooltipService);

    bool IsDisposeOnClosed() const override { return true; }
    void Update() override;

private:
    void OnInitialize() override;
    void OnDeinitialize() override { subscriptions_.Clear(); }
    void OnBeginOpen() override;
    void ListSteps(const std::string& targetIcon, int currentIdx);
    void ShowTooltip(const Engine::RectTransform& target, std::string_view key) const;

    Pieces pieces_;
    RewardTrackStateController* track_ = nullptr;
    const Economy::RewardVisualDataService* rewardVisuals_ = nullptr;
    const Infrastructure::ConfigProvider* configProvider_ = nullptr;
    Infrastructure::TooltipService* tooltipService_ = nullptr;
    float untilNextSecond_ = 0;
    Engine::Subscriptions subscriptions_;
};

RewardTrackStatePopup& BuildRewardTrackStatePopup(Engine::SceneObject& popup);

}  // namespace Features::RewardTrack
