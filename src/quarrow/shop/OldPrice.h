// The price from which a discount would lead to today's, written as the store writes that one.
#pragma once

#include "quarrow/publisher_sdk/StoreRecords.h"

namespace Infrastructure::PurchaseSystem {

// From 100 percent on, each whole hundred adds the price once more.
std::string OldPriceOf(const TNProduct& product, int discountPercent);

}  // namespace Infrastructure::PurchaseSystem
