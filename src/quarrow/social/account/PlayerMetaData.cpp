#include "quarrow/social/account/PlayerMetaData.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"

namespace Features::Social {

std::optional<PlayerMetaData> PlayerMetaData::Read(std::string_view json) {
    if (json.empty()) return std::nullopt;  // nothing was ever chosen
    try {
        const Engine::JsonValue text = Engine::JsonValue::Parse(json);
        const Engine::JsonNode root = text;
        if (!root["pa"].IsNull()) return Engine::FromJson<PlayerMetaData>(root);
        if (!root["a"].IsNull())
            return PlayerMetaData{.playerAvatar =
                                      Engine::FromJson<PlayerProfile::PlayerProfileAvatarDto>(root)};
    } catch (const std::exception& error) {
        Engine::Log::Info("[SocialService] Old meta-data");
        Engine::Log::Info("[SocialService] Meta-data error: {}", error.what());
    }
    return std::nullopt;
}

}  // namespace Features::Social
