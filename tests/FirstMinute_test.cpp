// A phone in a lift: the first minute of a run loses an answer, or has no network at all. A minute later
// everything stands as if nothing had happened.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "stand_ins/publisher_sdk/Publisher.h"

namespace {

using namespace Infrastructure::PurchaseSystem;
using Engine::JsonNode;
using Engine::Loss;
using Features::Economy::CurrencyType;
using Features::Economy::Wallet;

constexpr OfferId Pack = OfferId::qw_coins_gold_1;

const TestLevel World{
    .tables = {{"PublisherSdk", R"({"hasStore": true})"},
               {"LevelSequenceConfig", R"({"rules": [{"n": 1, "id": "test"}, {"n": 2, "id": "test"},
                                                     {"n": 3, "id": "published"}],
                                           "fallbackLevel": [{"id": "berry-heart"}]})"},
               {"CompetitionConfig", R"({"featureData": [{"en": true, "swv": 1, "lv": 1, "count": 10,
                                             "lname": "competition", "lcount": 20, "cDelay": 3}]})"}}};

ENGINE_ENUM(Player, uint8_t, Newcomer, Returns, ReturnsWithANewPhone);

// Who returns has won a level, and a pack that they have paid for waits in the store. A level was published.
class Visit {
public:
    explicit Visit(Player player) {
        if (player != Player::Newcomer) {
            game_.UntilScene("2_game");
            game_.WinLevel();
            game_.Run(2);
            game_.Do("store silent");
            Buy();
        }
        game_.Publish("levels/published.json",
                      Engine::ContentFolder::BesideProgram().ReadText("levels/grand-buffet.json"));
        player == Player::Returns ? game_.Restart(true) : game_.Reinstall();
    }
    Engine::LocalNetwork& Network() { return *game_.Game().WayToServer(); }
    StandIns::LocalServer& Server() { return *game_.Game().Server(); }
    std::string TakeEvents() { return game_.Do("events").ToJson(); }
    void Look(float seconds) {
        game_.UntilScene("2_game");
        game_.Run(seconds);
    }

    void PutPhoneAway() {
        game_.Do("pause");
        game_.Do("resume");
    }

    // First as long as it takes at most until the cloud's game is here.
    void PlayAMinute() {
        Look(25);
        // The store sells nothing anew before it was confirmed, so the player may have to tap again.
        const int before = Coins();
        for (int i = 0; i < 20 && Coins() == before; ++i) Buy();
        game_.Service<Features::Economy::RewardApplyController>().ApplyComplexReward({.goldProfile = true},
                                                                                     "test");
        game_.WinLevel();
        game_.Run(5);
        PutPhoneAway();
        game_.Run(20);
    }

    // Here, and on the server.
    std::string HowAllStands() {
        using namespace Features;
        const auto& social = game_.Service<Social::SocialService>();
        if (!social.IsAuthenticated()) return "not logged in";
        const GameServer::Client& server = social.Client();
        const GameServer::Session session = *social.Session();
        const auto cloud =
            game_.Await(server.ReadStorageObjectsAsync(session, {{"game", "all", session.userId}}));
        const auto copy = Engine::JsonValue::Parse(cloud.objects.empty() ? "{}" : cloud.objects[0].value);
        const auto account = game_.Await(server.GetUsersAsync(session, {session.userId})).users.at(0);
        const auto race = game_.Await(
            server.ListLeaderboardRecordsAroundOwnerAsync(session, "competition", session.userId, 1));
        const auto& levels = game_.Service<Level::LevelService>();
        const auto profile = game_.Service<PlayerProfile::PlayerProfileController>().Profile();
        std::string all;
        auto tell = [&all](std::string_view what, const auto& here, const auto& there) {
            all += fmt::format("{}: {}, {}\n", what, here, there);
        };
        tell("level", levels.CurrentLevelIndex(), JsonNode(copy)["levelIdx"].AsInt());
        tell("level's name", levels.GetCurrentLevelId(), "");
        tell("coins", Coins(), JsonNode(copy)["currencies"][1]["amount"].AsInt());
        tell("price, and whether a purchase waits",
             game_.Service<PurchaseOfferContainer>().GetOfferUiDatasource(Pack)->priceString,
             game_.Game().Publisher().store.IsAnythingWaiting());
        tell("points", game_.Service<Competition::CompetitionManager>().GetTotalCollectedCount(),
             race.records.empty() ? 0 : race.records[0].score);
        tell("name", profile.displayName, account.displayName.value_or(""));
        tell("looks", profile.frameId, account.avatarUrl.value_or(""));
        tell("time is known", game_.Service<Infrastructure::DateTimeService>().IsSynced(), "");
        return all;
    }

private:
    int Coins() { return game_.Service<Wallet>().GetCount(CurrencyType::Coins); }
    void Buy() {
        game_.Service<PurchaseManager>().InitiatePurchase(Pack, OpeningMethod::Yourself, "test");
        game_.Run(1);
    }

