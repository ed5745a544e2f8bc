#include "quarrow/core/save/SaveStorage.h"

#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "quarrow/core/save/Progress.h"

namespace Infrastructure {
namespace {

const std::string FileName = "main.json";
const std::string SaveFolder = "saves/";
const std::string BackupPostfix = "_backup";
const std::string NewPostfix = "_new";

}  // namespace

bool JsonFileSaveLoader::IsFileDataEmpty(std::string_view text, bool isEncrypted) {
    return text.size() <= 32 || (isEncrypted && text.find('.') == std::string_view::npos);
}

bool JsonFileSaveLoader::Save(const std::string& fileName, std::string_view json, bool encryptAES) {
    const std::string main = SaveFolder + fileName;
    try {
        // The whole new text first, beside the others; the visible files change only by renaming.
        files_.Write(main + NewPostfix, encryptAES ? cipher_.Encrypt(json) : std::string(json));
        auto old = files_.Read(main);
        if (old && !IsFileDataEmpty(*old, true) && unreadable_ != *old)
            files_.Move(main, main + BackupPostfix);
        files_.Move(main + NewPostfix, main);
        unreadable_.clear();
        return true;
    } catch (const std::exception& error) {
        Engine::Log::Error("[JsonFileSaveLoader] Save error: {} {}", Engine::ShortTypeName(typeid(error)),
                           error.what());
        return false;
    }
}

bool JsonFileSaveLoader::Load(const std::string& fileName, bool decryptAES,
                              const std::function<void(const std::string& json)>& accept) const {
    const std::string main = SaveFolder + fileName;
    bool isAnyThere = false;
    for (const std::string& path : {main, main + BackupPostfix}) {
        auto text = files_.Read(path);
        if (!text) continue;
        isAnyThere = true;
        try {
            if (IsFileDataEmpty(*text, decryptAES)) throw std::runtime_error("it is empty or cut off");
            auto json = decryptAES ? cipher_.Decrypt(*text) : text;
            if (!json) throw std::runtime_error("it can't be decrypted");
            accept(*json);
            return true;
        } catch (const std::exception& error) {
            if (path == main) unreadable_ = *text;
            Engine::Log::Error("[JsonFileSaveLoader] The save file '{}' is damaged: {}", path, error.what());
            if (path == main && files_.Exists(main + BackupPostfix)) {
                Engine::Log::Error(
                    "[JsonFileSaveLoader] Original save file is damaged. Try to load backup file!");
            }
        }
    }
    if (isAnyThere) Engine::Log::Error("Save file decryption failed! Default data loaded.");
    return false;
}

SaveStorage::SaveStorage(Engine::Files& files, const Settings& settings, SoftResetEvent& softResetEvent)
    : softResetEvent_(softResetEvent),
      saveLoader_(files, settings.seed),
      progress_(std::make_unique<Progress>()) {}

SaveStorage::~SaveStorage() = default;

void SaveStorage::Initialize() {
    bool isFound = saveLoader_.Load(FileName, true,
                                    [this](const std::string& json) { *progress_ = ProgressFromJson(json); });
    if (!isFound) *progress_ = Progress();
    isInitialized_ = true;
}

bool SaveStorage::Save() {
    return saveLoader_.Save(FileName, ProgressToJson(*progress_), true);
}

bool SaveStorage::ApplyProgress(const std::string& json, bool jsonEncryptedAES, bool encryptAES) {
    auto plain = jsonEncryptedAES ? saveLoader_.Decrypt(json) : std::optional(json);
    if (!plain) {
        Engine::Log::Error("Save file decryption failed!");
        return false;
    }
    try {
        if (!saveLoader_.Save(FileName, ProgressToJson(ProgressFromJson(*plain)), encryptAES)) return false;
    } catch (const std::exception& error) {
        Engine::Log::Error("[SaveStorage] The given progress does not fit: {}", error.what());
        return false;
    }
    softResetEvent_.Reset(true);
    return true;
}

void SaveStorage::ResetProgress() {
    *progress_ = Progress();
    Save();
    softResetEvent_.Reset(true);
}

}  // namespace Infrastructure
