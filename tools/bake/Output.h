#pragma once

#include <filesystem>
#include <span>

namespace Bake {

// Throws std::runtime_error when the file can't be written whole.
void WriteFile(const std::filesystem::path& path, std::span<const uint8_t> bytes);

}  // namespace Bake
