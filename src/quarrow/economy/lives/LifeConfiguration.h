// How many lives a player has, how fast they come back, and what a refill costs.
#pragma once

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Economy {

struct LifeRules {
    int32_t lifeCooldownSec = 1800;
    int32_t defaultMaxCount = 5;
    int32_t lifePriceCoin = 900;           // of all that are missing
    int32_t unspendableLastLifeLevel = 0;  // up to this level the last one is never lost

    static constexpr auto Fields() {
        using Engine::Field;
        using R = LifeRules;
        return Engine::FieldList(Field("lifeCooldownSec", &R::lifeCooldownSec),
                                 Field("defaultMaxCount", &R::defaultMaxCount),
                                 Field("lifePriceCoin", &R::lifePriceCoin),
                                 Field("unspendableLastLifeLevel", &R::unspendableLastLifeLevel));
    }
};

class LifeConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    const LifeRules& Rules() const { return rules_; }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    LifeRules rules_;
};

class LifeUiConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    // Whether there is a life for an advertisement.
    bool RewardedLifeEnabled() const { return rewardedLifeEnabled_; }
    void ReplaceData(std::string_view json) override;

private:
    bool rewardedLifeEnabled_ = false;
};

}  // namespace Features::Economy
