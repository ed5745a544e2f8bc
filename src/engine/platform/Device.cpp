#include "engine/platform/Device.h"

#include <SDL2/SDL.h>
#include <fcntl.h>
#include <openssl/sha.h>
#include <sys/file.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace Engine {
namespace {

std::string Environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

// The machine's own id stays here; what leaves is a digest that only this application gets.
std::string DeviceId(const std::string& application) {
    std::string machine;
    std::ifstream("/etc/machine-id") >> machine;
    std::string text = fmt::format("{}\n{}\n{}", application, machine, getuid());
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest);
    return fmt::format("{:02x}", fmt::join(digest, digest + 16, ""));
}

std::string Language() {
    std::string language = "en";
    if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
        if (locales->language) language = locales->language;
        SDL_free(locales);
    }
    return language;
}

}  // namespace

DeviceInfo ReadDeviceInfo(const std::string& application) {
    utsname system{};
    uname(&system);
    return {.id = DeviceId(application),
            .model = fmt::format("{} {}", system.sysname, system.machine),
            .language = Language(),
            .memoryMegabytes = SDL_GetSystemRAM(),
            .graphicsMemoryMegabytes = SDL_GetSystemRAM() / 4,
            .processors = SDL_GetCPUCount()};
}

std::string DefaultDataFolder(const std::string& application) {
    std::string base = Environment("XDG_DATA_HOME");
    // A relative path there is invalid by that variable's own rules.
    if (base.empty() || base.front() != '/') base = Environment("HOME") + "/.local/share";
    return base + "/" + application;
}

bool PrepareDataFolder(const std::string& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    std::filesystem::path probe = std::filesystem::path(folder) / fmt::format(".probe{}", getpid());
    bool written = !error && (std::ofstream(probe) << "probe" << std::flush).good();
    std::filesystem::remove(probe, error);
    return written;
}

void SilenceLibraries() {
    // Without a folder for the session Wayland complains, unless its display is a whole path. The folder itself must
    // not be made up, as PulseAudio would look for the loudspeakers there, and make it.
    if (!Environment("XDG_RUNTIME_DIR").starts_with('/')) ::setenv("WAYLAND_DISPLAY", "/nowhere", false);
    ::setenv("ALSOFT_LOGLEVEL", "0", false);
}

FolderLock::FolderLock(const std::string& folder)
    : file_(::open((std::filesystem::path(folder) / ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    if (file_ < 0 || ::flock(file_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    ::close(file_);
    throw DeviceError(fmt::format(
        "The game is running already with the data folder {}; go on there, or choose another one.", folder));
}

FolderLock::~FolderLock() {
    if (file_ >= 0) ::close(file_);
}

}  // namespace Engine
