// What stands on the missions' board: the missions of a stage, the chests, and the cook who works on a cake
// while points come in. They only show; the MissionStatePopup tells them what.
#pragma once

#include "quarrow/live_events/missions/MissionStages.h"
#include "quarrow/toolkit/ui/Panels.h"

namespace Engine {
class CanvasGroup;
}
namespace Infrastructure {
class Bar;
}

namespace Features::Missions {

struct MissionStatePopupAnimParams;

class MissionStatePopupSlotView final : public Engine::Component {
public:
    enum class State : uint8_t { Progress, Completed, RewardClaimed, Locked };
    struct Pieces {
        Infrastructure::Card& card;
        Engine::CanvasGroup& group;
        Infrastructure::CustomButton& button;
        Infrastructure::Icon& missionIcon;
        Engine::Text& title;
        Infrastructure::Bar& progressSlider;
        Engine::Text& rewardText;
        Infrastructure::GameButton& claimButton;
        Infrastructure::Sign& claimReward;
        Infrastructure::Sign& completeTick;
        Infrastructure::Icon& lock;
    };
    explicit MissionStatePopupSlotView(const Pieces& pieces) : pieces_(pieces) {}

    struct Content {
        const Mission& mission;
        State state;
        std::string icon;
        std::string pointIcon;
    };
    void Refresh(const Content& content);
    State GetState() const { return state_; }
    int StageNumber() const { return stageNumber_; }
    int MissionIndex() const { return missionIndex_; }
    const std::string& DescriptionTooltipText() const { return tooltipText_; }

    Infrastructure::CustomButton& Button() const { return pieces_.button; }
    Infrastructure::GameButton& ClaimButton() const { return pieces_.claimButton; }
    const Engine::RectTransform& IconRect() const;
    const Engine::RectTransform& LockRect() const;

    // One after another.
    void PlayOpen(int place, const MissionStatePopupAnimParams& times);
    void PlayBounce(const MissionStatePopupAnimParams& times);
    // The padlock shakes.
    void PlayLocked() const;

private:
    Pieces pieces_;
    State state_{};
    int stageNumber_ = 0;
    int missionIndex_ = 0;
    std::string tooltipText_;
    Infrastructure::BroTweenSafe play_;
};
MissionStatePopupSlotView& AddMissionSlot(Engine::SceneObject& parent);

class MissionRewardChestView final : public Engine::Component {
public:
    enum class State : uint8_t { Progress, Unclaimed, Claimed };
    struct Pieces {
        Infrastructure::Icon& icon;
        Infrastructure::Sign& amount;
        Infrastructure::GameButton& openButton;
        Infrastructure::Sign& completedTick;
        Infrastructure::CustomButton& button;
    };
    explicit MissionRewardChestView(const Pieces& pieces) : pieces_(pieces) {}

    void UpdateState(State state);
    State GetState() const { return state_; }
    void PlayTransition(const MissionStatePopupAnimParams& times) const;
    const Engine::RectTransform& TooltipRect() const;
    Infrastructure::CustomButton& Button() const { return pieces_.button; }
    Infrastructure::GameButton& OpenButton() const { return pieces_.openButton; }

private:
    Pieces pieces_;
    State state_{};
};
MissionRewardChestView& AddMissionChest(Engine::SceneObject& parent, int targetCount);

// The cake hides a gift. With the first points for a chest its upper half goes, with the last ones the rest.
class MissionCharacterAnimation final : public Engine::Component {
public:
    enum class ObjectState : uint8_t { Destroyed, LowerHalf, Whole };
    struct Pieces {
        Infrastructure::Icon& character;
        Engine::SceneObject& object;
        Engine::CanvasGroup &upper, &lower;
        Infrastructure::Icon& chest;
    };
    explicit MissionCharacterAnimation(const Pieces& pieces) : pieces_(pieces) {}

    void UpdateCharacterObject(ObjectState state);
    void PlayCharacterWorkAnimation(const MissionStatePopupAnimParams& times);
    // With `objectReappear` there is another cake afterwards.
    void PlayCharacterObjectDestroyAnimation(bool objectReappear, const MissionStatePopupAnimParams& times);

    void OnDestroyed() override { play_.Kill(); }

private:
    void Work() const;

    Pieces pieces_;
    ObjectState state_{};
    Infrastructure::BroTweenSafe play_;
};
MissionCharacterAnimation& AddMissionCharacter(Engine::SceneObject& parent);

}  // namespace Features::Missions
