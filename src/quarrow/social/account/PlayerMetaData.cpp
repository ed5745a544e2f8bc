#include "quarrow/social/account/PlayerMetaData.h"

#include "engine/json/Json.h"

namespace Features::Social {

std::optional<PlayerMetaData> PlayerMetaData::Read(std::string_view json) {
    try {
        const Engine::JsonValue text = Engine::JsonValue::Parse(json);
        const Engine::JsonNode root = text;
        if (!root["pa"].IsNull()) return Engine::FromJson<PlayerMetaData>(root);
        if (!root["a"].IsNull())
            return PlayerMetaData{.playerAvatar =
                                      Engine::FromJson<PlayerProfile::PlayerProfileAvatarDto>(root)};
    } catch (const std::exception&) {
    }
    return std::nullopt;
}

}  // namespace Features::Social
