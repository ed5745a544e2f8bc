// The missions' board: a tab for each stage with its missions, and the chests that their points open. The
// player ticks off what is done; its points fly into the bar.
#pragma once

#include <deque>

#include "quarrow/live_events/missions/MissionBoardViews.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class ConfigProvider;
class Counter;
class PopupService;
class Tabs;
class TooltipService;
namespace Pool {
class PoolService;
}
}  // namespace Infrastructure
namespace Features::Economy {
class RewardVisualDataService;
}
namespace Features::Level {
class WarningService;
}

namespace Features::Missions {

class MissionManager;

class MissionStatePopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Infrastructure::Counter> timerText;
        Engine::Ref<MissionCharacterAnimation> character;
        Engine::Ref<Infrastructure::Bar> progressSlider;
        Engine::Ref<Infrastructure::Icon> currencyIcon;
        Engine::Ref<Engine::SceneObject> chests;
        Engine::Ref<Infrastructure::Tabs> tabs;
        std::vector<Engine::Ref<MissionStatePopupSlotView>> slots;
    };
    // What it looks like: MissionStatePopupLayout.cpp.
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit MissionStatePopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    const Pieces& GetPieces() const { return pieces_; }
    void Construct(MissionManager& manager, Infrastructure::PopupService& popupService,
                   Economy::RewardVisualDataService& rewardVisuals,
                   Infrastructure::TooltipService& tooltipService,
                   const Infrastructure::Pool::PoolService& poolService,
                   const Level::WarningService& warningService,
                   const Infrastructure::ConfigProvider& configProvider);

    bool IsDisposeOnClosed() const override { return true; }

private:
    using SlotView = MissionStatePopupSlotView;
    enum class CharacterAction : uint8_t { None, Work, DestroyObjectReappear, DestroyObjectComplete };
    // A way that the bar has still to go.
    struct ProgressStep {
        int from, to, max;
        CharacterAction action;
    };

    void OnInitialize() override;
    void OnDeinitialize() override { subscriptions_.Clear(); }
    void OnBeginOpen() override;
    void AddChests();

    void ShowStage(bool isAnimated);
    void RefreshProgress(int current, int max);
    void RefreshChests(bool isAnimated);

    void HandleSlotTap(SlotView& slot);
    void Claim(SlotView& slot);
    Engine::Task<> FlyPointsAsync(Engine::Vec2 start, bool opensStage);
    void ShowOpenedStage();
    Engine::Task<> PlayProgressAsync();
    void PlayCharacter(CharacterAction action);
    void OpenChest(int idx);
    void ShowTooltip(std::string text, const Engine::RectTransform& target) const;
    Engine::Task<> OpenInfoPopupAsync();

    Pieces pieces_;
    MissionManager* manager_ = nullptr;
    Infrastructure::PopupService* popupService_ = nullptr;
    Economy::RewardVisualDataService* rewardVisuals_ = nullptr;
    Infrastructure::TooltipService* tooltipService_ = nullptr;
    const Infrastructure::Pool::PoolService* poolService_ = nullptr;
    const Level::WarningService* warningService_ = nullptr;
    const MissionStatePopupAnimParams* times_ = nullptr;

    std::vector<MissionRewardChestView*> chests_;
    std::deque<ProgressStep> progressQueue_;
    int shownPoints_ = 0;  // the bar has come so far
    bool isFilling_ = false;
    Engine::Subscriptions subscriptions_;
};

MissionStatePopup& BuildMissionStatePopup(Engine::SceneObject& popup);

}  // namespace Features::Missions
