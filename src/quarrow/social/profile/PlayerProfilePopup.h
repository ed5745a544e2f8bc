// A player's picture, name, level and records; the player's own profile can be edited from here.
#pragma once

#include <array>

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
}
namespace Features::Social {
struct PlayerMetaData;
}

namespace Features::PlayerProfile {

class PlayerProfileConfiguration;
class ProfilePicture;

class PlayerProfilePopup final : public Infrastructure::PopupBase {
public:
    struct Stat {
        Engine::Ref<Engine::Text> nameTxt, valueTxt;
    };
    struct Pieces {
        Engine::Ref<Engine::Text> levelTxt, nameTxt, statHeaderTxt;
        Engine::Ref<ProfilePicture> picture;
        Engine::Ref<Infrastructure::GameButton> editBtn;
        std::array<Stat, 3> stats;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit PlayerProfilePopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    Engine::Event<> OnEdit;

    // Everything in the metadata must be offered.
    void Refresh(const std::string& name, int level, const Social::PlayerMetaData& metaData,
                 const PlayerProfileConfiguration& configuration);
    void SetEditEnabled(bool isEnabled);
    // Whether it shows the player's own profile.
    bool IsEditEnabled() const;

private:
    void OnInitialize() override;
    void OnDeinitialize() override { click_.Dispose(); }

    Pieces pieces_;
    Engine::Subscription click_;
};
PlayerProfilePopup& BuildPlayerProfilePopup(Engine::SceneObject& popup);

}  // namespace Features::PlayerProfile
