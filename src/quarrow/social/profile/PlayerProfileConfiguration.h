// What players can choose from for their profile. Avatars and frames are pictures, by their names in
// content/pictures; a font is a way to write the name.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/social/account/PlayerProfileData.h"

namespace Features::PlayerProfile {

// 3 to 15 letters, digits or spaces.
bool IsValidName(std::string_view name);

struct PlayerProfileFeatureData {
    bool isEnabled = false;
    std::string defaultAvatar;
    std::string defaultFrame;
    std::string defaultFont;
    std::string defaultName;  // a number follows
    // What a player may choose; without the tab all have the default.
    bool isAvatarTabEnabled = false;
    bool isFrameTabEnabled = false;
    bool isNameTabEnabled = false;
    int32_t tutorUnlockLevel = 0;
    std::string seasonPassPremiumFrame;
    std::string seasonPassPremiumFont;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = PlayerProfileFeatureData;
        return Engine::FieldList(
            Field("isEnabled", &D::isEnabled), Field("defaultAvatar", &D::defaultAvatar),
            Field("defaultFrame", &D::defaultFrame), Field("defaultFont", &D::defaultFont),
            Field("defaultName", &D::defaultName), Field("isAvatarTabEnabled", &D::isAvatarTabEnabled),
            Field("isFrameTabEnabled", &D::isFrameTabEnabled),
            Field("isNameTabEnabled", &D::isNameTabEnabled), Field("tutorUnlockLevel", &D::tutorUnlockLevel),
            Field("seasonPassPremiumFrame", &D::seasonPassPremiumFrame),
            Field("seasonPassPremiumFont", &D::seasonPassPremiumFont));
    }
};

struct PlayerProfileAvatarData {
    std::string avatarId;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("avatarId", &PlayerProfileAvatarData::avatarId));
    }
};

struct PlayerProfileFrameData {
    std::string frameId;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("frameId", &PlayerProfileFrameData::frameId));
    }
};

// Plain letters in a colour, white ones with an outline in it, or golden ones.
ENGINE_ENUM(NameFont, int32_t, Plain = 0, Outlined = 1, Golden = 2);

struct PlayerProfileFontData {
    std::string fontId;
    NameFont font{};
    Engine::Color fontColor;
    bool overrideFont = false;  // off: the name looks as the texts around it

    static constexpr auto Fields() {
        using Engine::Field;
        using D = PlayerProfileFontData;
        return Engine::FieldList(Field("fontId", &D::fontId), Field("font", &D::font),
                                 Field("fontColor", &D::fontColor), Field("overrideFont", &D::overrideFont));
    }
};

struct PlayerProfileConfigurationData {
    std::vector<PlayerProfileFeatureData> featureData;
    std::vector<PlayerProfileAvatarData> avatarData;
    std::vector<PlayerProfileFrameData> frameData;
    std::vector<PlayerProfileFontData> fontData;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = PlayerProfileConfigurationData;
        return Engine::FieldList(Field("featureData", &D::featureData), Field("avatarData", &D::avatarData),
                                 Field("frameData", &D::frameData), Field("fontData", &D::fontData));
    }
};

class PlayerProfileConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    const PlayerProfileFeatureData& Feature() const { return configData_.featureData.front(); }
    const std::vector<PlayerProfileAvatarData>& Avatars() const { return configData_.avatarData; }
    const std::vector<PlayerProfileFrameData>& Frames() const { return configData_.frameData; }
    const std::vector<PlayerProfileFontData>& Fonts() const { return configData_.fontData; }
    // The default one for an id that is not offered; one that changes nothing when that is missing too.
    const PlayerProfileFontData& GetFont(std::string_view fontId) const;
    // The default in place of what can't be chosen: that may come from an older game or another player. Where
    // the table names no default, all looks stay as they were.
    PlayerProfileAvatarDto Offered(PlayerProfileAvatarDto looks) const;

    void ReplaceData(std::string_view json) override;

private:
    PlayerProfileConfigurationData configData_{.featureData = {{}}};
};

}  // namespace Features::PlayerProfile
