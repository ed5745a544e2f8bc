// What the game may know about the machine it runs on, and where it may keep its files.
#pragma once

#include <stdexcept>
#include <string>

namespace Engine {

class DeviceError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct DeviceInfo {
    std::string id;        // the same at every start on this machine; says nothing about its owner
    std::string model;     // "Linux x86_64"
    std::string language;  // two letters: "en"
    int memoryMegabytes = 0;
    int graphicsMemoryMegabytes = 0;  // phones lend a quarter of their memory to pictures
    int processors = 1;
};

// `application` keeps the ids of different applications apart.
DeviceInfo ReadDeviceInfo(const std::string& application);

// The folder that the system reserves for the application's data; not made yet.
std::string DefaultDataFolder(const std::string& application);
// Makes the folder where it is missing. Whether files can be written there: a full phone can't.
bool PrepareDataFolder(const std::string& folder);

// Without a session or a sound card, the system's libraries would print errors of their own. Changes the
// environment, which must not happen while another thread may read it: call it before there are any.
void SilenceLibraries();

// Keeps the folder to one running program, or the second would write over what the first has saved. Throws
// DeviceError when another program has it.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int file_;
};

}  // namespace Engine
