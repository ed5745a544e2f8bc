// The player's copy of the progress in the cloud, and whose game this is. A device that starts anew looks
// into the cloud as soon as it is logged in. A player without progress here goes on with the game in the
// cloud; one with progress in both is asked which to keep, as the first thing in the next scene. What was paid
// for in the other one comes along (IMovesOver). From then on the device only sends: the whole progress at
// every interruption, right after it was saved here, and after every purchase.
//
//     not settled --(nothing there, or chosen)--> settled; saved in CloudSaveState
//
// The start waits for none of it. But a service that gives the player something for good, such as a purchase
// that waits in the store, first waits until it is settled:
//
//     co_await cloudSave.UntilSettledAsync(token);
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/backend_client/game_server/Client.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/save/CloudSaveState.h"
#include "quarrow/core/utilities/RetryPause.h"

namespace Infrastructure {
class ConfigProvider;
class LoadScreenUI;
class PopupService;
class SaveStorage;
class SystemsRegistryGlobal;
}  // namespace Infrastructure
namespace Features::Level {
class LevelService;
}

namespace Features::Social {

class SocialConfig;
class SocialService;
struct CloudGame;
class UserAuthenticateEvent;

class CloudSaveService final : public Infrastructure::ISystemInitializable,
                               public Infrastructure::ISystemDeinitializable {
public:
    CloudSaveService(Engine::Scope& services, Infrastructure::SaveStorage& saveStorage,
                     Infrastructure::SystemsRegistryGlobal& systems, SocialService& socialService,
                     const Infrastructure::ConfigProvider& configProvider,
                     const Level::LevelService& levelService, Infrastructure::PopupService& popupService,
                     const Infrastructure::LoadScreenUI& loadScreen,
                     UserAuthenticateEvent& userAuthenticateEvent);

    ~CloudSaveService() override;

    void Initialize() override;
    void Deinitialize() override;

    // Ends when it is settled whose game this is, or after some seconds in which the cloud didn't tell. A game
    // that turns up later still takes over what was paid for.
    Engine::Task<> UntilSettledAsync(Engine::CancellationToken token);
    // The player sees a new scene in which nothing has begun yet: the moment for the question, if there is
    // one.
    Engine::Task<> SettleAsync(Engine::CancellationToken token);

    // While the caller keeps the answer, a level waits for its first touch: nobody would notice if the game
    // were another one.
    [[nodiscard]] std::shared_ptr<void> LevelWaits();

    // What was saved last. Returns at once, and goes on trying until it has arrived or is replaced; before it
    // is settled whose game this is, it waits for that.
    void UploadAllProgressSafe();
    // The same, and ends with whether the first try succeeded. True also where the cloud holds no game at all.
    Engine::Task<bool> UploadAllProgressAsync();
    // The last try to upload the progress has failed.
    bool IsAway() const { return failedCopy_ > arrivedCopy_; }
    // The player's level alone, by which the server forms groups. Whether it has it.
    Engine::Task<bool> UploadServerProgressAsync();
    // Deletes all that the server holds of the player. Whether it did.
    Engine::Task<bool> RemoveProgressAsync();

private:
    Engine::Task<> DownloadAsync();
    // Whether the cloud has answered.
    Engine::Task<bool> ReadAsync(std::optional<CloudGame>& found);
    Engine::Task<> GiveUpLaterAsync();
    CloudSaveState& State() const;
    void Settle();
    bool IsSettled() const { return State().isDownloaded; }
    bool HasPlayedHere() const;
    bool IsUntouched() const;
    // Which of two games that were played; nothing when the scene ended before the answer.
    Engine::Task<std::optional<bool>> AskAsync(Engine::CancellationToken token);
    // Whether the application now starts anew.
    bool Keep(bool isCloudChosen);
    void BringBackLostSections();
    std::vector<std::string>& LostSections();
    bool IsCloudSaveOn() const;
    bool IsUploadAllowed() const;
    bool CanReplaceCopy();
    Engine::Task<> UploadCopyAsync(int copy, std::vector<GameServer::WriteStorageObject> objects);
    Engine::Task<bool> UploadAsync(std::vector<GameServer::WriteStorageObject> objects);

    Engine::Scope& services_;
    Infrastructure::SaveStorage& saveStorage_;
    Infrastructure::SystemsRegistryGlobal& systems_;
    SocialService& socialService_;
    const SocialConfig& socialConfig_;
    const Level::LevelService& levelService_;
    Infrastructure::PopupService& popupService_;
    const Infrastructure::LoadScreenUI& loadScreen_;
    UserAuthenticateEvent& userAuthenticateEvent_;

    std::unique_ptr<CloudGame> cloud_;  // the other game, until one of the two is kept
    bool isCloudSilent_ = true;         // also when this could not start
    // The copies sent, by their numbers.
    int lastCopy_ = 0, arrivedCopy_ = 0, failedCopy_ = 0;
    Infrastructure::RetryPause untilNextUpload_;  // a newer copy doesn't begin with short pauses again
    std::weak_ptr<void> waitingLevel_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope download_, upload_, patience_;
};

}  // namespace Features::Social
