// What the game and the phone's store say to each other, through the publisher's SDK.
#pragma once

#include <stdexcept>
#include <string>

#include "engine/base/Enum.h"

namespace Infrastructure {

ENGINE_ENUM(TNProductType, int32_t, Consumable = 0, NonConsumable = 1, Subscription = 2);
ENGINE_ENUM(TNBillingErrorType, int32_t, Unknown = 0, NoInternet = 2, UserCancelled = 3,
            PurchaseInProgress = 6, PurchaseIsPending = 7);

struct TNProductInfo {
    std::string id;
    TNProductType type{};
};

struct TNProduct {
    std::string id;
    std::string localizedPrice;  // as the player reads it
    float price = 0;
    std::string currencyCode;  // of three letters
};

struct TNPurchasedProduct {
    std::string id;
    // Either tells two purchases of one product apart. Not every store gives both.
    std::string transactionId;
    std::string purchaseToken;
};

class TNBillingError : public std::runtime_error {
public:
    TNBillingError(TNBillingErrorType type, const std::string& message)
        : std::runtime_error(message), type_(type) {}
    TNBillingErrorType Type() const { return type_; }

private:
    TNBillingErrorType type_;
};

}  // namespace Infrastructure
