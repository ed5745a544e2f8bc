// Where players choose a face, a frame, a way to write their name, and the name itself. Nothing is settled
// before they save; what happens then is the PlayerProfileController's business.
#pragma once

#include "quarrow/social/account/PlayerProfileData.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Engine {
class TextInput;
}
namespace Infrastructure {
class ConfigProvider;
class GameButton;
}  // namespace Infrastructure

namespace Features::PlayerProfile {

class PlayerProfileConfiguration;
class ProfileChoiceList;
class ProfilePicture;

class PlayerProfileEditPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt;
        Engine::Ref<ProfilePicture> picture;
        Engine::Ref<Engine::TextInput> nameInput;
        Engine::Ref<Engine::SceneObject> tabsRoot;
        Engine::Ref<ProfileChoiceList> avatars, frames, fonts;
        Engine::Ref<Infrastructure::GameButton> saveBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit PlayerProfileEditPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const Infrastructure::ConfigProvider& configProvider);

    // With the name, avatar, frame and font as they were chosen.
    Engine::Event<const PlayerProfileData&> OnSave;
    // A character that no name may have was typed, and dropped.
    Engine::Event<> OnWrongSymbol;
    Engine::Event<const std::string&> OnLockedChosen;

    void Refresh(const PlayerProfileData& saved);
    const Engine::Ref<Infrastructure::GameButton>& SaveButton() const { return pieces_.saveBtn; }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { subscriptions_.Clear(); }
    void AddChoices();
    void AddTabs();
    void SetAvatar(const std::string& avatarId);
    void SetFrame(const std::string& frameId);
    void SetFont(const std::string& fontId);
    void Save();

    Pieces pieces_;
    const PlayerProfileConfiguration* configuration_ = nullptr;
    std::vector<Engine::Ref<ProfilePicture>> framedFaces_;
    PlayerProfileData current_;
    Engine::Subscriptions subscriptions_;
};
PlayerProfileEditPopup& BuildPlayerProfileEditPopup(Engine::SceneObject& popup);

}  // namespace Features::PlayerProfile
