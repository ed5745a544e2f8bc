/*
 * Turns bytes into text forms and back, computes digests and signatures with OpenSSL, packs and
 * unpacks with zlib, and takes URLs apart. The functions share no state and can be called in any
 * order. Text that cannot be decoded or split gives nullopt, which the caller must check, while
 * damaged compressed data and refused digests or random bytes throw. Digests, signatures and
 * random bytes are raw bytes, so they need ToHex or ToBase64 before they can stand in text.
 */
#include "engine/net/Encoding.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <charconv>

namespace Engine {
namespace {

// Takes both cases, so 'F' and 'f' are both 15; -1 marks anything else.
int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    return c >= 'A' && c <= 'F' ? c - 'A' + 10 : c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    // Room for the largest digest OpenSSL has; size then tells how much was used, 16 bytes for MD5
    // and 32 for SHA-256.
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr) != 1) {
        throw std::runtime_error("no digest could be computed");
    }
    return std::string(reinterpret_cast<char*>(digest), size);
}

// Window bits of zlib: 15 + 32 finds gzip and zlib by their headers, -15 is bare deflate.
std::optional<std::string> Inflate(std::string_view bytes, int windowBits, size_t limit) {
    z_stream stream{};
    if (inflateInit2(&stream, windowBits) != Z_OK) throw std::runtime_error("no memory to unpack with");
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    std::string result;
    char chunk[16384];
    int status = Z_OK;
    // The limit is checked after each chunk, so a small input that unpacks to a huge one costs at
    // most 16384 bytes beyond it. Input that ends early makes inflate report an error, which also
    // ends the loop.
    while (status == Z_OK && result.size() <= limit) {
        stream.next_out = reinterpret_cast<Bytef*>(chunk);
        stream.avail_out = sizeof chunk;
        status = inflate(&stream, Z_NO_FLUSH);
        result.append(chunk, sizeof chunk - stream.avail_out);
    }
    inflateEnd(&stream);
    // Comes after inflateEnd, so that throwing does not leak zlib's memory. Exactly limit bytes
    // are still allowed.
    if (result.size() > limit) throw std::runtime_error(fmt::format("unpacks to more than {} bytes", limit));
    // No exception here, so that Decompress can try another format.
    if (status != Z_STREAM_END) return std::nullopt;
    return result;
}

}  // namespace

std::string ToHex(std::string_view bytes) {
    static constexpr char Digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    // As unsigned char, since a negative value would give an index outside Digits.
    for (unsigned char byte : bytes) {
        text += Digits[byte >> 4];
        text += Digits[byte & 15];
    }
    return text;
}

std::string ToBase64(std::string_view bytes) {
    // Four characters for every three bytes begun: 4 bytes give (4 + 2) / 3 * 4 = 8.
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    // Also writes a closing zero, which falls on the string's own terminator.
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                    reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    if (text.empty()) return std::string();
    size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    auto known = [](char c) {
        return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '+' ||
               c == '/';
    };
    // Checked beforehand because EVP_DecodeBlock trims white space at the ends, and the size
    // worked out below counts on every character being a digit or closing padding.
    if (!std::all_of(text.begin(), text.end() - static_cast<ptrdiff_t>(padding), known)) return std::nullopt;
    std::string bytes(text.size() / 4 * 3, '\0');
    int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    if (size < 0) return std::nullopt;
    // The decoder turns padding into zero bytes: "TQ==" comes out as three bytes, of which two are
    // cut to leave "M".
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string Md5(std::string_view bytes) {
    return Digest(EVP_md5(), bytes);
}
std::string Sha256(std::string_view bytes) {
    return Digest(EVP_sha256(), bytes);
}

std::string HmacSha256(std::string_view key, std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
              reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest, &size)) {
        throw std::runtime_error("no signature could be computed");
    }
    return std::string(reinterpret_cast<char*>(digest), size);
}

std::string RandomBytes(size_t count) {
    std::string bytes(count, '\0');
    // Anything but 1 is a failure; without the throw the caller would take a string of zeros for
    // random bytes.
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1) {
        throw std::runtime_error("the system gives no random bytes");
    }
    return bytes;
}

std::string ToUuid(std::string_view bytes) {
    // Uses the first 16 bytes; a shorter input is filled up with zeros.
    std::string raw(bytes.substr(0, 16));
    raw.resize(16);
    // Sets the marks of a version 4 UUID and keeps the other bits: 0xff becomes 0x4f here and 0xbf
    // in byte 8.
    raw[6] = static_cast<char>((raw[6] & 0x0f) | 0x40);
    raw[8] = static_cast<char>((raw[8] & 0x3f) | 0x80);
    std::string text = ToHex(raw);
    // Each position counts the dashes already put in, so the order matters; the groups become 8,
    // 4, 4, 4 and 12 digits.
    for (size_t at : {8, 13, 18, 23}) text.insert(at, "-");
    return text;
}

