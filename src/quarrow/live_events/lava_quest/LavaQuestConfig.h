// The lava quest: when it opens, how long a run lasts, and its chains, offered one after another. A chain is
// a row of stones with a treasure at its end; each stone says how many rivals still stand on it.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::LavaQuest {

struct LavaQuestFeatureData {
    bool isFeatureEnabled = false;
    int32_t showWidgetLevel = 0;
    int32_t unlockLevel = 0;
    int32_t durationSec = 0;
    int32_t loseCdSec = 0;  // until the next run after a lost one

    static constexpr auto Fields() {
        using Engine::Field;
        using D = LavaQuestFeatureData;
        return Engine::FieldList(Field("en", &D::isFeatureEnabled), Field("swv", &D::showWidgetLevel),
                                 Field("lv", &D::unlockLevel), Field("du", &D::durationSec),
                                 Field("lc", &D::loseCdSec));
    }
};

struct LavaQuestIconData {
    bool enemy = false;  // else the player's own
    std::string name;
    std::string back;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = LavaQuestIconData;
        return Engine::FieldList(Field("en", &D::enemy), Field("na", &D::name), Field("ba", &D::back));
    }
};

struct LavaQuestChainData {
    int32_t id = 0;

    static constexpr auto Fields() { return Engine::FieldList(Engine::Field("id", &LavaQuestChainData::id)); }
};

struct LavaQuestRewardData {
    int32_t id = 0;  // of the chain
    std::string rewardJson;
    std::string billboardRewardIcon;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = LavaQuestRewardData;
        return Engine::FieldList(Field("id", &D::id), Field("rj", &D::rewardJson),
                                 Field("ri", &D::billboardRewardIcon));
    }
};

struct LavaQuestStepData {
    int32_t id = 0;       // of the chain
    int32_t stepIdx = 0;  // the largest of a chain is the number of wins that it takes
    int32_t minPlayers = 0;
    int32_t maxPlayers = 0;
    int32_t iconCountTotal = 0;  // faces on the stone
    int32_t iconCountFall = 0;   // of them, those that don't reach the next one

    static constexpr auto Fields() {
        using Engine::AtLeast, Engine::Field, Engine::Limits;
        using D = LavaQuestStepData;
        return Engine::FieldList(
            Field("id", &D::id), Field("si", &D::stepIdx), Field("mi", &D::minPlayers, AtLeast(0)),
            Field("ma", &D::maxPlayers, Limits(0, 1'000'000)),
            Field("it", &D::iconCountTotal, Limits(0, 100)), Field("if", &D::iconCountFall, Limits(0, 100)));
    }
};

struct LavaQuestDataConfig {
    std::vector<LavaQuestFeatureData> feature;  // one row
    std::vector<LavaQuestIconData> icons;
    std::vector<LavaQuestChainData> chain;
    std::vector<LavaQuestRewardData> rewards;
    std::vector<LavaQuestStepData> steps;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = LavaQuestDataConfig;
        return Engine::FieldList(Field("fe", &D::feature), Field("ic", &D::icons), Field("ch", &D::chain),
                                 Field("re", &D::rewards), Field("st", &D::steps));
    }
};

class LavaQuestConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const LavaQuestFeatureData& Feature() const { return data_.feature.front(); }
    const std::vector<LavaQuestIconData>& Icons() const { return data_.icons; }
    const std::vector<LavaQuestChainData>& Chain() const { return data_.chain; }
    // Null for a chain that is not there.
    const LavaQuestRewardData* FindReward(int chainId) const;
    // In their order.
    std::vector<LavaQuestStepData> GetSteps(int chainId) const;

    // Refuses a quest that can't be played: each chain needs its steps and its reward.
    void ReplaceData(std::string_view json) override;

private:
    LavaQuestDataConfig data_{.feature = {{}}};  // switched off until there is a table
};

}  // namespace Features::LavaQuest
