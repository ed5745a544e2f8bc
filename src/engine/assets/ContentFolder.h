// The files that ship with the program: tables, texts, levels and what the content tools baked. Paths are
// relative, with '/'; a path that would leave the folder finds nothing.
#pragma once

#include <cstdint>
#include <fstream>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class ContentFolder {
public:
    explicit ContentFolder(std::string root) : root_(std::move(root)) {}
    // The folder "baked" beside the running program.
    static ContentFolder BesideProgram();

    const std::string& Root() const { return root_; }
    // Files in that folder take the place of the shipped ones.
    void SetUpdates(std::string folder) { updates_ = std::move(folder); }
    // Each kind of files alone; what came later may not fit this build.
    ContentFolder Shipped() const { return ContentFolder(root_); }
    ContentFolder Updates() const { return ContentFolder(updates_); }
    // Whether a path stays within its folder.
    static bool IsInside(std::string_view path);
    bool Has(std::string_view path) const;
    std::optional<std::string> TryReadText(std::string_view path) const;
    // Throw std::runtime_error with the path when the file can't be read.
    std::string ReadText(std::string_view path) const;
    std::vector<uint8_t> ReadBytes(std::string_view path) const;
    // For a file that is read piece by piece. It stays what it was when a build puts another in its place.
    std::ifstream Open(std::string_view path) const;
    // Names of the files of a folder, sorted, without their folder.
    std::vector<std::string> List(std::string_view folder) const;

private:
    [[noreturn]] void Fail(std::string_view path) const;

    std::string root_;
    std::string updates_;
};

}  // namespace Engine
