// Packs a long text, in practice a JSON document, into a short printable one and back. Levels, tables and the
// snapshot of a level in play are stored this way, so the form is fixed: Base64 of the text's length in UTF-8
// bytes (four bytes, the lowest first) and the gzip stream of the text.
#pragma once

#include <string>
#include <string_view>

namespace Infrastructure::StringUtils {

std::string CompressString(std::string_view text);

// Throws std::runtime_error when the text is no such package. A stream shorter than the length it declares is
// filled up with zero bytes, a longer one is cut there.
std::string DecompressString(std::string_view compressedText);

}  // namespace Infrastructure::StringUtils
