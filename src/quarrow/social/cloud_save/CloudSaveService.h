// The player's copy of the progress in the cloud. A device that starts anew looks there once, as soon as it
// is logged in, and goes on with what it finds; when the player has got somewhere here meanwhile, they choose
// which game to keep. From then on the device only sends: the whole progress at every interruption, right
// after it was saved here.
//
//     not settled --(nothing there, or chosen)--> settled; saved in CloudSaveState
//
// Nothing waits for any of it. A level in play is never disturbed.
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/backend_client/game_server/Client.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class ConfigProvider;
class LoadScreenUI;
class PopupService;
class SaveStorage;
class SceneLoadController;
}  // namespace Infrastructure
namespace Features::Events {
class LevelLoadedEvent;
class LevelStartedEvent;
}  // namespace Features::Events
namespace Features::Level {
class LevelService;
}

namespace Features::Social {

class SocialConfig;
class SocialService;
class UserAuthenticateEvent;

class CloudSaveService final : public Infrastructure::ISystemInitializable,
                               public Infrastructure::ISystemDeinitializable {
public:
    CloudSaveService(Infrastructure::SaveStorage& saveStorage, const SocialService& socialService,
                     const Infrastructure::ConfigProvider& configProvider,
                     const Level::LevelService& levelService, Infrastructure::PopupService& popupService,
                     const Infrastructure::SceneLoadController& scenes,
                     const Infrastructure::LoadScreenUI& loadScreen,
                     UserAuthenticateEvent& userAuthenticateEvent, Events::LevelLoadedEvent& levelLoadedEvent,
                     Events::LevelStartedEvent& levelStartedEvent);

    void Initialize() override;
    void Deinitialize() override;

    // What was saved last; nothing before it is settled whose game this is. Returns at once.
    void UploadAllProgressSafe();
    // The player's level alone, by which the server forms groups. Whether it has it.
    Engine::Task<bool> UploadServerProgressAsync();
    // Deletes all that the server holds of the player. Whether it did.
    Engine::Task<bool> RemoveProgressAsync();

private:
    Engine::Task<> DownloadAsync();
    Engine::Task<std::optional<bool>> AskAsync(const Infrastructure::Progress& cloud);
    bool IsGoodMoment() const;
    bool HasPlayedHere() const;
    void Settle();
    void GoOnWith(Infrastructure::Progress cloud);
    bool IsUploadAllowed() const;
    Engine::Task<bool> UploadAsync(std::vector<Nakama::WriteStorageObject> objects);

    Infrastructure::SaveStorage& saveStorage_;
    const SocialService& socialService_;
    const SocialConfig& socialConfig_;
    const Level::LevelService& levelService_;
    Infrastructure::PopupService& popupService_;
    const Infrastructure::SceneLoadController& scenes_;
    const Infrastructure::LoadScreenUI& loadScreen_;
    UserAuthenticateEvent& userAuthenticateEvent_;
    Events::LevelLoadedEvent& levelLoadedEvent_;
    Events::LevelStartedEvent& levelStartedEvent_;
    bool isLevelWaiting_ = false;  // for its first touch
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope download_, upload_;
};

}  // namespace Features::Social
