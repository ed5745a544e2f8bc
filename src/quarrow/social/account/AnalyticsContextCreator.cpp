#include "quarrow/social/account/AnalyticsContextCreator.h"

#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/social/account/SocialService.h"

namespace Features::Social {

std::string AnalyticsContextCreator::GetMainContext(std::span<const std::string> extraJson) const {
    using namespace Infrastructure::JsonUtils;
    std::string json = "{" + CreateValue("player_id", socialService_.GetPlayerId()) +
                       CreateValue("player_name", socialService_.GetPlayerName());
    for (const std::string& fragment : extraJson) json += fragment;
    AppendLast(json, '}', ',');
    return json;
}

}  // namespace Features::Social
