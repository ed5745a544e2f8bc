// Whole files in the application's data folder. Handed in, so that a test can keep them in memory and let any
// operation fail.
#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Files {
public:
    virtual ~Files() = default;

    virtual bool Exists(const std::string& path) const = 0;
    // The paths of all files that begin so, also in folders below.
    virtual std::vector<std::string> List(std::string_view beginning) const = 0;
    // Nothing when there is no such file; throws when it can't be read.
    virtual std::optional<std::string> Read(const std::string& path) const = 0;
    // All or nothing: what stood there before stays until the new text is whole on the disk, also when the disk
    // is full, the program is killed or the power fails. With a `backup` it stays for good, under this path in the
    // same folder: look there when a program that was killed has left nothing at the first. These throw
    // std::runtime_error when they fail.
    virtual void Write(const std::string& path, std::string_view text, const std::string& backup = {}) = 0;
    // For what can be had again. It never takes the last room, which belongs to the player's progress.
    void WriteSpare(const std::string& path, std::string_view text);
    // Throws when there is no such room; to be asked before something large is downloaded.
    void CheckSpareRoom(uint64_t bytes) const;
    virtual uint64_t FreeBytes() const { return std::numeric_limits<uint64_t>::max(); }
    virtual void Delete(const std::string& path) = 0;
};

// Files below a real folder; missing folders on the way are made when something is written.
std::unique_ptr<Files> FilesInFolder(std::string folder);

}  // namespace Engine
