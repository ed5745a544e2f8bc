// What a fault in one class costs the player: its own feature, and nothing else. Every service of the rooms
// below takes its turn to throw where it is made, where it starts, and whenever an event calls it, while a
// player in a hurry goes through the game with everything unlocked.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include "BriskPlayer.h"
#include "engine/base/FailPoint.h"
#include "engine/base/Log.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"

namespace {

using Place = Engine::FailPoint::Place;

struct Feature {
    std::string room, name;
    std::vector<std::string> services;
};
void PrintTo(const Feature& feature, std::ostream* out) {
    *out << feature.name;
}

std::vector<std::string> FindAll(const std::string& text, const char* pattern) {
    const std::regex line(pattern);
    std::vector<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), line), end; match != end; ++match)
        found.push_back((*match)[1]);
    return found;
}

// Each folder's function says what the feature brings.
std::vector<Feature> AllFeatures() {
    std::vector<Feature> features;
    for (const char* room : {"live_events", "shop", "journey"}) {
        const auto folder = std::filesystem::path(QUARROW_SOURCES) / "quarrow" / room;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (!entry.path().string().ends_with("Feature.cpp")) continue;
            std::ifstream file(entry.path());
            const std::string text{std::istreambuf_iterator<char>(file), {}};
            features.push_back(
                {room, entry.path().parent_path().filename(), FindAll(text, R"(game\.Service<(\w+))")});
        }
    }
    return features;
}

// Without these nobody gets into a level, or out of it.
bool IsTheWayItself(const std::string& service, Place place) {
    return service == "LevelOutcome" ||
           (place == Place::Hearing &&
            (service == "StartLevelButtonController" || service == "PreBoosterPopupController" ||
             service == "PreBoosterSelection"));
}

class Faults : public testing::TestWithParam<Feature> {};

TEST_P(Faults, CostsItsOwnFeatureAlone) {
    for (const std::string& service : GetParam().services) {
        for (Place place : {Place::Making, Place::Starting, Place::Hearing}) {
            if (IsTheWayItself(service, place)) continue;
            SCOPED_TRACE(fmt::format("{} {}", service, static_cast<int>(place)));
            Engine::FailPoint fault(place, service);
            Engine::LogRecorder log;
            try {
                BriskPlayer player(2);
                player.expectsErrors = true;
                // Tutorials wait for what the others do when they are called.
                player.Play(place == Place::Hearing ? 9 : 2);
                player.GoToLevel(17);
                player.Play(2);
            } catch (const std::exception& finding) {
                ADD_FAILURE() << finding.what() << log.Take();
            }
            // Who sells something needs the shop; events don't need each other.
            if (GetParam().room != "live_events") continue;
            for (const std::string& lost : FindAll(log.Take(), R"(\[Services\] (\w+) can't be made)"))
                EXPECT_THAT(GetParam().services, testing::Contains(lost));
        }
    }
}
INSTANTIATE_TEST_SUITE_P(In, Faults, testing::ValuesIn(AllFeatures()),
                         [](const auto& info) { return info.param.name; });

// Nobody is left on a table that isn't there, or before a load screen that stays.
TEST(Fault, AScreenThatCantBeGivesWayToTheOther) {
    GameFixture game(1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}});
    game.UntilScene("2_game");
    for (Place place : {Place::Making, Place::Starting}) {
        SCOPED_TRACE(static_cast<int>(place));
        std::optional<Engine::FailPoint> fault(std::in_place, place, "PreBoosterPopupController");
        game.WinLevel();
        game.Run(5);
        game.UntilScene("2_game");
        fault.reset();
        game.WinLevel();
        game.UntilScene("1_meta");
        fault.emplace(place, "LevelCreateManager");
        game.Do("tap StartLevel/Play/Button");
        game.Do("until popup PreBoostersPopup");
        game.Run(1);
        game.Do("tap Play");
        game.Run(3);
        game.UntilScene("1_meta");
        fault.reset();
        game.Do("tap StartLevel/Play/Button");
        game.Do("until popup PreBoostersPopup");
        game.Run(1);
        game.Do("tap Play");
        game.UntilScene("2_game");
    }
}

TEST(Fault, OfWhatTheGameCantDoWithoutIsNamedAtItsEnd) {
    Engine::FailPoint fault(Place::Making, "SaveStorage");
    Engine::LogRecorder log;
    GameFixture game;
    EXPECT_THROW(game.Run(10), CommandFailed);
    EXPECT_TRUE(log.Contains("SaveStorage can't be made")) << log.Take();
}

// What was paid for waits until there is somebody to give it.
TEST(Fault, OfTheSeasonPassLosesNoPass) {
    GameFixture game(1, {.tables = {{"PublisherSdk", R"({"hasStore": true})"}}});
    game.UntilScene("2_game");
    game.Do("level 15");
    game.Run(3);
    game.Await(
        game.Service<Infrastructure::IPublisherSdk>().PurchaseProduct({"qw_season_pass_offer"}, "", "", ""));
    for (Place place : {Place::Making, Place::Starting}) {
        std::optional<Engine::FailPoint> fault(std::in_place, place, "SeasonPassManager");
        game.Restart();
        game.UntilScene("2_game");
        auto& store = game.Service<Infrastructure::IPublisherSdk>();
        game.Run(2);
        EXPECT_FALSE(game.Await(store.GetNonConfirmedProducts()).empty());
        fault.reset();
    }
    game.Restart();
    game.UntilScene("2_game");
    game.Run(2);
    EXPECT_TRUE(game.Service<Features::SeasonPass::SeasonPassManager>().State().isPremiumBought);
}

}  // namespace
