// Whole files of the shipped content. What the game itself writes goes through platform/Files.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

// Nothing when there is no such file or it can't be read.
std::optional<std::vector<uint8_t>> ReadWholeFile(const std::string& path);

}  // namespace Engine
