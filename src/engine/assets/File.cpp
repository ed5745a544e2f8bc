#include "engine/assets/File.h"

#include <fstream>

namespace Engine {

std::optional<std::vector<uint8_t>> ReadWholeFile(const std::string& path) {
    std::ifstream stream(path, std::ios::binary | std::ios::ate);
    const std::streamoff size = stream ? static_cast<std::streamoff>(stream.tellg()) : -1;
    if (size < 0) return std::nullopt;
    std::vector<uint8_t> bytes(static_cast<size_t>(size));
    stream.seekg(0);
    stream.read(reinterpret_cast<char*>(bytes.data()), size);
    if (!stream) return std::nullopt;
    return bytes;
}

}  // namespace Engine
