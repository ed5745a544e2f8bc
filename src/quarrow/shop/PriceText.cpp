#include "quarrow/shop/PriceText.h"

#include <cmath>

#include "engine/base/Text.h"
#include "engine/ui/paint/Font.h"

namespace Infrastructure::PurchaseSystem {

namespace {

// The digits of the text are those of the price, in any script and with any marks between them.
int DecimalsOf(const TNProduct& product) {
    double digits = 0;
    for (std::string_view text = product.localizedPrice; !text.empty();) {
        const char32_t character = Engine::TakeCharacter(text);
        for (char32_t zero :
             {U'0', U'\u0660', U'\u06F0', U'\u0966', U'\u09E6', U'\u1040', U'\u17E0', U'\uFF10'}) {
            if (character >= zero && character <= zero + 9) digits = digits * 10 + (character - zero);
        }
    }
    if (digits <= 0 || product.price <= 0) return 0;
    return std::clamp(static_cast<int>(std::lround(std::log10(digits / product.price))), 0, 3);
}

}  // namespace

std::string PriceOf(const TNProduct& product, const Engine::Font& font) {
    const auto letters = font.Layout(product.localizedPrice, {.rich = false});
    const bool isAnyMissing = std::ranges::count(letters->Glyphs(), 0, &Engine::TextLayout::Glyph::index) > 0;
    if (!isAnyMissing || product.currencyCode.empty()) return product.localizedPrice;
    return fmt::format("{} {:.{}f}", product.currencyCode, product.price, DecimalsOf(product));
}

std::string OldPriceOf(const TNProduct& product, int discountPercent) {
    constexpr std::string_view Digits = "0123456789";
    std::string text = product.localizedPrice;
    const size_t first = text.find_first_of(Digits);
    if (first == text.npos) return text;
    const size_t length = text.find_last_of(Digits) + 1 - first;
    const std::string number = text.substr(first, length);

    // In "1.599.000,00" the comma stands before the fraction, in "1,200" between thousands.
    const int decimals = DecimalsOf(product);
    const size_t lastMark = number.find_last_of(".,");
    const size_t mark = number.find_first_not_of(Digits);
    std::string thousands;
    if (mark != number.npos && !(decimals > 0 && mark == lastMark))
        thousands = number.substr(mark, number.find_first_of(Digits, mark) - mark);

    const float price = product.price;
    const float old = discountPercent < 100 ? price / static_cast<float>(100 - discountPercent) * 100
                                            : price + price * static_cast<float>(discountPercent / 100);
    std::string written = fmt::format("{:.{}f}", old, decimals);
    size_t end = written.size();
    if (decimals > 0) written[end -= static_cast<size_t>(decimals) + 1] = number[lastMark];
    for (; end > 3; end -= 3) written.insert(end - 3, thousands);
    return text.replace(first, length, written);
}

}  // namespace Infrastructure::PurchaseSystem
