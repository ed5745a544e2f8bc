// The player's account on the game server. The device logs in by its own id, beside the start of the game:
// nothing waits for it, and without a connection everything but the online features works. It tries again until
// it succeeds, so that whoever calls finds a session soon after there is a connection.
//
// Cloud save and the other online features make their calls with Client() and Session():
//
//     if (const GameServer::Session* session = social.Session())
//         co_await social.Client().WriteStorageObjectsAsync(*session, objects);
#pragma once

#include <optional>

#include "engine/json/JsonFields.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/backend_client/game_server/Client.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class ConfigProvider;
}
namespace Features::Level {
class LevelService;
}

namespace Features::PlayerProfile {
struct PlayerProfileAvatarDto;
}

namespace Features::Social {

class SocialConfig;
struct PlayerMetaData;

// Of the game server. A device keeps the same one.
struct PlayerAccount {
    std::string id;
    std::string name;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("id", &PlayerAccount::id),
                                 Engine::Field("name", &PlayerAccount::name));
    }
};

// After every log-in, whether it succeeded or not.
class UserAuthenticateEvent : public Engine::ReactiveCommand<> {};

// The server has taken a change of the player's name or looks.
struct UserData {
    std::string displayName;
    std::string avatarUrl;  // PlayerMetaData::Read
};
class UserDataUpdateEvent : public Engine::ReactiveCommand<UserData> {};

class SocialService final : public Infrastructure::ISystemInitializable,
                            public Infrastructure::ISystemDeinitializable,
                            public Infrastructure::ISavable {
public:
    // Which server the build belongs to.
    struct Settings {
        std::string serverHost;
        int serverPort = 443;
        std::string serverKey;
    };
    SocialService(const Settings& settings, Level::LevelService& levelService,
                  const Infrastructure::ConfigProvider& configProvider,
                  const UserAuthenticateEvent& userAuthenticateEvent,
                  const UserDataUpdateEvent& userDataUpdateEvent);

    void Initialize() override;
    void Deinitialize() override;
    void Load(Infrastructure::Progress& progress) override;
    void Save(Infrastructure::Progress& progress) override;

    // Whether the player is logged in, after another try when that is needed. For what the player waits for.
    Engine::Task<bool> TryAuthenticateAsync(Engine::CancellationToken token);
    // Ends when the player is logged in, without a try of its own: the device tries by itself, with pauses. For
    // whatever the player doesn't wait for.
    Engine::Task<> UntilAuthenticatedAsync();

    bool IsFeatureEnabled() const;
    bool IsUnlocked() const;
    bool IsAuthenticating() const { return isAuthenticating_; }
    bool IsAuthenticated() const { return session_.has_value(); }

    const GameServer::Client& Client() const { return client_; }
    // Null until the device is logged in.
    const GameServer::Session* Session() const { return session_ ? &*session_ : nullptr; }
    // Of the account; "Not Connected" without a session.
    std::string GetPlayerId() const;
    std::string GetPlayerName() const;
    // The same, but while the device is still logging in, the account that it had before.
    PlayerAccount KnownAccount() const;
    // To be called where a call's exception is caught: logs it under the call's name. When the server doesn't
    // take the session any more, which happens after weeks, the device logs in anew.
    void ReportFailure(std::string_view tag, std::string_view call);

    // What the others see of a player with such looks who has won as much as this one.
    PlayerMetaData MetaDataWith(PlayerProfile::PlayerProfileAvatarDto looks) const;
    // Both answer the account as the server stored it: a name it refuses comes back as "***". Nothing without
    // a session, or when it failed.
    Engine::Task<std::optional<GameServer::ApiUser>> UpdateUserDisplayNameAsync(std::string displayName);
    // The name comes along, as an account has none until the player chooses one; the others would see none.
    Engine::Task<std::optional<GameServer::ApiUser>> WriteUserMetaDataAsync(
        const PlayerProfile::PlayerProfileAvatarDto& avatar, std::string displayName);

private:
    void Authenticate();
    Engine::Task<> AuthenticateAsync();
    Engine::Task<> TryUntilAuthenticatedAsync();
    Engine::Task<std::optional<GameServer::ApiUser>> UpdateAccountAsync(GameServer::Text displayName,
                                                                        GameServer::Text avatarUrl);

    Level::LevelService& levelService_;
    const SocialConfig& socialConfig_;
    const UserAuthenticateEvent& userAuthenticateEvent_;
    const UserDataUpdateEvent& userDataUpdateEvent_;
    GameServer::Client client_;
    std::optional<GameServer::Session> session_;
    bool isAuthenticating_ = false;
    PlayerAccount* account_ = nullptr;  // the save record's own
    Engine::Subscription levelIncrements_;
    Engine::TaskScope tasks_, trying_;
};

}  // namespace Features::Social
