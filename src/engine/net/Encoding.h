// Bytes as text and back, digests, compression, and the pieces of an address. Everything here takes what
// comes from outside: malformed input is an error, never a guess.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Text.h"

namespace Engine {

std::string ToHex(std::string_view bytes);
// The standard alphabet, padded.
std::string ToBase64(std::string_view bytes);
// Empty when the text is not padded base64.
std::optional<std::string> FromBase64(std::string_view text);

// Digests as raw bytes.
std::string Md5(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string HmacSha256(std::string_view key, std::string_view bytes);
// From the system's secure source.
std::string RandomBytes(size_t count);
// "3f0c1b9a-....": a random identifier (version 4) made of 16 bytes.
std::string ToUuid(std::string_view bytes);

std::string GzipCompress(std::string_view bytes);
// Unpacks gzip, zlib or raw deflate. Throws std::runtime_error for damaged data and for more than `limit`
// bytes.
std::string Decompress(std::string_view bytes, size_t limit = 64 << 20);

// Everything but letters, digits, "-", ".", "_" and "~" becomes %XX of its UTF-8 bytes.
std::string EscapeDataString(std::string_view text);
// Empty when an escape is broken.
std::optional<std::string> UnescapeDataString(std::string_view text);

bool IsValidUtf8(std::string_view text);

struct UrlParts {
    std::string scheme;
    std::string host;
    int port = 0;       // that of the scheme when the address names none
    std::string path;   // begins with "/"
    std::string query;  // without "?"
};
// Empty for anything but "scheme://host[:port][/path][?query]".
std::optional<UrlParts> SplitUrl(std::string_view url);

}  // namespace Engine
