#include "quarrow/core/save/SaveCipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/base/Random.h"
#include "engine/net/Encoding.h"

namespace Infrastructure {
namespace {

using Bytes = std::vector<uint8_t>;

void AppendUnit(Bytes& out, uint32_t unit) {
    out.push_back(static_cast<uint8_t>(unit & 255));
    out.push_back(static_cast<uint8_t>(unit >> 8));
}

// The save's text was written by us and is valid UTF-8; other bytes are taken one by one.
Bytes ToUtf16(std::string_view text) {
    Bytes out;
    out.reserve(text.size() * 2);
    for (size_t i = 0; i < text.size();) {
        auto byte = static_cast<uint8_t>(text[i]);
        size_t length = byte < 0x80 ? 1 : byte >= 0xF0 ? 4 : byte >= 0xE0 ? 3 : byte >= 0xC0 ? 2 : 1;
        uint32_t code = length == 1 ? byte : byte & (0xFF >> (length + 1));
        if (i + length > text.size()) length = 1;
        for (size_t k = 1; k < length; ++k) code = code << 6 | (static_cast<uint8_t>(text[i + k]) & 0x3F);
        i += length;
        if (code >= 0x10000) {
            AppendUnit(out, 0xD800 + ((code - 0x10000) >> 10));
            AppendUnit(out, 0xDC00 + ((code - 0x10000) & 0x3FF));
        } else {
            AppendUnit(out, code);
        }
    }
    return out;
}

void AppendUtf8(std::string& out, uint32_t code) {
    auto put = [&](uint32_t byte) { out += static_cast<char>(byte); };
    if (code < 0x80) {
        put(code);
    } else if (code < 0x800) {
        put(0xC0 | code >> 6), put(0x80 | (code & 0x3F));
    } else if (code < 0x10000) {
        put(0xE0 | code >> 12), put(0x80 | (code >> 6 & 0x3F)), put(0x80 | (code & 0x3F));
    } else {
        put(0xF0 | code >> 18), put(0x80 | (code >> 12 & 0x3F)), put(0x80 | (code >> 6 & 0x3F)),
            put(0x80 | (code & 0x3F));
    }
}

std::string FromUtf16(const Bytes& bytes) {
    std::string out;
    for (size_t i = 0; i + 1 < bytes.size(); i += 2) {
        uint32_t code = bytes[i] | bytes[i + 1] << 8;
        if (code >= 0xD800 && code < 0xDC00 && i + 3 < bytes.size()) {
            uint32_t low = bytes[i + 2] | bytes[i + 3] << 8;
            code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
            i += 2;
        }
        AppendUtf8(out, code);
    }
    return out;
}

std::string ToBase64(const Bytes& bytes) {
    return Engine::ToBase64({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

const uint8_t* BytesOf(const std::string& text) {
    return reinterpret_cast<const uint8_t*>(text.data());
}

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

}  // namespace

SaveCipher::SaveCipher(std::string_view seed) {
    int32_t sum = 0;
    for (char c : seed) sum = static_cast<int32_t>(static_cast<uint32_t>(sum) + static_cast<uint8_t>(c));
    Engine::Random random(static_cast<uint32_t>(sum));
    for (uint8_t& byte : key_) byte = static_cast<uint8_t>(random.Next());
}

std::string SaveCipher::Encrypt(std::string_view text) const {
    Bytes vector(16);
    if (RAND_bytes(vector.data(), 16) != 1) throw std::runtime_error("the system gives no random bytes");
    Bytes plain = ToUtf16(text);
    Bytes cipher(plain.size() + 16);
    int length = 0, rest = 0;
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    if (EVP_EncryptInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, key_.data(), vector.data()) != 1 ||
        EVP_EncryptUpdate(context.get(), cipher.data(), &length, plain.data(),
                          static_cast<int>(plain.size())) != 1 ||
        EVP_EncryptFinal_ex(context.get(), cipher.data() + length, &rest) != 1) {
        throw std::runtime_error("the save text can't be encrypted");
    }
    cipher.resize(static_cast<size_t>(length + rest));
    return ToBase64(vector) + "." + ToBase64(cipher);
}

std::optional<std::string> SaveCipher::Decrypt(std::string_view text) const {
    size_t point = text.find('.');
    if (point == std::string_view::npos) return std::nullopt;
    auto vector = Engine::FromBase64(text.substr(0, point));
    auto cipher = Engine::FromBase64(text.substr(point + 1));
    if (!vector || vector->size() != 16 || !cipher) return std::nullopt;
    Bytes plain(cipher->size() + 16);
    int length = 0, rest = 0;
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    if (EVP_DecryptInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, key_.data(), BytesOf(*vector)) != 1 ||
        EVP_DecryptUpdate(context.get(), plain.data(), &length, BytesOf(*cipher),
                          static_cast<int>(cipher->size())) != 1 ||
        EVP_DecryptFinal_ex(context.get(), plain.data() + length, &rest) != 1) {
        return std::nullopt;
    }
    plain.resize(static_cast<size_t>(length + rest));
    return FromUtf16(plain);
}

}  // namespace Infrastructure
