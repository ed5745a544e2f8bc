#include "quarrow/social/account/SocialService.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/backend_client/base/AppInfo.h"
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/utilities/RetryPause.h"
#include "quarrow/gameplay/level_service/LevelProgress.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/social/account/PlayerMetaData.h"
#include "quarrow/social/account/SocialConfig.h"

namespace Features::Social {

constexpr int64_t StatusUnauthorized = 401;
constexpr const char* NotConnected = "Not Connected";

SocialService::SocialService(const Settings& settings, Level::LevelService& levelService,
                             const Infrastructure::ConfigProvider& configProvider,
                             const UserAuthenticateEvent& userAuthenticateEvent,
                             const UserDataUpdateEvent& userDataUpdateEvent)
    : levelService_(levelService),
      socialConfig_(configProvider.Get<SocialConfig>()),
      userAuthenticateEvent_(userAuthenticateEvent),
      userDataUpdateEvent_(userDataUpdateEvent),
      client_{.scheme = "https",
              .host = settings.serverHost,
              .port = settings.serverPort,
              .serverKey = settings.serverKey} {}

void SocialService::Initialize() {
    levelIncrements_ = levelService_.OnLevelIncremented.Subscribe([this] { Authenticate(); });
    Authenticate();
}

void SocialService::Deinitialize() {
    levelIncrements_.Dispose();
    tasks_.Clear();
    trying_.Clear();
    session_.reset();
    isAuthenticating_ = false;
}

void SocialService::Load(Infrastructure::Progress& progress) {
    account_ = &progress.features["account"].Open<PlayerAccount>();
}

void SocialService::Save(Infrastructure::Progress&) {
    if (session_) *account_ = {session_->userId, session_->username};
}

bool SocialService::IsFeatureEnabled() const {
    return socialConfig_.Feature().isFeatureEnabled;
}

bool SocialService::IsUnlocked() const {
    return IsFeatureEnabled() && levelService_.CurrentLevelNumber() >= socialConfig_.Feature().unlockLevel;
}

std::string SocialService::GetPlayerId() const {
    return session_ ? session_->userId : NotConnected;
}

std::string SocialService::GetPlayerName() const {
    return session_ ? session_->username : NotConnected;
}

PlayerAccount SocialService::KnownAccount() const {
    if (isAuthenticating_ && account_ && !account_->id.empty()) return *account_;
    return {GetPlayerId(), GetPlayerName()};
}

void SocialService::Authenticate() {
    if (IsFeatureEnabled() && !IsAuthenticated() && !isAuthenticating_) tasks_.Run(AuthenticateAsync());
}

Engine::Task<bool> SocialService::TryAuthenticateAsync(Engine::CancellationToken token) {
    Authenticate();
    co_await Engine::Until([this] { return !isAuthenticating_; }, std::move(token));
    co_return IsAuthenticated();
}

Engine::Task<> SocialService::UntilAuthenticatedAsync() {
    co_await Engine::Until([this] { return IsAuthenticated(); });
}

Engine::Task<> SocialService::AuthenticateAsync() {
    isAuthenticating_ = true;
    try {
        session_ = co_await client_.AuthenticateDeviceAsync(
            Velmora::Services::VelmoraAppInfo::Instance().DeviceId());
    } catch (const std::exception&) {
        ReportFailure("SocialService", "User Authentication");
    }
    isAuthenticating_ = false;
    userAuthenticateEvent_.Execute();
    if (!IsAuthenticated() && trying_.IsIdle()) trying_.Run(TryUntilAuthenticatedAsync());
}

Engine::Task<> SocialService::TryUntilAuthenticatedAsync() {
    for (Infrastructure::RetryPause pause; !IsAuthenticated();) {
        co_await Engine::UnscaledSeconds(pause.Next());
        co_await TryAuthenticateAsync({});
    }
}

void SocialService::ReportFailure(std::string_view tag, std::string_view call) {
    Engine::Log::Warning("[{}] {} failed! {}", tag, call,
                         Engine::DescribeException(std::current_exception()));
    try {
        throw;
    } catch (const GameServer::ApiResponseException& error) {
        // A late answer may be about the session before.
        if (error.StatusCode() != StatusUnauthorized || !session_ ||
            error.SessionToken() != session_->authToken)
            return;
        session_.reset();
        Authenticate();
    } catch (...) {
        // Nothing more to learn from it.
    }
}

Engine::Task<std::optional<GameServer::ApiUser>> SocialService::UpdateUserDisplayNameAsync(
    std::string displayName) {
    co_return co_await UpdateAccountAsync(std::move(displayName), std::nullopt);
}

PlayerMetaData SocialService::MetaDataWith(PlayerProfile::PlayerProfileAvatarDto looks) const {
    const auto& won = levelService_.LevelStatistics();
    return {std::move(looks), {won.firstWinCount, won.totalWinCount, won.maxWinStreak}};
}

Engine::Task<std::optional<GameServer::ApiUser>> SocialService::WriteUserMetaDataAsync(
    const PlayerProfile::PlayerProfileAvatarDto& avatar, std::string displayName) {
    co_return co_await UpdateAccountAsync(std::move(displayName), Engine::ToJson(MetaDataWith(avatar)));
}

Engine::Task<std::optional<GameServer::ApiUser>> SocialService::UpdateAccountAsync(
    GameServer::Text displayName, GameServer::Text avatarUrl) {
    if (!session_) co_return std::nullopt;
    try {
        auto user = co_await GameServer::GameServerAccountExtensions::UpdateAccountExAsync(
            client_, *session_,
            {.requestBody = {.avatarUrl = std::move(avatarUrl),
                             .displayName = std::move(displayName),
                             .username = session_->username}});
        userDataUpdateEvent_.Execute({user.displayName.value_or(""), user.avatarUrl.value_or("")});
        co_return user;
    } catch (const std::exception&) {
        ReportFailure("SocialService", "Update User");
        co_return std::nullopt;
    }
}

}  // namespace Features::Social
