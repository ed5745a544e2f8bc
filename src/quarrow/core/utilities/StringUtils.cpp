#include "quarrow/core/utilities/StringUtils.h"

#include <zlib.h>

#include "engine/net/Encoding.h"

namespace Infrastructure::StringUtils {
namespace {

constexpr size_t LengthBytes = 4;
// Far above any level; a damaged length must not take all the memory.
constexpr size_t LongestText = 16 << 20;

size_t DeclaredLength(std::string_view block) {
    if (block.size() < LengthBytes) throw std::runtime_error("compressed text: too short to hold its length");
    size_t length = 0;
    for (size_t i = LengthBytes; i-- > 0;) length = length << 8 | static_cast<unsigned char>(block[i]);
    if (length > LongestText) {
        throw std::runtime_error(
            fmt::format("compressed text: declares {} bytes, more than {}", length, LongestText));
    }
    return length;
}

}  // namespace

std::string CompressString(std::string_view text) {
    std::string block;
    for (size_t i = 0; i < LengthBytes; ++i) block += static_cast<char>(text.size() >> (8 * i));
    return Engine::ToBase64(block + Engine::GzipCompress(text));
}

std::string DecompressString(std::string_view compressedText) {
    auto block = Engine::FromBase64(compressedText);
    if (!block) throw std::runtime_error("compressed text: not Base64");
    std::string text(DeclaredLength(*block), '\0');
    if (text.empty()) return text;

    z_stream stream{};
    if (inflateInit2(&stream, 15 + 16) != Z_OK) throw std::runtime_error("no memory to unpack with");
    stream.next_in = reinterpret_cast<Bytef*>(block->data() + LengthBytes);
    stream.avail_in = static_cast<uInt>(block->size() - LengthBytes);
    stream.next_out = reinterpret_cast<Bytef*>(text.data());
    stream.avail_out = static_cast<uInt>(text.size());
    int status = inflate(&stream, Z_FINISH);
    bool filled = stream.avail_out == 0 && status != Z_DATA_ERROR;
    inflateEnd(&stream);
    if (status != Z_STREAM_END && !filled) throw std::runtime_error("compressed text: damaged gzip data");
    return text;
}

}  // namespace Infrastructure::StringUtils
