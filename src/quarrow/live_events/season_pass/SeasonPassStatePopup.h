// The season pass: how far the player is, the time left, and the list of all steps with their rewards, to be
// taken here. Points won since the last visit come in before the player's eyes, and the border moves down to
// where they lead.
#pragma once

#include "quarrow/live_events/season_pass/SeasonPassRewardController.h"
#include "quarrow/live_events/season_pass/SeasonPassTrackViews.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class ConfigProvider;
class PopupService;
class RewardedAds;
class TooltipService;
class Tray;
}  // namespace Infrastructure
namespace Features::Economy {
class RewardVisualDataService;
}

namespace Features::SeasonPass {

class SeasonPassManager;
class SeasonPassOfferController;
class SeasonPassTrackList;

class SeasonPassStatePopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Infrastructure::Counter> timeTxt;
        Engine::Ref<Engine::SceneObject> rewardTrackProgress;
        Engine::Ref<Infrastructure::Bar> progressBar;
        Engine::Ref<Infrastructure::Hole> stageIcon;
        Engine::Ref<Engine::Text> stageTxt, freeText, premiumText;
        Engine::Ref<Infrastructure::GameButton> premiumRequestBtn;
        Engine::Ref<Infrastructure::Sign> premiumActivated;
        Engine::Ref<SeasonPassTrackList> track;
    };
    // What it looks like: SeasonPassStatePopupLayout.cpp.
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit SeasonPassStatePopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(SeasonPassManager& manager, SeasonPassOfferController* offerController,
                   Infrastructure::PopupService& popupService,
                   Economy::RewardVisualDataService& rewardVisuals,
                   Infrastructure::TooltipService& tooltipService, Infrastructure::RewardedAds& rewardedAds,
                   const Infrastructure::ConfigProvider& configProvider);

    bool IsDisposeOnClosed() const override { return true; }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { subscriptions_.Clear(); }
    void OnBeginOpen() override;
    void OnFinishOpen() override { Run(PlayProgressAsync()); }

    void RefreshPopupState();
    void RefreshProgress();
    void RefreshBonusBankView();

    Engine::Task<> OpenInfoPopupAsync();
    void HandleSlotTap(int stepIdx, SeasonPassSlotView& slot);
    void Claim(int stepIdx, SeasonPassSlotView& slot);
    Engine::Task<> ClaimForAdAsync(int stepIdx, SeasonPassSlotView& slot);
    void ShowTooltip(const SeasonPassSlotView& slot) const;

    Engine::Task<> PlayProgressAsync();
    // From `bankBegin` on they are the bonus bank's.
    Engine::Task<> FillBarAsync(std::vector<RewardTrackStepData> steps, size_t bankBegin);
    void CelebrateStep();

    SeasonPassRewardController& Track() const;

    Pieces pieces_;
    SeasonPassManager* manager_ = nullptr;
    SeasonPassOfferController* offerController_ = nullptr;
    Infrastructure::PopupService* popupService_ = nullptr;
    Economy::RewardVisualDataService* rewardVisuals_ = nullptr;
    Infrastructure::TooltipService* tooltipService_ = nullptr;
    Infrastructure::RewardedAds* rewardedAds_ = nullptr;
    const SeasonPassStateAnimParams* times_ = nullptr;

    Infrastructure::BroTweenSafe pulse_;
    Engine::Subscriptions subscriptions_;
};

SeasonPassStatePopup& BuildSeasonPassStatePopup(Engine::SceneObject& popup);

}  // namespace Features::SeasonPass
