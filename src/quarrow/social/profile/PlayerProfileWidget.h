// The player's own picture in the upper left corner of the menu; a tap opens the profile.
#pragma once

#include "quarrow/social/profile/ProfilePicture.h"
#include "quarrow/toolkit/buttons/CustomButton.h"

namespace Features::PlayerProfile {

class PlayerProfileWidget final : public Engine::Component {
public:
    PlayerProfileWidget(Infrastructure::CustomButton& button, ProfilePicture& picture)
        : button_(button), picture_(picture) {}

    ProfilePicture& Picture() const { return *picture_; }
    Engine::Event<>& OnClick() const { return button_->OnClick; }

private:
    Engine::Ref<Infrastructure::CustomButton> button_;
    Engine::Ref<ProfilePicture> picture_;
};
PlayerProfileWidget& BuildPlayerProfileWidget(Engine::SceneObject& hud);

}  // namespace Features::PlayerProfile
