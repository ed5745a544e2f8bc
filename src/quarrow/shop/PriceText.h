// Prices in the player's own currency, as the screens show them.
#pragma once

#include "quarrow/publisher_sdk/StoreRecords.h"

namespace Engine {
class Font;
}

namespace Infrastructure::PurchaseSystem {

// As the store writes it, or "SAR 18.99" where the typefaces lack one of its letters.
std::string PriceOf(const TNProduct& product, const Engine::Font& font);
// The price from which a discount would lead to today's, written in the same way. From 100 percent on, each
// whole hundred adds the price once more.
std::string OldPriceOf(const TNProduct& product, int discountPercent);

}  // namespace Infrastructure::PurchaseSystem
