#include "quarrow/shop/PriceText.h"

#include <gtest/gtest.h>

#include "quarrow/toolkit/ui/TestStage.h"

namespace Infrastructure::PurchaseSystem {
namespace {

TEST(PriceText, HasNoEmptyBoxes) {
    auto shown = [](std::string text, float price, std::string currency) {
        return PriceOf(
            {.localizedPrice = std::move(text), .price = price, .currencyCode = std::move(currency)},
            TestStage::GameFont());
    };
    for (const char* text : {"$4.99", "4,99 €", "1\u00A0990,00 ₽", "¥980", "₩11,000", "฿35.00", "₺49,99",
                             "1\u202F599,00\u00A0€", "CHF\u00A05.00", "zł 9,99", "Kč 49", "₫25.000",
                             "R$ 9,90", "₪9.90", "₦900", "₱99", "\u200F9.90\u00A0₪", "₹89.00"})
        EXPECT_EQ(shown(text, 1, "XXX"), text);
    EXPECT_EQ(shown("١٨٫٩٩ ر.س.", 18.99f, "SAR"), "SAR 18.99");
    EXPECT_EQ(shown("￥1,500", 1500, "JPY"), "JPY 1500");
    EXPECT_EQ(shown("١٫٢٥٠ د.ك.", 1.25f, "KWD"), "KWD 1.250");
    EXPECT_EQ(shown("199,99 грн.", 199.99f, "UAH"), "UAH 199.99");
}

TEST(PriceText, MakesUpOldPricesAsTheStoreWrites) {
    auto old = [](std::string text, float price, int percent) {
        return OldPriceOf({.localizedPrice = std::move(text), .price = price}, percent);
    };
    EXPECT_EQ(old("$4.99", 4.99f, 50), "$9.98");
    EXPECT_EQ(old("4,99 €", 4.99f, 150), "9,98 €");
    EXPECT_EQ(old("Rp 1.599.000,00", 1599000, 50), "Rp 3.198.000,00");
    EXPECT_EQ(old("¥980", 980, 30), "¥1400");
    EXPECT_EQ(old("₩11,000", 11000, 20), "₩13,750");
    EXPECT_EQ(old("1\u00A0990,00\u00A0₽", 1990, 0), "1\u00A0990,00\u00A0₽");
    EXPECT_EQ(old("KWD 1.250", 1.25f, 50), "KWD 2.500");
    EXPECT_EQ(old("None", 0, 50), "None");
}

}  // namespace
}  // namespace Infrastructure::PurchaseSystem
