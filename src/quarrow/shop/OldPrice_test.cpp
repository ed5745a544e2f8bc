#include "quarrow/shop/OldPrice.h"

#include <gtest/gtest.h>

namespace Infrastructure::PurchaseSystem {
namespace {

TEST(OldPrice, IsWrittenAsTheStoreWrites) {
    auto old = [](std::string text, float price, int percent) {
        return OldPriceOf({.localizedPrice = std::move(text), .price = price}, percent);
    };
    EXPECT_EQ(old("$4.99", 4.99f, 50), "$9.98");
    EXPECT_EQ(old("4,99 €", 4.99f, 150), "9,98 €");
    EXPECT_EQ(old("Rp 1.599.000,00", 1599000, 50), "Rp 3.198.000,00");
    EXPECT_EQ(old("¥980", 980, 30), "¥1400");
    EXPECT_EQ(old("₩11,000", 11000, 20), "₩13,750");
    EXPECT_EQ(old("1\u00A0990,00\u00A0₽", 1990, 0), "1\u00A0990,00\u00A0₽");
    EXPECT_EQ(old("None", 0, 50), "None");
}

}  // namespace
}  // namespace Infrastructure::PurchaseSystem
