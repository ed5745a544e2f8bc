#include "quarrow/social/account/SocialConfig.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::Social {

void SocialConfig::ReplaceData(std::string_view json) {
    auto data = Infrastructure::ReadFeatureTable(json, configData_, &SocialDataConfig::feature);
    if (data.leaderboard.empty()) data.leaderboard.emplace_back();
    configData_ = std::move(data);
}

}  // namespace Features::Social
