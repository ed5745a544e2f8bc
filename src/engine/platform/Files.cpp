#include "engine/platform/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace Engine {
namespace {

namespace fs = std::filesystem;

[[noreturn]] void Fail(const char* what, const fs::path& path) {
    throw std::runtime_error(fmt::format("can't {} '{}': {}", what, path.string(), std::strerror(errno)));
}

void WriteThrough(const fs::path& path, std::string_view text) {
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) Fail("write", path);
    bool isFine = true;
    while (isFine && !text.empty()) {
        const ssize_t written = ::write(file, text.data(), text.size());
        if (written < 0 && errno == EINTR) continue;
        isFine = written > 0;
        if (isFine) text.remove_prefix(static_cast<size_t>(written));
    }
    isFine = isFine && ::fsync(file) == 0;
    const int error = errno;
    if (::close(file) != 0 || !isFine) {
        errno = error;
        Fail("write", path);
    }
}

void Rename(const fs::path& from, const fs::path& to) {
    if (::rename(from.c_str(), to.c_str()) != 0) Fail("rename", from);
}

class FolderFiles final : public Files {
public:
    explicit FolderFiles(std::string folder) : folder_(std::move(folder)) {
        // What a killed program was writing.
        for (const std::string& path : List("")) {
            if (path.ends_with(Draft)) ::unlink((folder_ / path).c_str());
        }
    }

    bool Exists(const std::string& path) const override {
        std::error_code error;
        return fs::exists(folder_ / path, error);
    }

    std::vector<std::string> List(std::string_view beginning) const override {
        std::vector<std::string> paths;
        std::error_code error, isNoFile;
        fs::recursive_directory_iterator entry((folder_ / beginning).parent_path(),
                                               fs::directory_options::skip_permission_denied, error);
        for (; !error && entry != fs::end(entry); entry.increment(error)) {
            std::string path = entry->path().lexically_relative(folder_).generic_string();
            if (!path.starts_with(beginning)) {
                entry.disable_recursion_pending();
            } else if (entry->is_regular_file(isNoFile)) {
                paths.push_back(std::move(path));
            }
        }
        std::ranges::sort(paths);
        return paths;
    }

    std::optional<std::string> Read(const std::string& path) const override {
        if (!Exists(path)) return std::nullopt;
        std::error_code error;
        const auto size = fs::file_size(folder_ / path, error);
        if (error) Fail("read", folder_ / path);
        std::string text(size, '\0');
        std::ifstream file(folder_ / path, std::ios::binary);
        if (!file.read(text.data(), static_cast<std::streamsize>(size))) Fail("read", folder_ / path);
        return text;
    }

    void Write(const std::string& path, std::string_view text, const std::string& backup) override {
        const fs::path file = folder_ / path;
        fs::create_directories(file.parent_path());
        // On the same disk, also where a folder is a link to another one.
        const std::string draft = file.string() + Draft;
        try {
            WriteThrough(draft, text);
            if (!backup.empty() && Exists(path)) Rename(file, folder_ / backup);
            Rename(draft, file);
        } catch (...) {
            ::unlink(draft.c_str());  // half a file only takes the room that others need
            throw;
        }
        // Where a folder can't be written through, the file still has its name.
        const int folder = ::open(file.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        if (folder < 0) return;
        ::fsync(folder);
        ::close(folder);
    }

    uint64_t FreeBytes() const override {
        std::error_code error;
        const fs::space_info space = fs::space(folder_, error);
        return error ? Files::FreeBytes() : space.available;
    }

    void Delete(const std::string& path) override { fs::remove(folder_ / path); }

private:
    // Players keep files of their own in the same folder; none of those is called so.
    static constexpr const char* Draft = ".unfinished-write";
    fs::path folder_;
};

}  // namespace

void Files::WriteSpare(const std::string& path, std::string_view text) {
    CheckSpareRoom(text.size());
    Write(path, text);
}

void Files::CheckSpareRoom(uint64_t bytes) const {
    constexpr uint64_t Reserve = 2 << 20;  // a saved game, the one before and the next take 80 KB
    const uint64_t free = FreeBytes();
    if (free < bytes + Reserve)
        throw std::runtime_error(
            fmt::format("{} bytes would leave too little of the {} that are free", bytes, free));
}

std::unique_ptr<Files> FilesInFolder(std::string folder) {
    return std::make_unique<FolderFiles>(std::move(folder));
}

}  // namespace Engine
