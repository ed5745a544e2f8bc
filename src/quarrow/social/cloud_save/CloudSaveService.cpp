#include "quarrow/social/cloud_save/CloudSaveService.h"

#include "engine/base/Log.h"
#include "engine/container/Scope.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/CloudSaveState.h"
#include "quarrow/core/save/MovesOver.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/systems/SystemsRegistry.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/social/account/SocialConfig.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/cloud_save/CloudParts.h"
#include "quarrow/social/cloud_save/CloudSavePopup.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"

namespace Features::Social {

using namespace Infrastructure;

namespace {
// Waiting gifts come this late at most when the cloud doesn't answer.
constexpr float PatienceSeconds = 15;
}  // namespace

CloudSaveService::CloudSaveService(Engine::Scope& services, SaveStorage& saveStorage,
                                   SystemsRegistryGlobal& systems, SocialService& socialService,
                                   const ConfigProvider& configProvider,
                                   const Level::LevelService& levelService, PopupService& popupService,
                                   const LoadScreenUI& loadScreen,
                                   UserAuthenticateEvent& userAuthenticateEvent)
    : services_(services),
      saveStorage_(saveStorage),
      systems_(systems),
      socialService_(socialService),
      socialConfig_(configProvider.Get<SocialConfig>()),
      levelService_(levelService),
      popupService_(popupService),
      loadScreen_(loadScreen),
      userAuthenticateEvent_(userAuthenticateEvent) {}

CloudSaveService::~CloudSaveService() = default;

void CloudSaveService::Initialize() {
    isCloudSilent_ = !socialService_.IsFeatureEnabled() || !socialConfig_.Feature().isCloudSaveEnabled;
    subscriptions_ += userAuthenticateEvent_.Subscribe([this] {
        if (!socialConfig_.Feature().isCloudSaveEnabled || cloud_) return;
        isCloudSilent_ = !socialService_.IsAuthenticated() && patience_.IsIdle();
        if (!socialService_.IsAuthenticated() || (IsSettled() && LostSections().empty())) return;
        // A download that is under way keeps its pauses: a server may log players in and refuse all else.
        if (download_.IsIdle()) download_.Run(DownloadAsync());
    });
    patience_.Run(GiveUpLaterAsync());
}

void CloudSaveService::Deinitialize() {
    subscriptions_.Clear();
    patience_.Clear();
    download_.Clear();
    upload_.Clear();
    cloud_.reset();
}

CloudSaveState& CloudSaveService::State() const {
    return saveStorage_.GetProgress().cloudSaveState.Open<CloudSaveState>();
}

// ---- Whose game is it?

Engine::Task<> CloudSaveService::UntilSettledAsync(Engine::CancellationToken token) {
    co_await Engine::Until([this] { return IsSettled() || (isCloudSilent_ && !cloud_); }, std::move(token));
}

Engine::Task<> CloudSaveService::GiveUpLaterAsync() {
    co_await Engine::UnscaledSeconds(PatienceSeconds);
    isCloudSilent_ = true;
}

Engine::Task<bool> CloudSaveService::ReadAsync(std::optional<CloudGame>& found) {
    co_await socialService_.UntilAuthenticatedAsync();
    try {
        const GameServer::Session& session = *socialService_.Session();
        auto stored =
            co_await socialService_.Client().ReadStorageObjectsAsync(session, CloudPartIds(session.userId));
        found = GameFromCloud(stored.objects);
        co_return true;
    } catch (const std::exception&) {
        socialService_.ReportFailure("CloudSaveService", "Read Storage Objects");
        isCloudSilent_ = patience_.IsIdle();
        co_return false;
    }
}

Engine::Task<> CloudSaveService::DownloadAsync() {
    std::optional<CloudGame> found;
    for (RetryPause pause; !co_await ReadAsync(found);) co_await Engine::UnscaledSeconds(pause.Next());
    if (!found) co_return Settle();
    cloud_ = std::make_unique<CloudGame>(std::move(*found));
    co_await Engine::Until([this] { return IsUntouched() || (HasPlayedHere() && !IsSettled()); });
    if (IsSettled()) {
        BringBackLostSections();
    } else if (!HasPlayedHere()) {
        Keep(true);
    }
}

// Saved before the first copy is sent; else the next start would take that copy for another game.
void CloudSaveService::Settle() {
    State() = {.isDownloaded = true};
    systems_.PrepareSave(saveStorage_.GetProgress());
    saveStorage_.Save();
}

bool CloudSaveService::HasPlayedHere() const {
    return levelService_.CurrentLevelIndex() > 0;
}

bool CloudSaveService::IsUntouched() const {
    return !popupService_.IsAnyOpened() && (loadScreen_.IsOpened() || !waitingLevel_.expired());
}

std::shared_ptr<void> CloudSaveService::LevelWaits() {
    auto level = std::make_shared<char>();
    waitingLevel_ = level;
    return level;
}

Engine::Task<> CloudSaveService::SettleAsync(Engine::CancellationToken token) {
    if (!cloud_ || IsSettled()) co_return;
    std::optional<bool> isCloudChosen = !HasPlayedHere();
    if (HasPlayedHere() && cloud_->HasWonLevels()) isCloudChosen = co_await AskAsync(token);
    if (isCloudChosen && Keep(*isCloudChosen))
        co_await Engine::Until([] { return false; }, token);  // nothing of this scene begins any more
}

Engine::Task<std::optional<bool>> CloudSaveService::AskAsync(Engine::CancellationToken token) {
    auto popup = co_await popupService_.GetAsync<CloudSavePopup>(token);
    popup->Initialize();
    popup->SetUp(SavedGame::Of(saveStorage_.GetProgress()), SavedGame::Of(cloud_->progress));
    popup->Open();
    co_await UntilClosed(popup, token);
    co_return popup ? popup->IsCloudChosen() : std::nullopt;
}

bool CloudSaveService::Keep(bool isCloudChosen) {
    Progress& here = saveStorage_.GetProgress();
    systems_.PrepareSave(here);
    const std::unique_ptr<CloudGame> cloud = std::move(cloud_);
    // The record in use belongs to services that run, so the one to go on with is another.
    Progress kept = ProgressFromJson(ProgressToJson(isCloudChosen ? cloud->progress : here));
    const Progress* givenUp = isCloudChosen ? &here : &cloud->progress;
    if (isCloudChosen && !cloud->hasGameState) {
        // The cloud's wallet is lost, and with it what was bought there: the wallet here gets it anew.
        Progress copy = ProgressFromJson(ProgressToJson(here));
        kept.gameState = std::move(copy.gameState);
        kept.purchaseState = std::move(copy.purchaseState);
        givenUp = &cloud->progress;
    }
    bool isChanged = isCloudChosen;
    for (const IMovesOver* owner : services_.ResolveAll<IMovesOver>()) {
        try {
            if (owner->MoveOver(kept, *givenUp)) isChanged = true;
        } catch (...) {
            Engine::Log::Exception("[CloudSaveService] Something of the other game was left behind",
                                   std::current_exception());
        }
    }
    kept.cloudSaveState.Open<CloudSaveState>() = {.isDownloaded = true};
    if (isChanged && saveStorage_.GoOnWith(kept)) return true;
    // With a full disk the next start asks again.
    isChanged ? void(isCloudSilent_ = true) : Settle();
    return false;
}

// ---- Parts that could be read nowhere else

std::vector<std::string>& CloudSaveService::LostSections() {
    std::vector<std::string>& known = State().lostSections;
    for (std::string& name : TakeLostSections(saveStorage_.GetProgress())) {
        if (std::ranges::count(known, name) == 0) known.push_back(std::move(name));
    }
    return known;
}

void CloudSaveService::BringBackLostSections() {
    Progress& here = saveStorage_.GetProgress();
    systems_.PrepareSave(here);
    const std::unique_ptr<CloudGame> cloud = std::move(cloud_);
    if (TakeSections(here, cloud->progress, std::exchange(LostSections(), {}))) saveStorage_.GoOnWith(here);
}

// ---- Everything after it

void CloudSaveService::UploadAllProgressSafe() {
    if (!IsCloudSaveOn()) return;
    std::vector<GameServer::WriteStorageObject> objects = CloudPartsOf(saveStorage_.GetProgress());
    objects.push_back(ServerObject(levelService_.CurrentLevelNumber()));
    upload_.Clear();  // an older copy must not arrive after this one
    upload_.Run(UploadCopyAsync(++lastCopy_, std::move(objects)));
}

Engine::Task<> CloudSaveService::UploadCopyAsync(int copy,
                                                 std::vector<GameServer::WriteStorageObject> objects) {
    for (;; co_await Engine::UnscaledSeconds(untilNextUpload_.Next())) {
        if (!CanReplaceCopy()) failedCopy_ = copy;
        co_await Engine::Until([this] { return CanReplaceCopy(); });
        if (co_await UploadAsync(objects)) break;
        failedCopy_ = copy;
    }
    untilNextUpload_.Reset();
    arrivedCopy_ = copy;
}

bool CloudSaveService::CanReplaceCopy() {
    return IsUploadAllowed() && IsSettled() && LostSections().empty();
}

Engine::Task<bool> CloudSaveService::UploadAllProgressAsync() {
    if (!IsCloudSaveOn()) co_return true;
    const int before = lastCopy_;
    UploadAllProgressSafe();
    // One that is sent meanwhile replaces this one, and holds all of it.
    co_await Engine::Until([this, before] { return std::max(arrivedCopy_, failedCopy_) > before; });
    co_return arrivedCopy_ > before;
}

bool CloudSaveService::IsCloudSaveOn() const {
    return socialService_.IsUnlocked() && socialConfig_.Feature().isCloudSaveEnabled;
}

bool CloudSaveService::IsUploadAllowed() const {
    return socialService_.IsAuthenticated() && IsCloudSaveOn();
}

Engine::Task<bool> CloudSaveService::UploadServerProgressAsync() {
    if (!IsUploadAllowed()) co_return false;
    co_return co_await UploadAsync({ServerObject(levelService_.CurrentLevelNumber())});
}

Engine::Task<bool> CloudSaveService::UploadAsync(std::vector<GameServer::WriteStorageObject> objects) {
    try {
        co_await socialService_.Client().WriteStorageObjectsAsync(*socialService_.Session(),
                                                                  std::move(objects));
        co_return true;
    } catch (const std::exception&) {
        socialService_.ReportFailure("CloudSaveService", "Write Storage Objects");
        co_return false;
    }
}

Engine::Task<bool> CloudSaveService::RemoveProgressAsync() {
    upload_.Clear();
    if (!socialService_.IsAuthenticated()) co_return false;
    try {
        co_await GameServer::GameServerStorageExtensions::DeleteAllStorageExceptAsync(
            socialService_.Client(), *socialService_.Session());
        co_return true;
    } catch (const std::exception&) {
        socialService_.ReportFailure("CloudSaveService", "Delete All Storage Except");
        co_return false;
    }
}

}  // namespace Features::Social
