// The round button that opens the settings, in the upper right corner of menu and level.
#pragma once

#include "quarrow/toolkit/ui/Buttons.h"

namespace Infrastructure {

class SettingsUIButton final : public Engine::Component {
public:
    explicit SettingsUIButton(GameButton& button) : button_(button) {}

    Engine::Event<> OnClick;

    void Initialize() {
        click_ = button_->OnClick.Subscribe([this] { OnClick.Raise(); });
    }
    void Deinitialize() { click_.Dispose(); }

    // A hard level colours it like its own buttons.
    void SetDifficultySkin(Tone tone) { button_->SetTone(tone); }

private:
    Engine::Ref<GameButton> button_;
    Engine::Subscription click_;
};

SettingsUIButton& BuildSettingsUIButton(Engine::SceneObject& hud);

}  // namespace Infrastructure
