#include "stand_ins/publisher_sdk/StandInStore.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/tasks/Completion.h"

namespace StandIns {

using namespace Infrastructure;

namespace {

constexpr float AnswerSeconds = 0.3f, LateSeconds = 20;

}  // namespace

constexpr auto StandInStore::Sale::Fields() {
    using Engine::Field;
    return Engine::FieldList(Field("product", &Sale::product), Field("transaction", &Sale::transaction),
                             Field("isForGood", &Sale::isForGood), Field("isPending", &Sale::isPending),
                             Field("losesConfirmation", &Sale::losesConfirmation),
                             Field("isToldAgain", &Sale::isToldAgain));
}
constexpr auto StandInStore::Memory::Fields() {
    using Engine::Field;
    return Engine::FieldList(Field("paidCount", &Memory::paidCount), Field("paid", &Memory::paid),
                             Field("waiting", &Memory::waiting), Field("owned", &Memory::owned),
                             Field("wasAskedForRating", &Memory::wasAskedForRating));
}

StandInStore::StandInStore(std::string file, const Engine::DeviceClock* clock)
    : file_(std::move(file)), clock_(clock) {
    if (file_.empty()) return;
    try {
        std::stringstream text;
        if (std::ifstream file(file_); file && text << file.rdbuf())
            memory_ = Engine::FromJson<Memory>(text.str());
    } catch (const std::exception& error) {
        Engine::Log::Error("[StandInStore] It begins anew, as {} can't be read: {}", file_, error.what());
    }
}

void StandInStore::Remember() const {
    if (file_.empty()) return;
    if (!(std::ofstream(file_ + "_new") << Engine::ToJson(memory_)).flush() ||
        std::rename((file_ + "_new").c_str(), file_.c_str()) != 0)
        Engine::Log::Error("[StandInStore] {} can't be written, so purchases are lost when the program ends.",
                           file_);
}

void StandInStore::Approve(Sale& sale) {
    sale.isPending = false;
    if (sale.isForGood && std::ranges::count(memory_.owned, sale.product) == 0)
        memory_.owned.push_back(sale.product);
}

void StandInStore::AskForRating() {
    memory_.wasAskedForRating = true;
    Remember();
}

void StandInStore::Deliver() {
    for (Sale& sale : memory_.waiting) Approve(sale);
    Remember();
    OnPurchaseReceived.Raise();
}

Engine::Task<> StandInStore::OpenAsync() {
    const StoreMood mood = mood_;
    if (mood == StoreMood::silent) co_await Engine::Completion<>().Wait();
    co_await Engine::UnscaledSeconds(mood == StoreMood::late ? LateSeconds : AnswerSeconds);
    if (mood == StoreMood::network) throw TNBillingError(TNBillingErrorType::NoInternet, "No connection.");
    if (mood == StoreMood::error) throw TNBillingError(TNBillingErrorType::Unknown, "The store failed.");
}

Engine::Task<TNPurchasedProduct> StandInStore::SellAsync(TNProductInfo product) {
    using enum TNBillingErrorType;
    const StoreMood mood = std::exchange(mood_, StoreMood::success);
    const bool isHeld = std::ranges::any_of(memory_.waiting, [&product](const Sale& sale) {
        return sale.product == product.id && !sale.isPending;
    });
    const bool isRefused =
        isHeld || mood == StoreMood::cancel || mood == StoreMood::error || mood == StoreMood::network;
    TNPurchasedProduct purchase;
    if (!isRefused) {
        // The date keeps two stores apart that know of one saved game.
        const std::string date = clock_ ? clock_->UtcNow().ToIso8601() : "";
        Sale& sale = memory_.waiting.emplace_back(
            Sale{.product = product.id,
                 .transaction = fmt::format("{}#{}", date, ++memory_.paidCount),
                 .isForGood = product.type == TNProductType::NonConsumable,
                 .isPending = mood == StoreMood::pending,
                 .losesConfirmation = mood == StoreMood::unconfirmed || HasWhim(0.3f),
                 .isToldAgain = mood == StoreMood::twice || HasWhim(0.3f)});
        ++memory_.paid[sale.product];
        if (!sale.isPending) Approve(sale);
        purchase = Describe(sale);
        Remember();
    }
    // The player has paid by now, even if no answer arrives.
    if (mood == StoreMood::silent) co_await Engine::Completion<>().Wait();
    co_await Engine::UnscaledSeconds(mood == StoreMood::late ? LateSeconds : AnswerSeconds);
    if (isHeld) throw TNBillingError(Unknown, "It is owned, as the last purchase of it isn't confirmed.");
    if (mood == StoreMood::cancel) throw TNBillingError(UserCancelled, "The player went back.");
    if (mood == StoreMood::error) throw TNBillingError(Unknown, "The store failed.");
    if (mood == StoreMood::network) throw TNBillingError(NoInternet, "No connection.");
    if (mood == StoreMood::pending) throw TNBillingError(PurchaseIsPending, "Somebody has to approve it.");
    co_return purchase;
}

TNPurchasedProduct StandInStore::Describe(const Sale& sale) {
    return {.id = sale.product,
            .transactionId = sale.transaction,
            .purchaseToken = HasWhim(0.3f) ? "" : "token of " + sale.transaction};
}

Engine::Task<> StandInStore::ConfirmAsync(TNPurchasedProduct purchase) {
    if (mood_ == StoreMood::silent) co_await Engine::Completion<>().Wait();
    auto sale = std::ranges::find(memory_.waiting, purchase.transactionId, &Sale::transaction);
    if (sale == memory_.waiting.end()) co_return;
    if (std::exchange(sale->losesConfirmation, false)) {
        // It will tell of it again.
    } else if (std::exchange(sale->isToldAgain, false)) {
        OnPurchaseReceived.Raise();
    } else {
        memory_.waiting.erase(sale);
    }
    Remember();
}

StandInStore::Purchases StandInStore::NonConfirmed() {
    Purchases purchases;
    if (HasWhim(0.2f)) return purchases;
    for (const Sale& sale : memory_.waiting) {
        if (!sale.isPending) purchases.push_back(Describe(sale));
    }
    return purchases;
}

}  // namespace StandIns