    GameFixture game_{1, World};
};

class FirstMinute : public testing::TestWithParam<Player> {};
INSTANTIATE_TEST_SUITE_P(Of, FirstMinute, testing::ValuesIn(Engine::EnumValues<Player>()),
                         [](const auto& test) { return Engine::EnumName(test.param); });

TEST_P(FirstMinute, LosesAnyAnswerAndNothingElse) {
    std::vector<std::string> asked;
    auto play = [&](size_t lost, Loss loss) {
        asked.clear();
        Visit visit(GetParam());
        visit.Network().SetLosses([&](std::string_view address) {
            asked.emplace_back(address);
            return asked.size() == lost ? loss : Loss::None;
        });
        visit.PlayAMinute();
        visit.Network().SetLosses([](std::string_view) { return Loss::None; });
        visit.Look(60);
        return visit.HowAllStands();
    };
    const std::string undisturbed = play(0, Loss::None);
    const size_t count = asked.size();
    EXPECT_GT(count, 10u);
    for (size_t lost = 1; lost <= count; ++lost) {
        for (Loss loss : {Loss::Request, Loss::Answer}) {
            const std::string standing = play(lost, loss);
            EXPECT_EQ(standing, undisturbed)
                << "lost on the way " << (loss == Loss::Request ? "to " : "from ") << asked.at(lost - 1);
        }
    }
}

TEST_P(FirstMinute, HasNoNetwork) {
    using Mood = Engine::FarEnd::Mood;
    auto play = [&](bool isReachable, Mood mood) {
        Visit visit(GetParam());
        visit.Network().SetReachable(isReachable);
        visit.Network().SetFarEnd({mood, 0.3});
        // On a new phone the cloud's game isn't there yet, and a newcomer has no race.
        GetParam() == Player::Returns ? visit.PlayAMinute() : visit.Look(60);
        visit.PutPhoneAway();
        visit.Network().SetReachable(true);
        visit.Network().SetFarEnd({Mood::Answers, 0.3});
        visit.Look(60);
        return visit.HowAllStands();
    };
    const std::string undisturbed = play(true, Mood::Answers);
    EXPECT_EQ(play(false, Mood::Answers), undisturbed);
    EXPECT_EQ(play(true, Mood::Refuses), undisturbed);
    EXPECT_EQ(play(true, Mood::Silent), undisturbed);
}

// Thousands of phones then ask at once.
TEST_P(FirstMinute, MayTurnIntoHoursInWhichTheServerIsAskedWithPauses) {
    using Mood = Engine::FarEnd::Mood;
    constexpr int Minutes = 60;
    struct Trouble {
        int status;  // 0 for no answer at all
        int mostAMinute;
    };
    // The last one lets players log in and refuses all else, so each question costs another log-in.
    for (auto [status, mostAMinute] : {Trouble{0, 2}, {500, 2}, {401, 5}}) {
        SCOPED_TRACE(status);
        Visit visit(GetParam());
        if (status == 401) visit.Server().Answer({.path = "/v2/account/authenticate/*", .times = -1});
        visit.Server().Answer({.path = "/v2/*", .times = -1, .status = status});
        visit.Network().SetFarEnd({status ? Mood::Answers : Mood::Silent, 0.3});
        // On a new phone the cloud's game isn't there yet.
        GetParam() == Player::ReturnsWithANewPhone ? visit.Look(60) : visit.PlayAMinute();
        visit.Look(300);
        visit.TakeEvents();
        std::map<std::string, int> asked;
        int count = 0;
        visit.Network().SetLosses([&](std::string_view address) {
            ++asked[std::string(address)];
            ++count;
            return Loss::None;
        });
        visit.Look(Minutes * 60);
        EXPECT_GT(count, 0);
        EXPECT_LE(count, Minutes * mostAMinute) << testing::PrintToString(asked);
        EXPECT_EQ(visit.TakeEvents(), "[]");
    }
}

}  // namespace
