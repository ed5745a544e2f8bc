// A player as others see them: the face in its frame, and the name written the player's own way.
//
//     ProfilePicture& picture = AddProfilePicture(row, 96);
//     picture.SetAvatar("face-fox");
//     WriteName(*nameTxt, name, configuration.GetFont(fontId));
#pragma once

#include "quarrow/social/profile/PlayerProfileConfiguration.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::PlayerProfile {

class ProfilePicture final : public Engine::Component {
public:
    ProfilePicture(Infrastructure::Icon& frame, Infrastructure::Icon& avatar)
        : frame_(frame), avatar_(avatar) {}

    void SetAvatar(std::string avatarId) { avatar_->SetPicture(std::move(avatarId)); }
    void SetFrame(std::string frameId) { frame_->SetPicture(std::move(frameId)); }

private:
    Engine::Ref<Infrastructure::Icon> frame_, avatar_;
};
ProfilePicture& AddProfilePicture(Engine::SceneObject& parent, float size);

// Its size and place stay.
void WriteName(Engine::Text& text, std::string name, const PlayerProfileFontData& font);

}  // namespace Features::PlayerProfile
