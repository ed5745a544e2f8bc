/*
 * Pins down the JSON forms of a reward. Texts are read through RewardUtils and written back in the
 * Reward style, broken ones must fail with a logged error, and the analytics list is compared
 * letter by letter. The comparisons are of whole strings, so the order of the keys is tested too.
 */
#include <gtest/gtest.h>

#include "quarrow/economy/rewards/RewardUtils.h"

namespace Features::Economy {
namespace {

using Engine::JsonStyle;

// Stored texts, letters and other players' games hold these very forms.
TEST(ComplexReward, IsReadAndWrittenInItsStoredForm) {
    // The text to read, and what must come out when the result is written again.
    struct Case {
        const char* text;
        const char* written;
    };
    // Sets every field of ComplexReward, in the order of its Fields(), so it must come back
    // unchanged. The Coins entry has amount 0 and is still written with it, as that field isn't
    // left out when empty.
    const char* whole = R"({"noAdsIncluded":true,"fullSeasonPassPremium":true,)"
                        R"("additionalMaxLifeReward":{"amount":3},"resurrectReward":true,)"
                        R"("resurrectTimeRewardSec":30,"goldProfile":true,"currencyOfferRewards":)"
                        R"([{"currencyType":"Coins","amount":0,"overrideIconId":"coins-bag",)"
                        R"("isDisplayRibbon":true}],"boosterRewards":[{"boosterType":"TimeFreeze",)"
                        R"("amount":2,"dispAm":true}],"preBoosterRewards":[{"boosterType":)"
                        R"("BoostBottle","amount":1}],"infinitePreBoosterRewards":[{"boosterType":)"
                        R"("BonusClock","timeLengthMinutes":30,"isDisplayTimeText":true,)"
                        R"("isDisplayInfinityIcon":true}],"infiniteLifeReward":{"timeLengthMinutes":60},)"
                        R"("containerId":"box"})";
    // After the round trip come the forgiving cases: nulls leave the defaults, the unknown key
    // "more" is skipped, and negative lengths aren't written. In the last one "isDisplayAmount" is
    // ignored because the stored key of that flag is "dispAm".
    const Case cases[] = {
        {whole, whole},
        {"{}", "{}"},
        {R"({"boosterRewards": null, "infiniteLifeReward": null, "goldProfile": null, "more": 1})", "{}"},
        {R"({"infiniteLifeReward": {"timeLengthMinutes": -5}, "resurrectTimeRewardSec": -5})", "{}"},
        {R"({"boosterRewards": [{"boosterType": "SuperMagnet", "amount": 1, "isDisplayAmount": true}]})",
         R"({"boosterRewards":[{"boosterType":"SuperMagnet","amount":1}]})"},
    };
    for (const Case& test : cases) {
        auto reward = RewardUtils::ConvertFromJson(test.text);
        // Stops the test here on a failed read, since the next line dereferences the result.
        ASSERT_TRUE(reward) << test.text;
        EXPECT_EQ(Engine::ToJson(*reward, JsonStyle::Reward), test.written);
    }
}

TEST(ComplexReward, IsNothingWhenItsTextIsBroken) {
    // The first text breaks off inside a literal; the second is valid JSON with a string where a
    // number belongs.
    for (const char* text : {"{\"goldProfile\": tr", R"({"currencyOfferRewards": [{"amount": "a"}]})"}) {
        // A new recorder for each text, so the error of the first can't pass for that of the
        // second.
        Engine::LogRecorder log;
        EXPECT_FALSE(RewardUtils::ConvertFromJson(text)) << text;
        EXPECT_TRUE(log.Contains("Error of deserialization JSON: ")) << text;
    }
}

TEST(ComplexReward, TellsAnalyticsWhatCanBeCounted) {
    ComplexReward reward;
    EXPECT_EQ(AnalyticsRewardJsonCreator::CreateJson(reward), "[]");
    // Leaves no trace in the expected text: CreateJson writes no flags.
    reward.noAdsIncluded = true;
    reward.currencyOfferRewards = {{CurrencyType::Coins, 500}, {CurrencyType::Life, 0}};
    // Set before boosterRewards, yet expected after them, as CreateJson fixes the order.
    reward.preBoosterRewards = {{Boosters::BoosterType::BoostBottle, 1}};
    reward.boosterRewards = {{Boosters::BoosterType::TimeFreeze, 2}};
    reward.infinitePreBoosterRewards = {{Boosters::BoosterType::BonusClock, 30}};
    reward.infiniteLifeReward.timeLengthMinutes = 60;
    EXPECT_EQ(AnalyticsRewardJsonCreator::CreateJson(reward),
              R"([{"reward_id":"Coins","amount":500},{"reward_id":"Life"},)"
              R"({"reward_id":"TimeFreeze","amount":2},{"reward_id":"BoostBottle","amount":1},)"
              R"({"reward_id":"BonusClock","minutes":30},{"reward_id":"Life","minutes":60}])");
}

}  // namespace
}  // namespace Features::Economy
