// What the player owns of each currency. Every change goes through here: it keeps the currency's bounds,
// tells analytics, and then raises OnChange. A refusal changes nothing and is told like a
// success; callers that must not fail ask IsEnough first.
//
//     if (wallet.Decrease(CurrencyType::Coins, price, Reason::Out::BoosterBuy) == TransactionResult::Success)
//         AddBooster();
#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/wallet/CurrencyConfig.h"
#include "quarrow/economy/wallet/Reason.h"

namespace Infrastructure {
class AnalyticSender;
class ConfigProvider;
}  // namespace Infrastructure

namespace Features::Economy {

ENGINE_ENUM(TransactionType, int32_t, Add = 0, Subtract = 1, Set = 2);
ENGINE_ENUM(TransactionResult, int32_t, Success = 0, InsufficientFunds = 1, InvalidCurrency = 2,
            ExceedsMaxAmount = 3, Failed = 4);

struct Transaction {
    TransactionType action{};
    TransactionResult result{};
    CurrencyType currency{};
    int32_t amount = 0;  // as asked for, also where only a part fitted
    int32_t total = 0;   // afterwards
    std::string reason;
    bool updateHud = false;   // the HUD shows the new balance
    bool isAnimated = false;  // and makes something of it
};

class Wallet final : public Infrastructure::ISavable, public Infrastructure::IStateReporter {
public:
    Wallet(const Infrastructure::ConfigProvider& configProvider, Infrastructure::AnalyticSender& analytics);

    Engine::Event<const Transaction&> OnChange;

    // A currency that the wallet does not hold counts 0 and refuses every change with InvalidCurrency,
    // without a notice.
    int32_t GetCount(CurrencyType currencyType) const;
    bool IsEnough(CurrencyType currencyType, int32_t amount) const {
        return GetCount(currencyType) >= amount;
    }
    bool IsCurrencyFull(CurrencyType currencyType) const;
    // The most that can be held of it.
    int32_t GetMaxCount(CurrencyType currencyType) const;
    bool IsCurrencyExists(CurrencyType currencyType) const { return Find(currencyType) != nullptr; }
    // The balance to follow; null for one that is not held.
    const Engine::ReactiveProperty<int32_t>* GetCurrencyObservable(CurrencyType currencyType) const;

    // What does not fit below the maximum is lost.
    TransactionResult Increase(CurrencyType currencyType, int32_t amount, std::string reason,
                               bool updateHud = true, bool isAnimated = true) {
        return Apply(
            {TransactionType::Add, {}, currencyType, amount, 0, std::move(reason), updateHud, isAnimated});
    }
    TransactionResult Decrease(CurrencyType currencyType, int32_t amount, std::string reason,
                               bool updateHud = true, bool isAnimated = true) {
        return Apply({TransactionType::Subtract,
                      {},
                      currencyType,
                      amount,
                      0,
                      std::move(reason),
                      updateHud,
                      isAnimated});
    }
    TransactionResult Set(CurrencyType currencyType, int32_t amount, std::string reason,
                          bool updateHud = true, bool isAnimated = true) {
        return Apply(
            {TransactionType::Set, {}, currencyType, amount, 0, std::move(reason), updateHud, isAnimated});
    }

    void Load(Infrastructure::Progress& progress) override;
    void Save(Infrastructure::Progress& progress) override;
    void ReportState(Engine::JsonWriter& json) const override;

private:
    struct Currency {
        CurrencyData row;  // as it was when the game started
        std::unique_ptr<Engine::ReactiveProperty<int32_t>> amount;
    };

    const Currency* Find(CurrencyType currencyType) const;
    static TransactionResult Change(const Currency& currency, TransactionType action, int32_t amount);
    TransactionResult Apply(Transaction transaction);

    Infrastructure::AnalyticSender& analytics_;
    std::vector<Currency> currencies_;  // in the table's order
    // Balances of currencies that the table no longer lists, kept in case it does again.
    std::vector<CurrencyAmountSave> unlisted_;
};

}  // namespace Features::Economy
