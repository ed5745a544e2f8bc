// What other players see of the player, as the save record keeps it.
#pragma once

#include <string>

#include "engine/json/JsonFields.h"

namespace Features::PlayerProfile {

// The chosen looks, each an id of PlayerProfileConfiguration. The server shows them to other players.
struct PlayerProfileAvatarDto {
    std::string avatarId;
    std::string frameId;
    std::string fontId;

    bool operator==(const PlayerProfileAvatarDto&) const = default;
    static constexpr auto Fields() {
        using Engine::Field;
        using D = PlayerProfileAvatarDto;
        return Engine::FieldList(Field("a", &D::avatarId), Field("f", &D::frameId), Field("fnt", &D::fontId));
    }
};

struct PlayerProfileData {
    std::string displayName;
    std::string avatarId;
    std::string frameId;
    std::string fontId;
    bool tutorialCompleted = false;
    bool goldProfileAvailable = false;  // the premium frame and font may be worn

    PlayerProfileAvatarDto Looks() const { return {avatarId, frameId, fontId}; }
    static constexpr auto Fields() {
        using Engine::Field;
        using D = PlayerProfileData;
        return Engine::FieldList(Field("n", &D::displayName), Field("a", &D::avatarId),
                                 Field("f", &D::frameId), Field("fnt", &D::fontId),
                                 Field("tc", &D::tutorialCompleted), Field("gp", &D::goldProfileAvailable));
    }
};

}  // namespace Features::PlayerProfile
