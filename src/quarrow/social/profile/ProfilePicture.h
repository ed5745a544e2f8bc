// A player as others see them: the face in its frame, and the name written the player's own way.
//
//     ProfilePicture& picture = AddProfilePicture(row, 96);
//     picture.Show(looks, configuration);
//     WriteName(*nameTxt, name, configuration.GetFont(fontId));
#pragma once

#include "quarrow/social/profile/PlayerProfileConfiguration.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::PlayerProfile {

class ProfilePicture final : public Engine::Component {
public:
    ProfilePicture(Infrastructure::Icon& frame, Infrastructure::Icon& avatar)
        : frame_(frame), avatar_(avatar) {}

    // The defaults stand for what came with a later game and has no picture in this one.
    void Show(const PlayerProfileAvatarDto& looks, const PlayerProfileConfiguration& configuration);
    void SetAvatar(const std::string& avatarId, const PlayerProfileConfiguration& configuration);
    void SetFrame(const std::string& frameId, const PlayerProfileConfiguration& configuration);
    const std::string& ShownAvatar() const { return avatar_->PictureName(); }

private:
    const std::string& Known(const std::string& id, const std::string& usual) const;

    Engine::Ref<Infrastructure::Icon> frame_, avatar_;
};
ProfilePicture& AddProfilePicture(Engine::SceneObject& parent, float size);

// Its size and place stay.
void WriteName(Engine::Text& text, std::string name, const PlayerProfileFontData& font);

}  // namespace Features::PlayerProfile
