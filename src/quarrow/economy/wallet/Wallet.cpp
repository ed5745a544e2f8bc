#include "quarrow/economy/wallet/Wallet.h"

#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"

namespace Features::Economy {

Wallet::Wallet(const Infrastructure::ConfigProvider& configProvider,
               Infrastructure::AnalyticSender& analytics)
    : analytics_(analytics) {
    for (const CurrencyData& row : configProvider.Get<CurrencyConfig>().Items()) {
        if (!Find(row.currencyType))
            currencies_.push_back({row, std::make_unique<Engine::ReactiveProperty<int32_t>>()});
    }
}

const Wallet::Currency* Wallet::Find(CurrencyType currencyType) const {
    auto found = std::ranges::find(currencies_, currencyType,
                                   [](const Currency& held) { return held.row.currencyType; });
    return found == currencies_.end() ? nullptr : &*found;
}

int32_t Wallet::GetCount(CurrencyType currencyType) const {
    const Currency* currency = Find(currencyType);
    return currency ? currency->amount->Value() : 0;
}

bool Wallet::IsCurrencyFull(CurrencyType currencyType) const {
    const Currency* currency = Find(currencyType);
    return currency && currency->amount->Value() == currency->row.maxAmount;
}

int32_t Wallet::GetMaxCount(CurrencyType currencyType) const {
    const Currency* currency = Find(currencyType);
    return currency ? currency->row.maxAmount : 0;
}

const Engine::ReactiveProperty<int32_t>* Wallet::GetCurrencyObservable(CurrencyType currencyType) const {
    const Currency* currency = Find(currencyType);
    return currency ? currency->amount.get() : nullptr;
}

TransactionResult Wallet::Change(const Currency& currency, TransactionType action, int32_t amount) {
    using enum TransactionResult;
    int64_t balance = currency.amount->Value(), max = currency.row.maxAmount;
    if (action == TransactionType::Set) {
        if (amount < 0 && !currency.row.canGoNegative) return Failed;
        if (amount > max) return ExceedsMaxAmount;
        balance = amount;
    } else {
        // Neither a negative income nor a negative price: it would turn one into the other.
        if (amount < 0) return Failed;
        if (action == TransactionType::Subtract && balance < amount) return InsufficientFunds;
        balance = action == TransactionType::Subtract ? balance - amount : std::min(balance + amount, max);
    }
    currency.amount->SetValue(static_cast<int32_t>(balance));
    return Success;
}

TransactionResult Wallet::Apply(Transaction transaction) {
    const Currency* currency = Find(transaction.currency);
    if (!currency) return TransactionResult::InvalidCurrency;
    transaction.result = Change(*currency, transaction.action, transaction.amount);
    transaction.total = currency->amount->Value();
    if (transaction.result == TransactionResult::Success) {
        if (transaction.action == TransactionType::Add)
            analytics_.SendSoftIncome(transaction.amount, transaction.total, transaction.reason, "");
        if (transaction.action == TransactionType::Subtract)
            analytics_.SendSoftOutcome(transaction.amount, transaction.total, transaction.reason, "");
    }
    OnChange.Raise(transaction);
    return transaction.result;
}

void Wallet::Load(Infrastructure::Progress& progress) {
    if (!progress.gameState.currencies) {
        Save(progress);
        return;
    }
    unlisted_.clear();
    for (const CurrencyAmountSave& saved : *progress.gameState.currencies) {
        if (saved.currencyType == CurrencyType::None) continue;
        if (const Currency* currency = Find(saved.currencyType)) {
            // The maximum may have been lowered since.
            Change(*currency, TransactionType::Set, std::min(saved.amount, currency->row.maxAmount));
        } else {
            unlisted_.push_back(saved);
        }
    }
}

void Wallet::Save(Infrastructure::Progress& progress) {
    std::vector<CurrencyAmountSave> saved;
    for (const Currency& currency : currencies_)
        saved.push_back({currency.row.currencyType, currency.amount->Value()});
    saved.insert(saved.end(), unlisted_.begin(), unlisted_.end());
    progress.gameState.currencies = std::move(saved);
}

void Wallet::ReportState(Engine::JsonWriter& json) const {
    json.Name("balances").BeginObject();
    for (const Currency& currency : currencies_)
        json.Name(Engine::EnumName(currency.row.currencyType)).Value(currency.amount->Value());
    json.EndObject();
}

}  // namespace Features::Economy
