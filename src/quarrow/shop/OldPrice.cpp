#include "quarrow/shop/OldPrice.h"

#include <fmt/format.h>

#include <string_view>

namespace Infrastructure::PurchaseSystem {

std::string OldPriceOf(const TNProduct& product, int discountPercent) {
    constexpr std::string_view Digits = "0123456789";
    std::string text = product.localizedPrice;
    const size_t first = text.find_first_of(Digits);
    if (first == text.npos) return text;
    const size_t length = text.find_last_of(Digits) + 1 - first;
    const std::string number = text.substr(first, length);

    // In "1.599.000,00" the comma stands before the fraction, in "1,200" between thousands.
    const size_t lastMark = number.find_last_of(".,");
    const bool hasFraction = lastMark != number.npos && number.size() - lastMark <= 3;
    const size_t mark = number.find_first_not_of(Digits);
    std::string thousands;
    if (mark != number.npos && !(hasFraction && mark == lastMark))
        thousands = number.substr(mark, number.find_first_of(Digits, mark) - mark);

    const float price = product.price;
    const float old = discountPercent < 100 ? price / static_cast<float>(100 - discountPercent) * 100
                                            : price + price * static_cast<float>(discountPercent / 100);
    std::string written = fmt::format("{:.{}f}", old, hasFraction ? 2 : 0);
    size_t end = written.size();
    if (hasFraction) written[end -= 3] = number[lastMark];
    for (; end > 3; end -= 3) written.insert(end - 3, thousands);
    return text.replace(first, length, written);
}

}  // namespace Infrastructure::PurchaseSystem
