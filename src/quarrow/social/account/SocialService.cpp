#include "quarrow/social/account/SocialService.h"

#include "engine/base/Log.h"
#include "quarrow/backend_client/AppInfo.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/social/account/SocialConfig.h"

namespace Features::Social {

SocialService::SocialService(const Settings& settings, Level::LevelService& levelService,
                             const Infrastructure::ConfigProvider& configProvider,
                             const UserAuthenticateEvent& userAuthenticateEvent)
    : levelService_(levelService),
      socialConfig_(configProvider.Get<SocialConfig>()),
      userAuthenticateEvent_(userAuthenticateEvent),
      client_{.scheme = "https", .host = settings.serverHost, .serverKey = settings.serverKey} {}

void SocialService::Initialize() {
    levelIncrements_ = levelService_.OnLevelIncremented.Subscribe([this] { Authenticate(); });
    Authenticate();
}

void SocialService::Deinitialize() {
    levelIncrements_.Dispose();
    tasks_.Clear();
    session_.reset();
    isAuthenticating_ = false;
}

bool SocialService::IsFeatureEnabled() const {
    return socialConfig_.Feature().isFeatureEnabled;
}

bool SocialService::IsUnlocked() const {
    return IsFeatureEnabled() && levelService_.CurrentLevelNumber() >= socialConfig_.Feature().unlockLevel;
}

std::string SocialService::GetPlayerId() const {
    return session_ ? session_->userId : "Not Connected";
}

std::string SocialService::GetPlayerName() const {
    return session_ ? session_->username : "Not Connected";
}

void SocialService::Authenticate() {
    if (IsFeatureEnabled() && !IsAuthenticated() && !isAuthenticating_) tasks_.Run(AuthenticateAsync());
}

Engine::Task<> SocialService::AuthenticateAsync() {
    isAuthenticating_ = true;
    try {
        session_ = co_await client_.AuthenticateDeviceAsync(
            Velmora::Services::VelmoraAppInfo::Instance().DeviceId());
    } catch (const std::exception&) {
        Engine::Log::Warning("[SocialService] User Authentication failed! {}",
                             Engine::DescribeException(std::current_exception()));
    }
    isAuthenticating_ = false;
    userAuthenticateEvent_.Execute();
}

}  // namespace Features::Social
