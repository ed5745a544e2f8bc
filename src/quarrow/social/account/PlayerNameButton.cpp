#include "quarrow/social/account/PlayerNameButton.h"

#include "engine/platform/Display.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/account/TextKeys.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Features::Social {

namespace Keys = Infrastructure::LocKeys::PlayerName;

void PlayerNameButton::Construct(const SocialService& social, UserAuthenticateEvent& logIns,
                                 Engine::Display& display) {
    social_ = &social;
    logIns_ = &logIns;
    display_ = &display;
}

void PlayerNameButton::OnEnabled() {
    ShowName();
    subscriptions_ += button_->OnClick.Subscribe([this] {
        if (social_->IsAuthenticated()) Run(CopyAsync());
    });
    // The settings may be open before the device has logged in.
    subscriptions_ += logIns_->Subscribe([this] { ShowName(); });
}

void PlayerNameButton::ShowName() {
    button_->SetText(Infrastructure::TextOf(Keys::Name, social_->GetPlayerName()));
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
