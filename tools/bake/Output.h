#pragma once

#include <filesystem>
#include <span>
#include <string_view>

namespace Bake {

// Throws std::runtime_error when the file can't be written whole.
void WriteFile(const std::filesystem::path& path, std::span<const uint8_t> bytes);

// What a tool's main returns: 0, or 2 when `run` throws; what it throws is printed after the tool's name.
int RunTool(std::string_view name, int count, char** arguments, void (*run)(std::span<char*> arguments));

}  // namespace Bake
