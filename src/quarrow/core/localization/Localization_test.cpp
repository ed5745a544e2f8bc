/*
 * Takes the one LocalizationService through a first table with a duplicate key, a later and
 * smaller table, and the switch to the publisher. The steps build on each other: each works with
 * the rows and settings that those before it left.
 */
#include <gtest/gtest.h>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/localization/LocalizationConfig.h"
#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "stand_ins/publisher_sdk/StandInSdk.h"

namespace Infrastructure {
namespace {

TEST(LocalizationService, FillsTheValuesThatItIsGiven) {
    Engine::LogRecorder log;
    ConfigProvider configs{Engine::ContentFolder("")};
    StandIns::Publisher publisher;
    StandIns::StandInSdk sdk{publisher};
    auto& texts = LocalizationService::I();
    texts.Construct(configs, sdk);
    configs.Get<LocalizationConfig>().ReplaceData(R"({"datas": [
        {"key": "run", "en": "{1} of {2}, {1}!"}, {"key": "plain", "en": "Go"}, {"key": "plain", "en": "Stop"},
        {"key": "utils_t_d", "en": "days"}]})");
    configs.Initialize();
    EXPECT_TRUE(log.Contains("Duplicate key plain!"));

    // The "{1}" that comes in as the second value stays, because the turn of "{1}" was over before
    // "{2}" was filled.
    EXPECT_EQ(texts.Get("run", "3", "{1}"), "3 of {1}, 3!");
    EXPECT_EQ(texts.Get("run", "", "5"), "{1} of {2}, {1}!");
    EXPECT_EQ(texts.Get("plain", "3"), "Go");
    EXPECT_EQ(texts.Get("nobody wrote this"), "null_key");
    EXPECT_TRUE(log.Contains("\"nobody wrote this\"; add it to LocalizationConfig"));
    // 2 * 86400 seconds are two days with nothing left over. The word "days" is the row
    // "utils_t_d", which the time texts get through the source that Construct() has set.
    EXPECT_EQ(TimeUtils::GetTimeStringWithDays(2 * 86400, ":"), "2days. 00:00:00");

    // A published table may be older than the build.
    configs.Get<LocalizationConfig>().ReplaceData(R"({"datas": [{"key": "run", "en": "Run"}]})");
    configs.Initialize();
    EXPECT_EQ(texts.Get("run"), "Run");
    EXPECT_EQ(texts.Get("plain"), "Go");

    configs.Get<SystemSettingsConfig>().ReplaceData(R"({"datas": [{"isUsingTarnix": true}]})");
    // The key itself comes back instead of "Go", which shows that the table is no longer asked.
    EXPECT_EQ(texts.Get("plain"), "plain");
    // The service outlives this test but its configs and sdk don't, so the time texts must not
    // reach them through it afterwards.
    TimeLocalize::SetSource({});
}

}  // namespace
}  // namespace Infrastructure
