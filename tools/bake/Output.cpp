#include "bake/Output.h"

#include <unistd.h>

#include <cstdio>
#include <fstream>

namespace Bake {

void WriteFile(const std::filesystem::path& path, std::span<const uint8_t> bytes) {
    // A game that runs meanwhile goes on with the old file, and two tools may write the same one.
    const std::filesystem::path fresh = fmt::format("{}.{}", path.string(), getpid());
    std::ofstream stream(fresh, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    if (!stream.flush()) throw std::runtime_error(fmt::format("{} can't be written", path.string()));
    std::filesystem::rename(fresh, path);
}

int RunTool(std::string_view name, int count, char** arguments, void (*run)(std::span<char*> arguments)) {
    try {
        run({arguments + 1, static_cast<size_t>(count - 1)});
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: {}\n", name, error.what());
        return 2;
    }
}

}  // namespace Bake
