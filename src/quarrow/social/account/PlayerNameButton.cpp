#include "quarrow/social/account/PlayerNameButton.h"

#include "engine/platform/Display.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/account/TextKeys.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Features::Social {

namespace Keys = Infrastructure::LocKeys::PlayerName;

void PlayerNameButton::Construct(const SocialService& social, Engine::Display& display) {
    social_ = &social;
    display_ = &display;
}

void PlayerNameButton::OnEnabled() {
    ShowName();
    clicks_ = button_->OnClick.Subscribe([this] {
        if (social_->IsAuthenticated()) Run(CopyAsync());
    });
}

void PlayerNameButton::ShowName() {
    button_->SetText(Infrastructure::TextOf(Keys::Name, social_->KnownAccount().name));
}

Engine::Task<> PlayerNameButton::CopyAsync() {
    display_->CopyToClipboard(social_->GetPlayerName());
    button_->SetText(Infrastructure::TextOf(Keys::Copied));
    co_await Engine::UnscaledSeconds(1.7f);
    ShowName();
}

PlayerNameButton& AddPlayerNameButton(Engine::SceneObject& parent) {
    Infrastructure::LinkButton& button = Infrastructure::AddLink(parent, {});
    button.Object().SetName("PlayerName");
    return button.Object().Add<PlayerNameButton>(button);
}

}  // namespace Features::Social
