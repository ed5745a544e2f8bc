// What a player is given: the one record in which every source of rewards says it. Tables, letters and
// leaderboards carry it as JSON text. RewardApplyController gives it to the player, RewardVisualDataService
// makes pictures of it.
//
//     {"currencyOfferRewards": [{"currencyType": "Coins", "amount": 500}],
//      "infinitePreBoosterRewards": [{"boosterType": "BonusClock", "timeLengthMinutes": 30}]}
//
// The isDisplay flags steer the pictures alone.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/words/BoosterType.h"
#include "quarrow/words/CurrencyType.h"

namespace Features::Economy {

struct CurrencyOfferReward {
    CurrencyType currencyType{};
    int32_t amount = 0;
    std::string overrideIconId;  // another picture than the currency's own
    bool isDisplayRibbon = false;

    static constexpr auto Fields() {
        using Engine::Field;
        using R = CurrencyOfferReward;
        return Engine::FieldList(Field("currencyType", &R::currencyType), Field("amount", &R::amount),
                                 Field("overrideIconId", &R::overrideIconId, Engine::LeaveOutEmpty),
                                 Field("isDisplayRibbon", &R::isDisplayRibbon, Engine::LeaveOutEmpty));
    }
};

struct BoosterReward {
    Boosters::BoosterType boosterType{};
    int32_t amount = 0;
    bool isDisplayRibbon = false;
    bool isDisplayAmount = false;

    static constexpr auto Fields() {
        using Engine::Field;
        using R = BoosterReward;
        return Engine::FieldList(Field("boosterType", &R::boosterType), Field("amount", &R::amount),
                                 Field("isDisplayRibbon", &R::isDisplayRibbon, Engine::LeaveOutEmpty),
                                 Field("dispAm", &R::isDisplayAmount, Engine::LeaveOutEmpty));
    }
};

struct InfiniteBoosterReward {
    Boosters::BoosterType boosterType{};
    int32_t timeLengthMinutes = 0;
    bool isDisplayTimeText = false;
    bool isDisplayRibbon = false;
    bool isDisplayInfinityIcon = false;

    static constexpr auto Fields() {
        using Engine::Field;
        using R = InfiniteBoosterReward;
        return Engine::FieldList(
            Field("boosterType", &R::boosterType), Field("timeLengthMinutes", &R::timeLengthMinutes),
            Field("isDisplayTimeText", &R::isDisplayTimeText, Engine::LeaveOutEmpty),
            Field("isDisplayRibbon", &R::isDisplayRibbon, Engine::LeaveOutEmpty),
            Field("isDisplayInfinityIcon", &R::isDisplayInfinityIcon, Engine::LeaveOutEmpty));
    }
};

struct InfiniteLifeReward {
    int32_t timeLengthMinutes = 0;
    bool isDisplayTimeText = false;
    bool isDisplayRibbon = false;

    bool HasValue() const { return timeLengthMinutes > 0; }

    static constexpr auto Fields() {
        using Engine::Field;
        using R = InfiniteLifeReward;
        return Engine::FieldList(Field("timeLengthMinutes", &R::timeLengthMinutes),
                                 Field("isDisplayTimeText", &R::isDisplayTimeText, Engine::LeaveOutEmpty),
                                 Field("isDisplayRibbon", &R::isDisplayRibbon, Engine::LeaveOutEmpty));
    }
};

struct AdditionalMaxLifeReward {
    int32_t amount = 0;

    bool HasValue() const { return amount > 0; }

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("amount", &AdditionalMaxLifeReward::amount));
    }
};

struct ComplexReward {
    bool noAdsIncluded = false;
    bool fullSeasonPassPremium = false;
    AdditionalMaxLifeReward additionalMaxLifeReward;  // as many lives come with it
    bool resurrectReward = false;                     // a second chance after a bomb
    int32_t resurrectTimeRewardSec = 0;               // and one after the time ran out, with so much of it
    bool goldProfile = false;
    std::vector<CurrencyOfferReward> currencyOfferRewards;
    std::vector<BoosterReward> boosterRewards;     // for use in a level
    std::vector<BoosterReward> preBoosterRewards;  // to choose before one
    std::vector<InfiniteBoosterReward> infinitePreBoosterRewards;
    InfiniteLifeReward infiniteLifeReward;
    std::string containerId;  // a box with more in it: a row of RewardContainersConfig

    // Whether it holds anything itself; the box that it may name isn't looked into.
    bool GivesAnything() const;
    // Adds copies of the other reward's currencies and boosters to the lists of this one.
    ComplexReward& FillCollectionsFrom(const ComplexReward& source);

    static constexpr auto Fields() {
        using Engine::Field, Engine::LeaveOutEmpty;
        using R = ComplexReward;
        return Engine::FieldList(
            Field("noAdsIncluded", &R::noAdsIncluded, LeaveOutEmpty),
            Field("fullSeasonPassPremium", &R::fullSeasonPassPremium, LeaveOutEmpty),
            Field("additionalMaxLifeReward", &R::additionalMaxLifeReward, LeaveOutEmpty),
            Field("resurrectReward", &R::resurrectReward, LeaveOutEmpty),
            Field("resurrectTimeRewardSec", &R::resurrectTimeRewardSec,
                  Engine::WriteIf([](int32_t seconds) { return seconds > 0; })),
            Field("goldProfile", &R::goldProfile, LeaveOutEmpty),
            Field("currencyOfferRewards", &R::currencyOfferRewards, LeaveOutEmpty),
            Field("boosterRewards", &R::boosterRewards, LeaveOutEmpty),
            Field("preBoosterRewards", &R::preBoosterRewards, LeaveOutEmpty),
            Field("infinitePreBoosterRewards", &R::infinitePreBoosterRewards, LeaveOutEmpty),
            Field("infiniteLifeReward", &R::infiniteLifeReward, LeaveOutEmpty),
            Field("containerId", &R::containerId, LeaveOutEmpty));
    }
};

}  // namespace Features::Economy
