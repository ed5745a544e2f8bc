// Which tutorials the game has, and where their bubbles and hands stand.
#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Tutorials {

// The names matter as well as the numbers, since the rows of the configuration refer to a group by
// name.
ENGINE_ENUM(TutorialGroup, int32_t, Move = 0, Eat = 1, FinishLevel = 2, InGameBoosterUnlock = 3,
            InGameBoosterUse = 4, PreBooster = 5, Collectable = 6, WinStreakUnlock = 7, RewardTrackUnlock = 8,
            LavaQuest = 9, SuperSpeed = 10, PlayerProfile = 11, Missions = 12);

// A row as it stands before any field is read names Move, the value 0, and is off.
struct TutorialGroupData {
    TutorialGroup tutorialGroup{};
    bool enabled = false;

    static constexpr auto Fields() {
        using Engine::Field;
        // AsName has the group written as "Eat" and not as 1, so renaming an enumerator also means
        // changing the JSON.
        return Engine::FieldList(Field("tutorialGroup", &TutorialGroupData::tutorialGroup, Engine::AsName),
                                 Field("enabled", &TutorialGroupData::enabled));
    }
};

// The root of the JSON; the string in Fields is the key there and must match it.
struct TutotialConfigurationData {
    std::vector<TutorialGroupData> groupData;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("groupData", &TutotialConfigurationData::groupData));
    }
};

class TutorialConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    // A group without a row is off.
    bool IsGroupEnabled(TutorialGroup group) const;

    void ReplaceData(std::string_view json) override;

private:
    // Replaced as a whole by ReplaceData, never merged with earlier rows.
    TutotialConfigurationData data_;
};

}  // namespace Features::Tutorials
