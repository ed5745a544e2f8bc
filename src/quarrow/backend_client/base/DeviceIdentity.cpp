/*
 * Reads the device's id from its file or, failing that, makes a random one and tries to keep it. A
 * failure to store is logged, and the caller gets the id all the same.
 */
#include "quarrow/backend_client/base/DeviceIdentity.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/net/Encoding.h"

namespace Velmora::Services {
namespace {

constexpr size_t IdLength = 32;

std::string ReadId(const std::string& file) {
    std::string id;
    std::ifstream(file) >> id;
    return id;
}

}  // namespace

std::string LoadDeviceId(const std::string& file) {
    // A missing file gives an empty id, which like any other of the wrong length is replaced.
    if (std::string id = ReadId(file); id.size() == IdLength) return id;

    // Written whole under another name first, so that no second start reads half an id.
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(file).parent_path(), ignored);
    // Each byte becomes two hex digits, so 16 random bytes give 32 characters.
    std::string id = Engine::ToHex(Engine::RandomBytes(IdLength / 2)),
                draft = fmt::format("{}.{}", file, ::getpid());
    int number = ::open(draft.c_str(), O_CREAT | O_TRUNC | O_WRONLY | O_CLOEXEC, 0600);
    // The bytes must reach the disk before the rename makes them the id.
    bool written = number >= 0 && ::write(number, id.data(), id.size()) == static_cast<ssize_t>(id.size()) &&
                   ::fsync(number) == 0;
    if (number >= 0) ::close(number);
    if (!written || ::rename(draft.c_str(), file.c_str()) != 0) {
        ::unlink(draft.c_str());
        Engine::Log::Error("[DeviceIdentity] The device's id can't be kept in {}: make room there.", file);
    }
    return id;
}

}  // namespace Velmora::Services
