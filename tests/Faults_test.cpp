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
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/shop/PurchaseManager.h"

namespace {

using Place = Engine::FailPoint::Place;

struct Feature {
    std::string room, name;
    std::vector<std::string> services, popups;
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
std::vector<Feature> FeaturesOf(std::initializer_list<const char*> rooms) {
    std::vector<Feature> features;
    for (const char* room : rooms) {
        const auto folder = std::filesystem::path(QUARROW_SOURCES) / "quarrow" / room;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (!entry.path().string().ends_with("Feature.cpp")) continue;
            std::ifstream file(entry.path());
            const std::string text{std::istreambuf_iterator<char>(file), {}};
            features.push_back({room, entry.path().parent_path().filename(),
                                FindAll(text, R"(game\.Service<(\w+))"),
                                FindAll(text, R"(game\.Template\(Build(\w+Popup)\))")});
        }
    }
    return features;
}

// Without these nobody gets into a level, or out of it.
bool IsNeeded(const std::string& service, Place place) {
    return service == "LevelOutcome" ||
           (place == Place::Hearing &&
            (service == "StartLevelButtonController" || service == "PreBoosterPopupController" ||
             service == "PreBoosterSelection"));
}

// Plays with everything unlocked, while the class throws there. Returns the log.
std::string PlayWith(Place place, const std::string& name) {
    SCOPED_TRACE(fmt::format("{} {}", name, static_cast<int>(place)));
    Engine::FailPoint fault(place, name);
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
    return log.Take();
}

class Faults : public testing::TestWithParam<Feature> {};

TEST_P(Faults, CostsItsOwnFeatureAlone) {
    for (const std::string& service : GetParam().services) {
        for (Place place : {Place::Making, Place::Starting, Place::Hearing}) {
            if (IsNeeded(service, place)) continue;
            const std::string log = PlayWith(place, service);
            // Who sells something needs the shop; events don't need each other.
            if (GetParam().room != "live_events") continue;
            for (const std::string& lost : FindAll(log, R"(\[Services\] (\w+) can't be made)"))
                EXPECT_THAT(GetParam().services, testing::Contains(lost)) << service;
        }
    }
}
INSTANTIATE_TEST_SUITE_P(
    In, Faults, testing::ValuesIn(FeaturesOf({"live_events", "shop", "journey", "social", "economy/ads"})),
    [](const auto& info) { return info.param.name; });

// A popup can't be made, or fails whenever it opens and closes: what waits for it goes on.
class PopupFaults : public testing::TestWithParam<std::string> {};

TEST_P(PopupFaults, KeepNobodyFromPlaying) {
    for (Place place : {Place::Making, Place::Starting}) PlayWith(place, GetParam());
}
INSTANTIATE_TEST_SUITE_P(In, PopupFaults, testing::ValuesIn([] {
                             std::vector<std::string> popups;
                             for (const Feature& feature : FeaturesOf(
                                      {"live_events", "shop", "journey", "social", "economy", "gameplay"}))
                                 popups.insert(popups.end(), feature.popups.begin(), feature.popups.end());
                             return popups;
                         }()),
                         [](const auto& info) { return info.param; });

// Nobody is left on a table that isn't there, or before a load screen that stays.
TEST(Fault, AScreenThatCantBeGivesWayToTheOther) {
    GameFixture game(1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}});
    game.UntilScene("2_game");
    for (auto [place, lacking] : {std::pair{Place::Making, "LevelCreateManager"},
                                  {Place::Starting, "LevelCreateManager"},
                                  {Place::Making, "CharacterManager"},
                                  {Place::Starting, "CharacterManager"}}) {
        SCOPED_TRACE(fmt::format("{} {}", lacking, static_cast<int>(place)));
        std::optional<Engine::FailPoint> fault(std::in_place, place, "PreBoosterPopupController");
        game.WinLevel();
        game.Run(5);
        game.UntilScene("2_game");
        fault.reset();
        game.WinLevel();
        game.UntilScene("1_meta");
        fault.emplace(place, lacking);
        game.Do("tap StartLevel/Play/Button");
        game.Do("until popup PreBoostersPopup");
        game.Run(1);
        game.Do("tap Play");
        game.Run(3);
        game.UntilScene("1_meta");
        fault.reset();
        game.StartLevel();
    }
}

TEST(Fault, OfWhatTheGameCantDoWithoutIsNamedAtItsEnd) {
    Engine::FailPoint fault(Place::Making, "SaveStorage");
    Engine::LogRecorder log;
    GameFixture game;
    EXPECT_THROW(game.Run(10), CommandFailed);
    EXPECT_TRUE(log.Contains("SaveStorage can't be made")) << log.Take();
}

TEST(Fault, OfBothMenuAndLevelEndsTheGameWithAMessage) {
    Engine::FailPoint fault(Place::Making, "CurrencyHudService");
    GameFixture game;
    try {
        game.Run(30);
        ADD_FAILURE() << "the game goes from one to the other for ever";
    } catch (const CommandFailed& end) {
        EXPECT_THAT(end.what(), testing::HasSubstr("neither the menu nor a level can be shown"));
    }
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

TEST(Fault, OfTheCloudHoldsBackNothingThatWasPaidFor) {
    Engine::FailPoint fault(Place::Starting, "CloudSaveService");
    GameFixture game(1, {.tables = {{"PublisherSdk", R"({"hasStore": true})"}}});
    game.UntilScene("2_game");
    auto coins = [&game] {
        return game.Service<Features::Economy::Wallet>().GetCount(Features::Economy::CurrencyType::Coins);
    };
    const int before = coins();
    game.Do("store pending");
    using namespace Infrastructure::PurchaseSystem;
    game.Service<PurchaseManager>().InitiatePurchase(OfferId::qw_coins_gold_1, OpeningMethod::Yourself, "");
    game.Run(1);
    game.Do("store deliver");
    game.Run(2);
    EXPECT_GT(coins(), before);
}

}  // namespace
