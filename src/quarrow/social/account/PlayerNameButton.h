// The account's name. A tap copies it, so that players can tell support who they are.
#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Display;
}
namespace Infrastructure {
class LinkButton;
}

namespace Features::Social {

class SocialService;
class UserAuthenticateEvent;

class PlayerNameButton final : public Engine::Component {
public:
    explicit PlayerNameButton(Infrastructure::LinkButton& button) : button_(button) {}
    void Construct(const SocialService& social, UserAuthenticateEvent& logIns, Engine::Display& display);

private:
    void OnEnabled() override;
    void OnDisabled() override { subscriptions_.Clear(); }
    void ShowName();
    Engine::Task<> CopyAsync();

    Engine::Ref<Infrastructure::LinkButton> button_;
    const SocialService* social_ = nullptr;
    UserAuthenticateEvent* logIns_ = nullptr;
    Engine::Display* display_ = nullptr;
    Engine::Subscriptions subscriptions_;
};
PlayerNameButton& AddPlayerNameButton(Engine::SceneObject& parent);

}  // namespace Features::Social
