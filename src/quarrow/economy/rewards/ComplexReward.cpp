/*
 * Works on the reward record itself, without giving the player anything: it tells whether a reward
 * has content, joins the lists of two rewards, and lists a reward's countable parts as JSON for
 * analytics.
 */
#include "quarrow/economy/rewards/ComplexReward.h"

#include "engine/json/JsonWriter.h"
#include "quarrow/economy/rewards/RewardUtils.h"

namespace Features::Economy {

// An entry counts only with a number above zero, so a list of zero amounts is still nothing.
// Infinite boosters are measured in minutes and need their own test.
bool ComplexReward::GivesAnything() const {
    auto hasAny = [](const auto& rewards) {
        return std::ranges::any_of(rewards, [](const auto& reward) { return reward.amount > 0; });
    };
    return noAdsIncluded || fullSeasonPassPremium || additionalMaxLifeReward.HasValue() || resurrectReward ||
           resurrectTimeRewardSec > 0 || goldProfile || hasAny(currencyOfferRewards) ||
           hasAny(boosterRewards) || hasAny(preBoosterRewards) || infiniteLifeReward.HasValue() ||
           std::ranges::any_of(infinitePreBoosterRewards,
                               [](const auto& reward) { return reward.timeLengthMinutes > 0; });
}

// Entries are appended, not summed: 500 and 100 Coins stay two entries. Flags and infinite life
// aren't touched. The source must be another object, since a vector can't insert a range of its
// own.
ComplexReward& ComplexReward::FillCollectionsFrom(const ComplexReward& source) {
    auto append = [](auto& list, const auto& more) { list.insert(list.end(), more.begin(), more.end()); };
    append(currencyOfferRewards, source.currencyOfferRewards);
    append(boosterRewards, source.boosterRewards);
    append(preBoosterRewards, source.preBoosterRewards);
    append(infinitePreBoosterRewards, source.infinitePreBoosterRewards);
    return *this;
}

std::string AnalyticsRewardJsonCreator::CreateJson(const ComplexReward& reward) {
    Engine::JsonWriter json;
    auto add = [&json](std::string_view id, const char* unit, int32_t amount) {
        json.BeginObject().Name("reward_id").Value(id);
        // An entry without a positive amount keeps its id but has no number.
        if (amount > 0) json.Name(unit).Value(amount);
        json.EndObject();
    };
    json.BeginArray();
    for (const auto& part : reward.currencyOfferRewards)
        add(Engine::EnumName(part.currencyType), "amount", part.amount);
    // Boosters for a level come first, then those chosen before it; one found in both lists gives
    // two entries.
    for (const auto* boosters : {&reward.boosterRewards, &reward.preBoosterRewards}) {
        for (const BoosterReward& part : *boosters)
            add(Engine::EnumName(part.boosterType), "amount", part.amount);
    }
    for (const auto& part : reward.infinitePreBoosterRewards)
        add(Engine::EnumName(part.boosterType), "minutes", part.timeLengthMinutes);
    // Infinite life shares its id with the Life currency; only the unit "minutes" tells them
    // apart.
    if (reward.infiniteLifeReward.HasValue())
        add(Engine::EnumName(CurrencyType::Life), "minutes", reward.infiniteLifeReward.timeLengthMinutes);
    return json.EndArray().Take();
}

}  // namespace Features::Economy
