// The boxes that a reward may come in: each with a picture of its own and a reward inside.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/economy/rewards/ComplexReward.h"

namespace Features::Economy {

struct RewardContainerData {
    std::string id;
    std::string iconName;
    std::string rewardJson;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = RewardContainerData;
        return Engine::FieldList(Field("id", &D::id), Field("iconName", &D::iconName),
                                 Field("rewardJson", &D::rewardJson));
    }
};

struct RewardContainerDataConfig {
    std::vector<RewardContainerData> datas;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &RewardContainerDataConfig::datas));
    }
};

class RewardContainersConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<RewardContainerData>& Items() const { return configData_.datas; }

    struct Container {
        std::string iconName;
        ComplexReward reward;
    };
    // Nothing for an empty id, one without a row, and a reward that can't be read.
    std::optional<Container> TryGetRewardContainerReward(std::string_view containerId) const;

    void ReplaceData(std::string_view json) override;

private:
    RewardContainerDataConfig configData_;
};

}  // namespace Features::Economy
