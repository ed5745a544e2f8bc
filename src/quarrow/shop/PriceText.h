// Prices in the player's own currency, as the screens show them.
#pragma once

#include "quarrow/publisher_sdk/StoreRecords.h"

namespace Engine {
class Font;
}

namespace Infrastructure::PurchaseSystem {

// As the store writes it, or "SAR 18.99" where the typefaces lack one of its letters.
std::string PriceOf(const TNProduct& product, const Engine::Font& font);
// The price before a discount that led to today's, written in the same way. 100 percent or more can't be a
// discount: then each whole hundred adds today's price once more.
std::string OldPriceOf(const TNProduct& product, int discountPercent);

}  // namespace Infrastructure::PurchaseSystem
