// What all who speak with the phone's store need: an offer is a product there, and silence counts as a missing
// connection.
#pragma once

#include <algorithm>
#include <cctype>
#include <optional>
#include <string>

#include "engine/tasks/TaskLoop.h"
#include "quarrow/shop/InAppConfig.h"

namespace Infrastructure::PurchaseSystem {

inline TNProductInfo ProductOf(const InAppData& offer) {
    return {Engine::EnumName(offer.id), offer.productType};
}

// Stores may write a product in capitals. Nothing for what is not sold here.
inline std::optional<OfferId> OfferOf(std::string product) {
    std::ranges::transform(product, product.begin(), [](unsigned char c) { return std::tolower(c); });
    return Engine::EnumFromName<OfferId>(product);
}

template <class T>
Engine::Task<T> InTime(Engine::Task<T> answer, float seconds = 30) {
    co_await Engine::Until([&] { return answer.IsDone(); }, seconds);
    if (!answer.IsDone()) throw TNBillingError(TNBillingErrorType::NoInternet, "The store doesn't answer.");
    co_return answer.Result();
}

}  // namespace Infrastructure::PurchaseSystem
