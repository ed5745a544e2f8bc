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
class PopupService;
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
        Engine::Ref<Infrastructure::Icon> themeImage, targetIcon;
        std::vector<Engine::Ref<Infrastructure::Icon>> treats;  // around the theme
        Engine::Ref<Infrastructure::Bar> progressBar;
        Engine::Ref<Economy::PurchaseRewardItemView> rewardItemView;
        Engine::Ref<Engine::ScrollView> steps;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit RewardTrackStatePopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(RewardTrackStateController& track, const Economy::RewardVisualDataService& rewardVisuals,
                   const Infrastructure::ConfigProvider& configProvider,
                   Infrastructure::TooltipService& tooltipService,
                   Infrastructure::PopupService& popupService);

    bool IsDisposeOnClosed() const override { return true; }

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
    Infrastructure::PopupService* popupService_ = nullptr;
    Engine::Subscriptions subscriptions_;
};

RewardTrackStatePopup& BuildRewardTrackStatePopup(Engine::SceneObject& popup);

}  // namespace Features::RewardTrack
