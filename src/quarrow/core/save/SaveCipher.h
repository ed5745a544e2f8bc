// The save file's encryption: AES-128 in CBC mode over the UTF-16 form of the text, a fresh vector for each
// text. The result is one line, "<vector>.<cipher text>", both in Base64. It keeps curious players out,
// nothing more: the key comes from a seed text that is part of the build.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Infrastructure {

class SaveCipher {
public:
    explicit SaveCipher(std::string_view seed);

    std::string Encrypt(std::string_view text) const;
    // Nothing when the text was not made by Encrypt with the same seed.
    std::optional<std::string> Decrypt(std::string_view text) const;

private:
    std::array<uint8_t, 16> key_;
};

}  // namespace Infrastructure
