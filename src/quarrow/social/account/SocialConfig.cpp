#include "quarrow/social/account/SocialConfig.h"

#include "engine/json/Json.h"

namespace Features::Social {

void SocialConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<SocialDataConfig>(json);
    if (data.feature.empty()) data.feature.emplace_back();
    if (data.leaderboard.empty()) data.leaderboard.emplace_back();
    configData_ = std::move(data);
}

}  // namespace Features::Social
