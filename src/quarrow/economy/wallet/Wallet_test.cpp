#include "quarrow/economy/wallet/Wallet.h"

#include <gtest/gtest.h>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "stand_ins/publisher_sdk/StandInSdk.h"

namespace Features::Economy {
namespace {

using enum CurrencyType;
using enum TransactionResult;
using Infrastructure::Progress;

// Holds up to 100 coins. Lives may be owed, which the real table does not allow.
class WalletTest : public testing::Test {
protected:
    WalletTest() {
        configs.Get<CurrencyConfig>().ReplaceData(R"({"datas": [
            {"currencyType": "Coins", "maxAmount": 100},
            {"currencyType": "Life", "canGoNegative": true},
            {"currencyType": "Coins", "maxAmount": 7}]})");
        wallet.emplace(configs, analytics);
        telling = wallet->OnChange.Subscribe([this](const Transaction& told) { last = told; });
    }
    // What a wallet holds that starts from this progress.
    int32_t CoinsAfterLoading(int32_t saved) {
        Progress progress;
        progress.gameState.currencies.emplace({CurrencyAmountSave{Coins, saved}});
        Wallet started(configs, analytics);
        started.Load(progress);
        return started.GetCount(Coins);
    }

    Engine::LogRecorder log;
    Infrastructure::ConfigProvider configs{Engine::ContentFolder("")};
    StandIns::Publisher publisher;
    std::string told;
    Engine::Subscription listening =
        publisher.OnAnalytics.Subscribe([this](const std::string& event) { told += event; });
    StandIns::StandInSdk sdk{publisher};
    Infrastructure::AnalyticSender analytics{sdk};
    std::optional<Wallet> wallet;
    std::optional<Transaction> last;
    Engine::Subscription telling;
};

TEST_F(WalletTest, KeepsTheBoundsOfACurrency) {
    struct Case {
        TransactionType action;
        int32_t amount;
        TransactionResult result;
        int32_t total;  // from 60 coins
        const char* analytics;
    };
    using enum TransactionType;
    constexpr int32_t Largest = std::numeric_limits<int32_t>::max();
    const Case cases[] = {
        {Add, 40, Success, 100, R"("SoftIncome","amount":40,"total":100,"place":"why")"},
        {Add, Largest, Success, 100, R"("SoftIncome","amount":2147483647,"total":100,"place":"why")"},
        {Add, -1, Failed, 60, ""},
        {Subtract, 60, Success, 0, R"("SoftOutcome","amount":60,"total":0,"place":"why")"},
        {Subtract, 61, InsufficientFunds, 60, ""},
        {Subtract, -5, Failed, 60, ""},
        {Set, 100, Success, 100, ""},
        {Set, 101, ExceedsMaxAmount, 60, ""},
        {Set, -1, Failed, 60, ""},
    };
    for (const Case& tried : cases) {
        SCOPED_TRACE(Engine::EnumName(tried.action) + " " + std::to_string(tried.amount));
        wallet->Set(Coins, 60, "");
        told.clear();
        TransactionResult result = tried.action == Add        ? wallet->Increase(Coins, tried.amount, "why")
                                   : tried.action == Subtract ? wallet->Decrease(Coins, tried.amount, "why")
                                                              : wallet->Set(Coins, tried.amount, "why");
        EXPECT_EQ(result, tried.result);
        EXPECT_EQ(wallet->GetCount(Coins), tried.total);
        EXPECT_EQ(wallet->IsCurrencyFull(Coins), tried.total == 100);
        EXPECT_EQ(told.empty(), *tried.analytics == 0) << told;
        EXPECT_NE(told.find(tried.analytics), std::string::npos) << told;
        // Refusals are told too.
        EXPECT_EQ(last->result, tried.result);
        EXPECT_EQ(last->amount, tried.amount);
        EXPECT_EQ(last->total, tried.total);
    }
    EXPECT_EQ(wallet->Set(Life, -2, ""), Success);
    last.reset();
    EXPECT_EQ(wallet->Increase(None, 5, ""), InvalidCurrency);
    EXPECT_FALSE(last);
}

TEST_F(WalletTest, BringsBalancesThroughASave) {
    Progress progress;
    wallet->Load(progress);  // a new player's
    ASSERT_TRUE(progress.gameState.currencies);

    wallet->Increase(Coins, 30, "");
    wallet->Set(Life, -2, "");
    wallet->Save(progress);
    Wallet next(configs, analytics);
    next.Load(progress);
    EXPECT_EQ(next.GetCount(Coins), 30);
    EXPECT_EQ(next.GetCount(Life), -2);

    EXPECT_EQ(CoinsAfterLoading(5000), 100) << "the maximum was lowered below what the player held";
    EXPECT_EQ(CoinsAfterLoading(-5), 0);
}

TEST_F(WalletTest, KeepsWhatATableDoesNotList) {
    Progress progress;
    wallet->Set(Life, 4, "");
    wallet->Save(progress);
    configs.Get<CurrencyConfig>().ReplaceData(R"({"datas": [{"currencyType": "Coins"}]})");
    Wallet without(configs, analytics);
    without.Load(progress);
    EXPECT_EQ(without.GetCount(Life), 4) << "without lives there is no game";
    without.Save(progress);
    wallet->Load(progress);
    EXPECT_EQ(wallet->GetCount(Life), 4);
}

}  // namespace
}  // namespace Features::Economy
