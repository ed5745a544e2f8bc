#include "engine/assets/ContentFolder.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <stdexcept>

namespace Engine {
namespace {

namespace fs = std::filesystem;

// The first of the folders that has the file.
std::optional<fs::path> Find(std::initializer_list<const std::string*> folders, std::string_view path) {
    if (!ContentFolder::IsInside(path)) return std::nullopt;
    std::error_code error;
    for (const std::string* folder : folders) {
        fs::path full = fs::path(*folder) / path;
        if (!folder->empty() && fs::is_regular_file(full, error)) return full;
    }
    return std::nullopt;
}

template <class Bytes>
bool ReadInto(Bytes& bytes, const std::optional<fs::path>& path) {
    if (!path) return false;
    std::ifstream file(*path, std::ios::binary | std::ios::ate);
    if (!file) return false;
    bytes.resize(static_cast<size_t>(std::max<std::streamoff>(file.tellg(), 0)));
    file.seekg(0);
    file.read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    return static_cast<bool>(file);
}

}  // namespace

bool ContentFolder::IsInside(std::string_view path) {
    fs::path relative(path);
    if (relative.is_absolute() || relative.empty()) return false;
    return std::none_of(relative.begin(), relative.end(), [](const fs::path& step) { return step == ".."; });
}

ContentFolder ContentFolder::BesideProgram() {
    std::error_code error;
    fs::path program = fs::read_symlink("/proc/self/exe", error);
    return ContentFolder((program.parent_path() / "baked").string());
}

bool ContentFolder::Has(std::string_view path) const {
    return Find({&updates_, &root_}, path).has_value();
}

std::optional<std::string> ContentFolder::TryReadText(std::string_view path) const {
    std::string text;
    if (!ReadInto(text, Find({&updates_, &root_}, path))) return std::nullopt;
    return text;
}

std::string ContentFolder::ReadText(std::string_view path) const {
    if (auto text = TryReadText(path)) return std::move(*text);
    Fail(path);
}

std::vector<uint8_t> ContentFolder::ReadBytes(std::string_view path) const {
    std::vector<uint8_t> bytes;
    if (!ReadInto(bytes, Find({&updates_, &root_}, path))) Fail(path);
    return bytes;
}

std::ifstream ContentFolder::Open(std::string_view path) const {
    std::ifstream file(Find({&updates_, &root_}, path).value_or(""), std::ios::binary);
    if (!file) Fail(path);
    return file;
}

void ContentFolder::Fail(std::string_view path) const {
    throw std::runtime_error("can't read the content file '" + std::string(path) + "' in '" + root_ + "'");
}

std::vector<std::string> ContentFolder::List(std::string_view folder) const {
    std::set<std::string> names;
    std::error_code error;
    for (const std::string& root : {root_, updates_}) {
        if (root.empty() || !IsInside(folder)) continue;
        for (const auto& entry : fs::directory_iterator(fs::path(root) / folder, error)) {
            if (entry.is_regular_file(error)) names.insert(entry.path().filename().string());
        }
    }
    return {names.begin(), names.end()};
}

}  // namespace Engine
