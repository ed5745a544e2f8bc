#include "quarrow/core/utilities/Utils.h"

#include <cmath>

#include "engine/net/Encoding.h"

namespace Infrastructure::Utils {

std::string GenerateUniqueId(Engine::Random& random) {
    std::string bytes;
    while (bytes.size() < 16) bytes += static_cast<char>(random.Next() >> 24);
    return Engine::ToUuid(bytes);
}

std::string GetSpaceSeparatedNumberString(double number) {
    std::string text = std::to_string(std::llround(number));
    size_t firstDigit = text[0] == '-' ? 1 : 0;
    for (size_t end = text.size(); end > firstDigit + 3;) text.insert(end -= 3, 1, ' ');
    return text;
}

}  // namespace Infrastructure::Utils
