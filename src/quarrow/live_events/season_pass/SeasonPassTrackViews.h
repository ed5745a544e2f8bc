// What stands in the pass's list: a row for each step with its two rewards, the border between the steps that
// are reached and the others, and the bonus bank at the end. They only show; the SeasonPassStatePopup tells
// them what.
#pragma once

#include <array>

#include "quarrow/live_events/season_pass/SeasonPassRewardController.h"
#include "quarrow/toolkit/lists/ScrollElement.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Economy {
class PurchaseRewardItemView;
struct RewardContainerVisualData;
}  // namespace Features::Economy

namespace Features::SeasonPass {

struct SeasonPassStateAnimParams;

class SeasonPassSlotView final : public Engine::Component {
public:
    struct Pieces {
        Engine::Shape& plate;
        Economy::PurchaseRewardItemView& rewardItemView;
        Engine::CanvasGroup& rewardGroup;
        Infrastructure::Icon& lockObject;
        Infrastructure::Sign& tick;
        Infrastructure::GameButton& claimBtn;
        Infrastructure::CustomButton& slotBtn;
    };
    SeasonPassSlotView(SlotViewType viewType, const Pieces& pieces);

    Engine::Event<> OnClicked;

    SlotViewType ViewType() const { return viewType_; }
    SlotViewState StateType() const { return stateType_; }
    Economy::PurchaseRewardItemView& RewardItemView() const { return pieces_.rewardItemView; }
    void SetClaimText(std::string text) { pieces_.claimBtn.SetText(std::move(text)); }
    void SetSlotState(SlotViewState state);
    void ShakeLock(const SeasonPassStateAnimParams& times) const;
    // What can be taken now jumps into sight.
    void PlayReady(const SeasonPassStateAnimParams& times) const;

private:
    SlotViewType viewType_;
    Pieces pieces_;
    SlotViewState stateType_{};
    Engine::Subscriptions clicks_;
};

class SeasonPassSlotContainer final : public Infrastructure::ScrollElement<int> {
public:
    SeasonPassSlotContainer(int stepIdx, Engine::Shape& line, std::array<SeasonPassSlotView*, 2> slotViews)
        : ScrollElement(stepIdx), line_(line), slotViews_(slotViews) {}

    SeasonPassSlotView& SlotView(SlotViewType slot) const { return *slotViews_[static_cast<size_t>(slot)]; }
    void SetReached(bool isReached);

private:
    Engine::Shape& line_;
    std::array<SeasonPassSlotView*, 2> slotViews_;
};
// A step without a number is a gift to begin with.
SeasonPassSlotContainer& AddSlotContainer(Engine::SceneObject& list, int stepIdx, const std::string& number);

// The border belongs to no step.
class SeasonPassBorder final : public Infrastructure::ScrollElement<int> {
public:
    explicit SeasonPassBorder(Infrastructure::Icon& lockObject)
        : ScrollElement(-1), lockObject_(lockObject) {}
    Infrastructure::Icon& LockObject() const { return lockObject_; }

private:
    Infrastructure::Icon& lockObject_;
};
SeasonPassBorder& AddBorder(Engine::SceneObject& list);

class SeasonPassBonusBankView final : public Infrastructure::ScrollElement<int> {
public:
    struct Pieces {
        Engine::Text &headerTxt, &bodyTxt;
        Infrastructure::Icon &rewardIcon, &lockObject;
        Infrastructure::Bar& progress;
        Infrastructure::CustomButton& btn;
    };
    explicit SeasonPassBonusBankView(const Pieces& pieces) : ScrollElement(-1), pieces_(pieces) {}

    Infrastructure::CustomButton& Button() const { return pieces_.btn; }
    void SetTexts(std::string header, std::string body);
    void SetRewardView(std::string icon) { pieces_.rewardIcon.SetPicture(std::move(icon)); }
    // A padlock stands where its sum would be.
    void SetUnlocked(bool isUnlocked);
    void RefreshProgress(int current, int max);

private:
    Pieces pieces_;
};
SeasonPassBonusBankView& AddBonusBankView(Engine::SceneObject& list);

// Behind the list and its head: the free half and the premium half.
void PaintColumns(Engine::Painter& paint, const Engine::Rect& rect);
constexpr float ColumnHeadHeight = 80;

}  // namespace Features::SeasonPass
