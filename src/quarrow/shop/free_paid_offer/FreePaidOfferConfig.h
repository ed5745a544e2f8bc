// The ladder of free and paid gifts: when it is offered, which ladders there are, and the steps of each.
#pragma once

#include <map>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/OfferWords.h"

namespace Features::FreePaidOffer {

using Infrastructure::PurchaseSystem::OfferId;

struct FreePaidOfferFeatureData {
    bool isFeatureEnabled = false;
    int32_t unlockLevel = 0;
    int32_t durationSec = 0;  // from the beginning of each week

    static constexpr auto Fields() {
        using Engine::Field;
        using D = FreePaidOfferFeatureData;
        return Engine::FieldList(Field("isFeatureEnabled", &D::isFeatureEnabled),
                                 Field("unlockLevel", &D::unlockLevel),
                                 Field("durationSec", &D::durationSec));
    }
};

// A ladder for players who have spent that much in the store, in US dollars.
struct FreePaidOfferPresetData {
    int32_t presetId = 0;  // never 0
    float cumulativeSpentMin = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = FreePaidOfferPresetData;
        return Engine::FieldList(Field("presetId", &D::presetId),
                                 Field("cumulativeSpentMin", &D::cumulativeSpentMin));
    }
};

struct FreePaidOfferRewardData {
    int32_t presetId = 0;
    OfferId InAppOfferId{};  // none: the step is free
    std::string rewardJson;

    bool IsFree() const { return InAppOfferId == OfferId::none; }

    static constexpr auto Fields() {
        using Engine::Field;
        using D = FreePaidOfferRewardData;
        return Engine::FieldList(Field("presetId", &D::presetId), Field("InAppOfferId", &D::InAppOfferId),
                                 Field("rewardJson", &D::rewardJson));
    }
};

struct FreePaidOfferDataConfig {
    std::vector<FreePaidOfferFeatureData> feature;
    std::vector<FreePaidOfferPresetData> presets;
    std::vector<FreePaidOfferRewardData> rewards;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = FreePaidOfferDataConfig;
        return Engine::FieldList(Field("feature", &D::feature), Field("presets", &D::presets),
                                 Field("rewards", &D::rewards));
    }
};

class FreePaidOfferConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const FreePaidOfferFeatureData& Feature() const { return data_.feature[0]; }
    // One at least.
    const std::vector<FreePaidOfferPresetData>& Presets() const { return data_.presets; }
    // Of a paid step; empty when no step has that offer.
    std::string GetRewardJson(OfferId id) const;
    // A ladder from its first step, as it was when the game started: it doesn't change under the player.
    const std::vector<FreePaidOfferRewardData>& GetRewardsData(int presetId) const;

    void ReplaceData(std::string_view json) override;
    void Initialize() override;

private:
    FreePaidOfferDataConfig data_{.feature = {{}}, .presets = {{}}};
    std::map<int, std::vector<FreePaidOfferRewardData>> rewardsData_;
};

}  // namespace Features::FreePaidOffer
