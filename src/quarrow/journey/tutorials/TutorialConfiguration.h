// Which tutorials the game has, and where their bubbles and hands stand.
#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/toolkit/ui/UiOrientation.h"
#include "quarrow/words/BoosterType.h"

namespace Features::Tutorials {

ENGINE_ENUM(TutorialGroup, int32_t, Move = 0, Eat = 1, FinishLevel = 2, InGameBoosterUnlock = 3,
            InGameBoosterUse = 4, PreBooster = 5, Collectable = 6, WinStreakUnlock = 7, RewardTrackUnlock = 8,
            LavaQuest = 9, SuperSpeed = 10, PlayerProfile = 11, Missions = 12);

struct TutorialGroupData {
    TutorialGroup tutorialGroup{};
    bool enabled = false;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("tutorialGroup", &TutorialGroupData::tutorialGroup, Engine::AsName),
                                 Field("enabled", &TutorialGroupData::enabled));
    }
};

// Where the bubble and the hand of a step stand beside their target, in units of the design. Their sizes, which
// a table may name (tooltipSizeHorizontal and the like), are left out on purpose: a bubble fits its words.
struct TutorialPlaces {
    Infrastructure::UiOrientationType tooltipOrientation{};
    float tooltipOffsetX = 0, tooltipOffsetY = 0;
    Infrastructure::UiOrientationType pointerOrientation{};
    float pointerOffsetX = 0, pointerOffsetY = 0;

    Engine::Vec2 TooltipOffset() const { return {tooltipOffsetX, tooltipOffsetY}; }
    Engine::Vec2 PointerOffset() const { return {pointerOffsetX, pointerOffsetY}; }

    static constexpr auto Fields() {
        using Engine::Field;
        using P = TutorialPlaces;
        return Engine::FieldList(
            Field("tooltipOrientation", &P::tooltipOrientation, Engine::AsName),
            Field("tooltipOffsetX", &P::tooltipOffsetX), Field("tooltipOffsetY", &P::tooltipOffsetY),
            Field("pointerOrientation", &P::pointerOrientation, Engine::AsName),
            Field("pointerOffsetX", &P::pointerOffsetX), Field("pointerOffsetY", &P::pointerOffsetY));
    }
};

struct BoosterPlaces : TutorialPlaces {
    Boosters::BoosterType boosterType{};

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("boosterType", &BoosterPlaces::boosterType, Engine::AsName),
                                 Engine::Base<TutorialPlaces>());
    }
};

// Of one of several steps that follow each other.
struct StepPlaces : TutorialPlaces {
    float stepDelay = 0;  // seconds before it

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("stepDelay", &StepPlaces::stepDelay),
                                 Engine::Base<TutorialPlaces>());
    }
};

struct TutotialConfigurationData {
    std::vector<TutorialGroupData> groupData;
    std::vector<BoosterPlaces> inGameBoosterUseData, preBoosterUseData;  // a row for each booster
    std::vector<TutorialPlaces> winStreakUnlockData, rewardTrackUnlockData, superSpeedWidgetData,
        playerProfileUseData, missionUnlockData;                   // one row
    std::vector<StepPlaces> missionPopupData, lavaQuestStartData;  // a row for each step
    std::vector<int> lockLevelStartUntilTutorialData;              // numbers of levels

    static constexpr auto Fields() {
        using Engine::Field;
        using D = TutotialConfigurationData;
        return Engine::FieldList(
            Field("groupData", &D::groupData), Field("inGameBoosterUseData", &D::inGameBoosterUseData),
            Field("preBoosterUseData", &D::preBoosterUseData),
            Field("winStreakUnlockData", &D::winStreakUnlockData),
            Field("rewardTrackUnlockData", &D::rewardTrackUnlockData),
            Field("superSpeedWidgetData", &D::superSpeedWidgetData),
            Field("playerProfileUseData", &D::playerProfileUseData),
            Field("missionUnlockData", &D::missionUnlockData),
            Field("missionPopupData", &D::missionPopupData),
            Field("lavaQuestStartData", &D::lavaQuestStartData),
            Field("lockLevelStartUntilTutorialData", &D::lockLevelStartUntilTutorialData));
    }
};

class TutorialConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    // A group without a row is off.
    bool IsGroupEnabled(TutorialGroup group) const;
    // Whether the menu's tutorials have their turn before the player can start that level.
    bool NeedLockLevelStart(int levelNumber) const;
    // Null without a row; the tutorial then has neither bubble nor hand.
    const TutorialPlaces* GetInGameBoosterUseData(Boosters::BoosterType type) const;
    const TutorialPlaces* GetPreBoosterUseData(Boosters::BoosterType type) const;
    const TutorialPlaces* GetWinStreakUnlockData() const;
    const TutorialPlaces* GetRewardTrackUnlockData() const;
    const TutorialPlaces* GetSuperSpeedWidgetData() const;
    const TutorialPlaces* GetPlayerProfileUseData() const;
    const TutorialPlaces* GetMissionUnlockData() const;
    // Of a step that the table doesn't know: beside its target, at once.
    StepPlaces GetMissionPopupData(size_t step) const;
    StepPlaces GetLavaQuestStartData(size_t step) const;

    void ReplaceData(std::string_view json) override;

private:
    TutotialConfigurationData data_;
};

}  // namespace Features::Tutorials
