#include "quarrow/core/config/ConfigProvider.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/time/TimeCyclesConfig.h"

namespace Infrastructure {
namespace {

class ConfigProviderTest : public testing::Test {
protected:
    ConfigProviderTest() { std::filesystem::create_directories(folder + "/tables"); }
    ~ConfigProviderTest() override { std::filesystem::remove_all(folder); }
    void Ship(const std::string& table, std::string_view json) const {
        std::ofstream(folder + "/tables/" + table + ".json") << json;
    }
    std::string folder = testing::TempDir() + "tables_" + std::to_string(::getpid());
    Engine::LogRecorder log;
};

// A table that comes late, after the remote configuration, is as complete as the others.
TEST_F(ConfigProviderTest, ATableIsReadWhenItIsFirstAskedFor) {
    Ship("SystemSettingsConfig", R"({"datas": [{"gravity": 20, "gravitiy": 1}]})");
    ConfigProvider configs{Engine::ContentFolder(folder)};
    configs.SetConfigsFromRemoteSource(
        [](std::string_view) { return R"({"datas": [{"lowFps": 25, "newer": 1}]})"; });
    configs.Initialize();
    EXPECT_EQ(configs.Get<SystemSettingsConfig>().SettingsData().lowFps, 25);
    std::string text = log.Take();
    EXPECT_NE(text.find("\"datas[0].gravitiy\""), text.npos) << text;
    // A remote table may know more than this build; whoever tries one out has mistyped a name.
    EXPECT_NE(text.find("this build doesn't know \"datas[0].newer\""), text.npos) << text;
}

TEST_F(ConfigProviderTest, WhatDoesNotFitKeepsTheDataBefore) {
    Ship("ConfigProvider", "half a te");
    Ship("SystemSettingsConfig", R"({"datas": [{"gravity": 20}]})");
    ConfigProvider configs{Engine::ContentFolder(folder)};
    EXPECT_TRUE(configs.UseRemoteConfigs());
    EXPECT_TRUE(log.Contains("ConfigProvider keeps its data: tables/ConfigProvider.json does not fit"));

    const auto& settings = configs.Get<SystemSettingsConfig>();
    for (const char* text : {"", "null", " null\n", "{}", R"({"datas": []})", R"({"datas": [{"gravity": )"}) {
        configs.SetConfigsFromRemoteSource([&](std::string_view) { return text; });
        EXPECT_EQ(settings.SettingsData().gravity, 20) << text;
    }
    // The new data stands for itself: what it leaves out has the defaults.
    configs.SetConfigsFromRemoteSource([](std::string_view table) {
        return table == "SystemSettingsConfig" ? R"({"datas": [{"lowFps": 25}]})" : "";
    });
    EXPECT_EQ(settings.SettingsData().lowFps, 25);
    EXPECT_EQ(settings.SettingsData().gravity, SettingsData().gravity);
}

// One row that this build can't use, wherever the table came from, costs that row and no more.
TEST_F(ConfigProviderTest, ARowThatCannotBeUsedIsLeftOutByName) {
    Ship("TimeCyclesConfig",
         R"({"datas": [{"cycleType": "Daily"}, {"cycleType": "Weekly", "targetHour": 5}]})");
    ConfigProvider configs{Engine::ContentFolder(folder)};
    auto hours = [&] {
        std::string text;
        for (const TimeCycleData& row : configs.Get<TimeCyclesConfig>().Items())
            text += fmt::format("{} {}, ", Engine::EnumName(row.cycleType), row.targetHour);
        return text;
    };
    configs.SetConfigsFromRemoteSource([](std::string_view) {
        return R"({"datas": [{"cycleType": "Daily", "targetHour": 24},
                             {"cycleType": "Yearly"}, {"cycleType": 7}, {"cycleType": "Monthly", "targetMinute": "x"},
                             {"cycleType": "Weekly", "targetHour": 6, "targetDayOfWeek": "Friday"}]})";
    });
    EXPECT_EQ(hours(), "Weekly 6, Daily 0, ");
    std::string text = log.Take();
    for (const char* reason :
         {"datas[0].targetHour: expected 0 to 23, found 24", "datas[1].cycleType: there is no value",
          "datas[2].cycleType: there is no value 7", "datas[3].targetMinute: expected a number"})
        EXPECT_NE(text.find(reason), text.npos) << reason << " in " << text;

    configs.SetConfigsFromRemoteSource(
        [](std::string_view) { return R"({"datas": [{"cycleType": "Yearly"}]})"; });
    EXPECT_EQ(hours(), "Weekly 6, Daily 0, ");
    EXPECT_TRUE(log.Contains("TimeCyclesConfig keeps its data"));
}

}  // namespace
}  // namespace Infrastructure
