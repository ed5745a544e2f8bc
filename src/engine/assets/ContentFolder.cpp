#include "engine/assets/ContentFolder.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace Engine {
namespace {

namespace fs = std::filesystem;

std::optional<fs::path> Inside(const std::string& root, std::string_view path) {
    fs::path relative(path);
    if (relative.is_absolute() || relative.empty()) return std::nullopt;
    for (const fs::path& step : relative) {
        if (step == "..") return std::nullopt;
    }
    return fs::path(root) / relative;
}

}  // namespace

ContentFolder ContentFolder::BesideProgram() {
    std::error_code error;
    fs::path program = fs::read_symlink("/proc/self/exe", error);
    return ContentFolder((program.parent_path() / "baked").string());
}

bool ContentFolder::Has(std::string_view path) const {
    auto full = Inside(root_, path);
    std::error_code error;
    return full && fs::is_regular_file(*full, error);
}

std::optional<std::string> ContentFolder::TryReadText(std::string_view path) const {
    auto full = Inside(root_, path);
    if (!full) return std::nullopt;
    std::ifstream file(*full, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    std::string text(static_cast<size_t>(std::max<std::streamoff>(file.tellg(), 0)), '\0');
    file.seekg(0);
    file.read(text.data(), static_cast<std::streamsize>(text.size()));
    if (!file) return std::nullopt;
    return text;
}

std::string ContentFolder::ReadText(std::string_view path) const {
    if (auto text = TryReadText(path)) return std::move(*text);
    throw std::runtime_error("can't read the content file '" + std::string(path) + "' in '" + root_ + "'");
}

std::vector<uint8_t> ContentFolder::ReadBytes(std::string_view path) const {
    std::string text = ReadText(path);
    return {text.begin(), text.end()};
}

std::vector<std::string> ContentFolder::List(std::string_view folder) const {
    std::vector<std::string> names;
    std::error_code error;
    if (auto full = Inside(root_, folder)) {
        for (const auto& entry : fs::directory_iterator(*full, error)) {
            if (entry.is_regular_file(error)) names.push_back(entry.path().filename().string());
        }
    }
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace Engine
