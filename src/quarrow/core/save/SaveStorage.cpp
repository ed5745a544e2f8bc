#include "quarrow/core/save/SaveStorage.h"

#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "quarrow/core/save/CloudSaveState.h"
#include "quarrow/core/save/Progress.h"

namespace Infrastructure {
namespace {

const std::string FileName = "main.json";
const std::string SaveFolder = "saves/";
const std::string BackupPostfix = "_backup";

}  // namespace

bool JsonFileSaveLoader::IsFileDataEmpty(std::string_view text, bool isEncrypted) {
    return text.size() <= 32 || (isEncrypted && text.find('.') == std::string_view::npos);
}

bool JsonFileSaveLoader::Save(const std::string& fileName, std::string_view json, bool encryptAES) {
    const std::string main = SaveFolder + fileName;
    try {
        files_.Write(main, encryptAES ? cipher_.Encrypt(json) : std::string(json),
                     IsWorthABackup(main) ? main + BackupPostfix : "");
        unreadable_.clear();
        return true;
    } catch (const std::exception& error) {
        Engine::Log::Error("[JsonFileSaveLoader] Save error: {} {}", Engine::ShortTypeName(typeid(error)),
                           error.what());
        return false;
    }
}

bool JsonFileSaveLoader::IsWorthABackup(const std::string& path) const {
    try {
        auto text = files_.Read(path);
        return text && !IsFileDataEmpty(*text, true) && *text != unreadable_;
    } catch (const std::exception&) {
        return false;
    }
}

bool JsonFileSaveLoader::Load(const std::string& fileName, bool decryptAES,
                              const std::function<void(const std::string& json)>& accept) const {
    const std::string main = SaveFolder + fileName;
    bool isAnyThere = false;
    for (const std::string& path : {main, main + BackupPostfix}) {
        std::optional<std::string> text;
        try {
            text = files_.Read(path);
            if (!text) continue;
            if (IsFileDataEmpty(*text, decryptAES)) throw std::runtime_error("it is empty or cut off");
            auto json = decryptAES ? cipher_.Decrypt(*text) : text;
            if (!json) throw std::runtime_error("it can't be decrypted");
            accept(*json);
            return true;
        } catch (const std::exception& error) {
            isAnyThere = true;
            if (path == main) unreadable_ = text.value_or("");
            Engine::Log::Error("[JsonFileSaveLoader] The save file '{}' is damaged: {}", path, error.what());
            if (path == main && files_.Exists(main + BackupPostfix)) {
                Engine::Log::Error(
                    "[JsonFileSaveLoader] Original save file is damaged. Try to load backup file!");
            }
        }
    }
    if (isAnyThere) {
        // The text goes into the log, so that support can still restore the game from it.
        Engine::Log::Error("Save file is damaged, progress lost. Damaged content={}", unreadable_);
        Engine::Log::Error("Save file decryption failed! Default data loaded.");
    }
    return false;
}

std::optional<std::string> JsonFileSaveLoader::ReadBackup(const std::string& fileName) const {
    try {
        auto text = files_.Read(SaveFolder + fileName + BackupPostfix);
        return text ? cipher_.Decrypt(*text) : std::nullopt;
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

bool JsonFileSaveLoader::Copy(const std::string& source, bool isEncrypted, const std::string& output) {
    std::string json;
    return Load(source, isEncrypted, [&](const std::string& text) { json = text; }) &&
           Save(output, json, !isEncrypted);
}

void JsonFileSaveLoader::Delete(const std::string& fileName) {
    if (files_.Exists(SaveFolder + fileName)) files_.Delete(SaveFolder + fileName);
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
    if (auto backup = saveLoader_.ReadBackup(FileName)) {
        try {
            FallBackOn(*progress_, ProgressFromJson(*backup));
        } catch (const Engine::JsonError&) {
            // The file itself was good: its backup isn't needed.
        }
    }
    isInitialized_ = true;
}

bool SaveStorage::Save() {
    const bool isSaved = saveLoader_.Save(FileName, ProgressToJson(*progress_), true);
    if (!isSaved) OnSaveFailed.Raise();
    return isSaved;
}

bool SaveStorage::ApplyProgress(const std::string& json, bool jsonEncryptedAES, bool encryptAES) {
    auto plain = jsonEncryptedAES ? saveLoader_.Decrypt(json) : std::optional(json);
    if (!plain) {
        Engine::Log::Error("Save file decryption failed!");
        return false;
    }
    try {
        Progress progress = ProgressFromJson(*plain);
        progress.cloudSaveState.Open<Features::Social::CloudSaveState>().isDownloaded = true;
        if (!saveLoader_.Save(FileName, ProgressToJson(progress), encryptAES)) return false;
    } catch (const std::exception& error) {
        Engine::Log::Error("[SaveStorage] The given progress does not fit: {}", error.what());
        return false;
    }
    softResetEvent_.Reset(CloudCopy::Delete);
    return true;
}

bool SaveStorage::GoOnWith(const Progress& progress) {
    if (!saveLoader_.Save(FileName, ProgressToJson(progress), true)) return false;
    softResetEvent_.Reset(CloudCopy::Keep);
    return true;
}

void SaveStorage::ResetProgress() {
    *progress_ = Progress();
    // The copy in the cloud must not come back, even if it could not be deleted.
    progress_->cloudSaveState.Open<Features::Social::CloudSaveState>().isDownloaded = true;
    Save();
    softResetEvent_.Reset(CloudCopy::Delete);
}

}  // namespace Infrastructure
