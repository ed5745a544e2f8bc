#include "quarrow/social/cloud_save/CloudSaveService.h"

#include "engine/base/Log.h"
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/CloudSaveState.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/social/account/SocialConfig.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/cloud_save/CloudParts.h"
#include "quarrow/social/cloud_save/CloudSavePopup.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Social {

using namespace Infrastructure;

CloudSaveService::CloudSaveService(SaveStorage& saveStorage, const SocialService& socialService,
                                   const ConfigProvider& configProvider,
                                   const Level::LevelService& levelService, PopupService& popupService,
                                   const SceneLoadController& scenes, const LoadScreenUI& loadScreen,
                                   UserAuthenticateEvent& userAuthenticateEvent,
                                   Events::LevelLoadedEvent& levelLoadedEvent,
                                   Events::LevelStartedEvent& levelStartedEvent)
    : saveStorage_(saveStorage),
      socialService_(socialService),
      socialConfig_(configProvider.Get<SocialConfig>()),
      levelService_(levelService),
      popupService_(popupService),
      scenes_(scenes),
      loadScreen_(loadScreen),
      userAuthenticateEvent_(userAuthenticateEvent),
      levelLoadedEvent_(levelLoadedEvent),
      levelStartedEvent_(levelStartedEvent) {}

void CloudSaveService::Initialize() {
    subscriptions_ += levelLoadedEvent_.Subscribe([this] { isLevelWaiting_ = true; });
    subscriptions_ += levelStartedEvent_.Subscribe([this] { isLevelWaiting_ = false; });
    subscriptions_ += userAuthenticateEvent_.Subscribe([this] {
        bool isSettled =
            saveStorage_.GetProgress().cloudSaveState.Open<Features::Social::CloudSaveState>().isDownloaded;
        if (isSettled || !socialService_.IsAuthenticated()) return;
        if (socialConfig_.Feature().isCloudSaveEnabled) download_.Run(DownloadAsync());
    });
}

void CloudSaveService::Deinitialize() {
    subscriptions_.Clear();
    download_.Clear();
    upload_.Clear();
}

// ---- The one look into the cloud

Engine::Task<> CloudSaveService::DownloadAsync() {
    std::optional<Progress> cloud;
    try {
        const Nakama::Session& session = *socialService_.Session();
        auto stored =
            co_await socialService_.Client().ReadStorageObjectsAsync(session, CloudPartIds(session.userId));
        cloud = ProgressFromCloud(stored.objects);
    } catch (const std::exception&) {
        Engine::Log::Warning("[CloudSaveService] Read Storage Objects failed! {}",
                             Engine::DescribeException(std::current_exception()));
        co_return;  // the next start tries again
    }
    if (!cloud || cloud->gameState.levelIdx + cloud->gameState.scheduledLevelAdd == 0) {
        Settle();  // nobody has got anywhere there
        co_return;
    }
    std::optional<bool> isCloudChosen;
    while (!isCloudChosen) {
        co_await Engine::Until([this] { return IsGoodMoment(); });
        isCloudChosen = true;
        if (HasPlayedHere()) isCloudChosen = co_await AskAsync(*cloud);
    }
    *isCloudChosen ? GoOnWith(std::move(*cloud)) : Settle();
}

bool CloudSaveService::HasPlayedHere() const {
    return levelService_.CurrentLevelIndex() > 0;
}

// Behind the load screen the game may change; a question needs the menu, or a level that nobody has touched.
bool CloudSaveService::IsGoodMoment() const {
    if (popupService_.IsAnyOpened()) return false;
    if (loadScreen_.IsOpened()) return !HasPlayedHere();
    return scenes_.IsMetaSceneActive() || isLevelWaiting_;
}

// Nothing when a change of scene took the question away.
Engine::Task<std::optional<bool>> CloudSaveService::AskAsync(const Progress& cloud) {
    auto popup = co_await popupService_.GetAsync<CloudSavePopup>();
    popup->Initialize();
    popup->SetUp(SavedGame::Of(saveStorage_.GetProgress()), SavedGame::Of(cloud));
    popup->Open();
    co_await Engine::Until([popup] { return !popup || !popup->IsOpened(); });
    co_return popup ? popup->IsCloudChosen() : std::nullopt;
}

void CloudSaveService::Settle() {
    saveStorage_.GetProgress().cloudSaveState.Open<Features::Social::CloudSaveState>().isDownloaded = true;
}

void CloudSaveService::GoOnWith(Progress cloud) {
    cloud.cloudSaveState.Open<CloudSaveState>().isDownloaded = true;
    saveStorage_.GoOnWith(cloud);
}

// ---- Everything after it

void CloudSaveService::UploadAllProgressSafe() {
    const Progress& progress = saveStorage_.GetProgress();
    if (!progress.cloudSaveState.Open<Features::Social::CloudSaveState>().isDownloaded || !IsUploadAllowed())
        return;
    std::vector<Nakama::WriteStorageObject> objects = CloudPartsOf(progress);
    objects.push_back(ServerObject(levelService_.CurrentLevelNumber()));
    upload_.Clear();  // an older copy must not arrive after this one
    upload_.Run([](Engine::Task<bool> upload) -> Engine::Task<> {
        co_await upload;
    }(UploadAsync(std::move(objects))));
}

bool CloudSaveService::IsUploadAllowed() const {
    return socialService_.IsAuthenticated() && socialService_.IsUnlocked() &&
           socialConfig_.Feature().isCloudSaveEnabled;
}

Engine::Task<bool> CloudSaveService::UploadServerProgressAsync() {
    if (!IsUploadAllowed()) co_return false;
    co_return co_await UploadAsync({ServerObject(levelService_.CurrentLevelNumber())});
}

Engine::Task<bool> CloudSaveService::UploadAsync(std::vector<Nakama::WriteStorageObject> objects) {
    try {
        co_await socialService_.Client().WriteStorageObjectsAsync(*socialService_.Session(),
                                                                  std::move(objects));
        co_return true;
    } catch (const std::exception&) {
        Engine::Log::Warning("[CloudSaveService] Write Storage Objects failed! {}",
                             Engine::DescribeException(std::current_exception()));
        co_return false;
    }
}

Engine::Task<bool> CloudSaveService::RemoveProgressAsync() {
    upload_.Clear();
    if (!socialService_.IsAuthenticated()) co_return false;
    try {
        co_await Nakama::NakamaStorageExtensions::DeleteAllStorageExceptAsync(socialService_.Client(),
                                                                              *socialService_.Session());
        co_return true;
    } catch (const std::exception&) {
        Engine::Log::Warning("[CloudSaveService] Delete All Storage Except failed! {}",
                             Engine::DescribeException(std::current_exception()));
        co_return false;
    }
}

}  // namespace Features::Social
