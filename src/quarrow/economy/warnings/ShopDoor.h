// The way into the shop for features that the shop itself is built on. They call it when the player is short
// of coins:
//
//     shopDoor_.HandleNotEnough(CurrencyType::Coins, ShopOpenSource::BoosterBuyPopup);
//
// The shop opens over what is there; where it has nothing to sell, the player reads what is missing.
#pragma once

#include <functional>
#include <string>

#include "quarrow/economy/warnings/WarningService.h"

namespace Features::ShopUi {

class ShopDoor final {
public:
    explicit ShopDoor(const Level::WarningService& warningService) : warningService_(warningService) {}

    struct Shop {
        std::function<bool()> isOpen;  // has something to sell
        // False when it shows already.
        std::function<bool(const std::string& source, bool isOverPopup)> enter;
    };
    void SetShop(Shop shop) { shop_ = std::move(shop); }

    bool IsOpen() const { return shop_.isOpen && shop_.isOpen(); }
    void Enter(const std::string& source) const {
        if (IsOpen()) shop_.enter(source, false);
    }
    void HandleNotEnough(Economy::CurrencyType currency, const std::string& source) const {
        const bool isSoldHere = currency == Economy::CurrencyType::Coins && IsOpen();
        if (!isSoldHere || !shop_.enter(source, true)) warningService_.ShowNotEnough(currency, {0, 0}, true);
    }

private:
    const Level::WarningService& warningService_;
    Shop shop_;
};

}  // namespace Features::ShopUi
