// The tables of the missions: on which days which event runs, the missions of its five stages, and the chests
// that their points open.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/CollectableType.h"

namespace Features::Missions {

ENGINE_ENUM(MissionType, int32_t, None = 0, WinLevelsFirstTry = 1, EarnGold = 2, WinHardLevels = 4,
            WinVeryHardLevels = 5, WinInsaneLevels = 6, WinRewardTrack = 7, WinLevelsNoDeath = 8);

struct MissionFeatureData {
    bool isEnabled = false;
    int32_t showWidgetLevel = 0;
    int32_t unlockLevel = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = MissionFeatureData;
        return Engine::FieldList(Field("isEnabled", &D::isEnabled),
                                 Field("showWidgetLevel", &D::showWidgetLevel),
                                 Field("unlockLevel", &D::unlockLevel));
    }
};

// An event. Friday to Monday runs over the week's end.
struct MissionCycleItemData {
    Engine::DayOfWeek startDay{};  // also tells which missions belong to it
    Engine::DayOfWeek endDay{};
    std::string widgetGuid;  // keys of its widget and of its board
    std::string statePopupGuid;
    std::string mainIconName;  // of its points
    std::string eventNameKey;
    std::string infoPopupLockKey;
    std::string tutorialCurrencyLockKey;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = MissionCycleItemData;
        return Engine::FieldList(
            Field("startDay", &D::startDay), Field("endDay", &D::endDay), Field("widgetGuid", &D::widgetGuid),
            Field("statePopupGuid", &D::statePopupGuid), Field("mainIconName", &D::mainIconName),
            Field("eventNameKey", &D::eventNameKey), Field("infoPopupLockKey", &D::infoPopupLockKey),
            Field("tutorialCurrencyLockKey", &D::tutorialCurrencyLockKey));
    }
};

struct MissionGoal {
    Engine::DayOfWeek startDay{};  // of its event
    int32_t stageNumber = 0;
    MissionType type{};
    int32_t goal = std::numeric_limits<int32_t>::max();
    int32_t reward = 0;  // points

    static constexpr auto Fields() {
        using Engine::Field;
        using D = MissionGoal;
        return Engine::FieldList(Field("s", &D::startDay), Field("n", &D::stageNumber), Field("t", &D::type),
                                 Field("g", &D::goal), Field("r", &D::reward));
    }
};

// How missions of a type are told.
struct MissionData {
    MissionType type{};
    std::string titleKey;
    std::string tooltipKey;
    std::string iconId;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = MissionData;
        return Engine::FieldList(Field("t", &D::type), Field("tk", &D::titleKey), Field("dk", &D::tooltipKey),
                                 Field("ic", &D::iconId));
    }
};

// Missions of the reward track show what it collects just now.
struct MissionRewardTrackIcons {
    Level::CollectableType collectableType{};
    std::string iconId;

    static constexpr auto Fields() {
        using D = MissionRewardTrackIcons;
        return Engine::FieldList(Engine::Field("it", &D::collectableType), Engine::Field("ic", &D::iconId));
    }
};

// A chest.
struct MissionReward {
    int32_t targetCount = 0;  // points
    std::string rewardJson;

    static constexpr auto Fields() {
        using D = MissionReward;
        return Engine::FieldList(Engine::Field("t", &D::targetCount), Engine::Field("r", &D::rewardJson));
    }
};

struct MissionDataConfig {
    std::vector<MissionFeatureData> featureDatas;  // one row
    std::vector<MissionCycleItemData> cycleDatas;
    std::vector<MissionGoal> missions;
    std::vector<MissionData> missionData;
    std::vector<MissionRewardTrackIcons> missionRewardTrackIcons;
    std::vector<MissionReward> rewards;  // the cheapest first

    static constexpr auto Fields() {
        using Engine::Field;
        using D = MissionDataConfig;
        return Engine::FieldList(Field("fe", &D::featureDatas), Field("cy", &D::cycleDatas),
                                 Field("ms", &D::missions), Field("md", &D::missionData),
                                 Field("mrt", &D::missionRewardTrackIcons), Field("rew", &D::rewards));
    }
};

class MissionConfig final : public Infrastructure::JsonConvertableConfig {
public:
    static constexpr size_t MaxChests = 8;

    const MissionFeatureData& Feature() const { return data_.featureDatas.front(); }
    const std::vector<MissionCycleItemData>& Cycles() const { return data_.cycleDatas; }
    const std::vector<MissionReward>& Rewards() const { return data_.rewards; }
    // Empty when there is none.
    std::string GetRewardTrackIcon(Level::CollectableType item) const;

    // As they were when the game started: a new table doesn't change missions that are under way. None, and
    // an error in the log, when the table has nothing of the kind.
    std::vector<MissionGoal> GetPreset(Engine::DayOfWeek startDay, int stageNumber) const;
    MissionData GetMissionData(MissionType type) const;

    void ReplaceData(std::string_view json) override;
    void Initialize() override;

private:
    MissionDataConfig data_{.featureDatas = {{}}};  // switched off until there is a table
    std::map<std::pair<Engine::DayOfWeek, int>, std::vector<MissionGoal>> cachedStages_;
    std::map<MissionType, MissionData> cachedData_;
};

}  // namespace Features::Missions