std::string GzipCompress(std::string_view bytes) {
    z_stream stream{};
    // Adding 16 to the window bits asks for a gzip header and trailer.
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY) != Z_OK) {
        throw std::runtime_error("no memory to compress with");
    }
    // The upper bound for this input, so a single deflate call with Z_FINISH has room for it all;
    // the string is cut to the true length afterwards.
    std::string result(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = static_cast<uInt>(result.size());
    deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    deflateEnd(&stream);
    return result;
}

std::string Decompress(std::string_view bytes, size_t limit) {
    // Bare deflate has no header or checksum to know it by, so it is tried only after the formats
    // that have them.
    if (auto text = Inflate(bytes, 15 + 32, limit)) return *text;
    if (auto text = Inflate(bytes, -15, limit)) return *text;
    throw std::runtime_error("damaged compressed data");
}

std::string EscapeDataString(std::string_view text) {
    static constexpr char Digits[] = "0123456789ABCDEF";
    std::string escaped;
    escaped.reserve(text.size());
    for (unsigned char c : text) {
        bool plain = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '-' ||
                     c == '.' || c == '_' || c == '~';
        if (plain) {
            escaped += static_cast<char>(c);
        } else {
            // Works byte by byte, so a space becomes "%20" and a two-byte UTF-8 letter becomes two
            // such groups.
            escaped += {'%', Digits[c >> 4], Digits[c & 15]};
        }
    }
    return escaped;
}

// A plus sign stays a plus sign. The result may be any bytes, so whether it is UTF-8 is a separate
// question for IsValidUtf8.
std::optional<std::string> UnescapeDataString(std::string_view text) {
    std::string plain;
    plain.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            plain += text[i];
            continue;
        }
        // Both digits must be there, so a text ending in "%4" is refused.
        if (i + 2 >= text.size()) return std::nullopt;
        int high = HexDigit(text[i + 1]), low = HexDigit(text[i + 2]);
        if (high < 0 || low < 0) return std::nullopt;
        plain += static_cast<char>(high * 16 + low);
        // Skips the two digits; the loop itself steps over the percent sign. "%2B" gives 2 * 16 +
        // 11 = 43, a plus sign.
        i += 2;
    }
    return plain;
}

bool IsValidUtf8(std::string_view text) {
    while (!text.empty()) {
        size_t length = Utf8Length(text);
        // Must stop here, as removing nothing would loop forever.
        if (length == 0) return false;
        text.remove_prefix(length);
    }
    return true;
}

std::optional<UrlParts> SplitUrl(std::string_view url) {
    size_t colon = url.find("://");
    if (colon == std::string_view::npos || colon == 0) return std::nullopt;
    UrlParts parts;
    parts.scheme = url.substr(0, colon);
    url.remove_prefix(colon + 3);

    size_t end = std::min(url.find_first_of("/?#"), url.size());
    std::string_view authority = url.substr(0, end);
    // Leaves out the fragment. Without a '#' the count is merely far too large, and substr stops
    // at the end.
    std::string_view rest = url.substr(end, url.find('#') - end);
    // A user name or password before the host is refused, not dropped.
    if (authority.find('@') != std::string_view::npos) return std::nullopt;
    bool secure = parts.scheme == "https" || parts.scheme == "wss";
    // The default, which stays unless a port is written out below.
    parts.port = secure ? 443 : 80;
    // The colons within a bracketed IPv6 host must not be taken for the one before the port, so
    // the search starts at the closing bracket; a missing one is an error.
    size_t bracket = authority.starts_with('[') ? authority.find(']') : 0;
    if (bracket == std::string_view::npos) return std::nullopt;
    if (size_t at = authority.find(':', bracket); at != std::string_view::npos) {
        std::string_view digits = authority.substr(at + 1);
        auto [last, error] = std::from_chars(digits.data(), digits.data() + digits.size(), parts.port);
        // All characters must be used up, so "80x" is refused, as are 0, 65536 and a colon with
        // nothing after it.
        if (error != std::errc() || last != digits.data() + digits.size() || parts.port < 1 ||
            parts.port > 65535) {
            return std::nullopt;
        }
        authority = authority.substr(0, at);
    }
    if (authority.empty()) return std::nullopt;
    parts.host = authority;

    // For a rest of "?q=1" this is 0: the path is empty and becomes "/", and the query is "q=1"
    // without its question mark.
    size_t question = std::min(rest.find('?'), rest.size());
    parts.path = rest.substr(0, question);
    if (parts.path.empty()) parts.path = "/";
    if (question < rest.size()) parts.query = rest.substr(question + 1);
    return parts;
}

}  // namespace Engine
