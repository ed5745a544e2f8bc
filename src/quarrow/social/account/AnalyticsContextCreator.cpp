#include "quarrow/social/account/AnalyticsContextCreator.h"

#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/social/account/SocialService.h"

namespace Features::Social {

std::string AnalyticsContextCreator::GetMainContext(std::span<const std::string> extraJson) const {
    using namespace Infrastructure::JsonUtils;
    const PlayerAccount player = socialService_.KnownAccount();
    std::string json = "{" + CreateValue("player_id", player.id) + CreateValue("player_name", player.name);
    for (const std::string& fragment : extraJson) json += fragment;
    AppendLast(json, '}', ',');
    return json;
}

}  // namespace Features::Social
