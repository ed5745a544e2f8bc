// The two questions of the PlayerProfileTutorial. They stay until it closes them.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Engine {
class TextInput;
}
namespace Infrastructure {
class ConfigProvider;
class GameButton;
}  // namespace Infrastructure
namespace Features::PlayerProfile {
class ProfileChoiceList;
}

namespace Features::Tutorials {

class PlayerProfileQuestionPopup : public Infrastructure::PopupBase {
public:
    // With what was chosen.
    Engine::Event<const std::string&> OnSave;
    // A character that no name may have was typed, and dropped.
    Engine::Event<> OnWrongSymbol;

protected:
    void OnDeinitialize() override { subscriptions_.Clear(); }

    Engine::Subscriptions subscriptions_;
};

class PlayerProfileNamePopup final : public PlayerProfileQuestionPopup {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, changeNameTxt;
        Engine::Ref<Engine::TextInput> playerNameEdit;
        Engine::Ref<Infrastructure::GameButton> saveBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit PlayerProfileNamePopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void Refresh(const std::string& name);
    const Engine::Ref<Infrastructure::GameButton>& SaveButton() const { return pieces_.saveBtn; }

private:
    void OnInitialize() override;

    Pieces pieces_;
};
PlayerProfileNamePopup& BuildPlayerProfileNamePopup(Engine::SceneObject& popup);

class PlayerProfileAvatarPopup final : public PlayerProfileQuestionPopup {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt;
        Engine::Ref<PlayerProfile::ProfileChoiceList> avatarList;
        Engine::Ref<Infrastructure::GameButton> saveBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit PlayerProfileAvatarPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const Infrastructure::ConfigProvider& configProvider) {
        configProvider_ = &configProvider;
    }

    void Refresh(const std::string& avatarId);
    const Engine::Ref<Infrastructure::GameButton>& SaveButton() const { return pieces_.saveBtn; }

private:
    void OnInitialize() override;

    Pieces pieces_;
    const Infrastructure::ConfigProvider* configProvider_ = nullptr;
    std::string currentAvatarId_;
};
PlayerProfileAvatarPopup& BuildPlayerProfileAvatarPopup(Engine::SceneObject& popup);

}  // namespace Features::Tutorials
