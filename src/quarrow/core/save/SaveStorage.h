// The owner of the one Progress record and of its file. Reads the file when the boot scope starts, writes the
// whole record when asked; the systems registry first lets every service bring its section up to date.
//
// Two files lie in the data folder: "saves/main.json" and the one before it, "saves/main.json_backup". A
// process that ends at any moment loses at most the save that it was writing.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/save/SaveCipher.h"

namespace Engine {
class Files;
}

namespace Infrastructure {

// What becomes of the player's copy in the cloud.
enum class CloudCopy { Keep, Delete };

// Tears the whole application down and boots it again.
class SoftResetEvent : public Engine::ReactiveCommand<CloudCopy> {
public:
    void Reset(CloudCopy copy) { Execute(copy); }
};

// Reads and writes one text a file, encrypted or plain, with the file before it kept as a backup.
class JsonFileSaveLoader {
public:
    JsonFileSaveLoader(Engine::Files& files, std::string_view seed) : files_(files), cipher_(seed) {}

    // False, with the reason logged, when the text could not be stored; what was stored before is still
    // there.
    bool Save(const std::string& fileName, std::string_view json, bool encryptAES);
    // The first text for which `accept` does not throw: the file's, else its backup's. False when there is
    // none.
    bool Load(const std::string& fileName, bool decryptAES,
              const std::function<void(const std::string& json)>& accept) const;
    // What the file before held, when it can be read.
    std::optional<std::string> ReadBackup(const std::string& fileName) const;
    std::optional<std::string> Decrypt(std::string_view text) const { return cipher_.Decrypt(text); }

    // For developers: a readable copy of a file, and back. False when there is nothing to copy.
    bool DecryptFile(const std::string& sourceFileName, const std::string& outputFileName) {
        return Copy(sourceFileName, true, outputFileName);
    }
    bool EncryptFile(const std::string& sourceFileName, const std::string& outputFileName) {
        return Copy(sourceFileName, false, outputFileName);
    }
    void Delete(const std::string& fileName);

private:
    static bool IsFileDataEmpty(std::string_view text, bool isEncrypted);
    bool IsWorthABackup(const std::string& path) const;
    bool Copy(const std::string& source, bool isEncrypted, const std::string& output);

    Engine::Files& files_;
    SaveCipher cipher_;
    // A main file that could not be read is never made the backup.
    mutable std::string unreadable_;
};

class SaveStorage final : public ISystemInitializable, public IEssential {
public:
    // Which key the build encrypts with.
    struct Settings {
        std::string seed;
    };
    SaveStorage(Engine::Files& files, const Settings& settings, SoftResetEvent& softResetEvent);
    ~SaveStorage() override;

    void Initialize() override;
    bool IsInitialized() const { return isInitialized_; }
    Progress& GetProgress() { return *progress_; }

    // Whether the record now lies on the disk.
    bool Save();
    Engine::Event<> OnSaveFailed;
    // Replaces the file by the given record and restarts the application from it.
    bool ApplyProgress(const std::string& json, bool jsonEncryptedAES, bool encryptAES);
    // The same with the player's own game, whose copy in the cloud stays.
    bool GoOnWith(const Progress& progress);
    void ResetProgress();

private:
    SoftResetEvent& softResetEvent_;
    JsonFileSaveLoader saveLoader_;
    std::unique_ptr<Progress> progress_;
    bool isInitialized_ = false;
};

}  // namespace Infrastructure
