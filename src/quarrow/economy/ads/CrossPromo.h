// The box that recommends another game of the publisher: a short video, its name, and a tap that leads there.
// No screen has one yet. It shows when it is told to:
//
//     CrossPromo& promo = instantiator.Instantiate<CrossPromo>(BuildCrossPromo, column);
//     promo.Show();
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
class Text;
class VideoPlayer;
}  // namespace Engine

namespace Infrastructure {

class CrossPromoService;
class CustomButton;

class CrossPromo final : public Engine::Component {
public:
    struct Pieces {
        Engine::Ref<Engine::VideoPlayer> player;
        Engine::Ref<Engine::Text> title;
        Engine::Ref<CustomButton> button;
    };
    explicit CrossPromo(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(CrossPromoService& service);

    // The next game each time; the box stays away when there is none, or its video can't be shown.
    void Show();
    void Hide();

private:
    void GiveUp(const std::string& reason);

    Pieces pieces_;
    CrossPromoService* service_ = nullptr;
    Engine::Subscriptions subscriptions_;
};

CrossPromo& BuildCrossPromo(Engine::SceneObject& box);

}  // namespace Infrastructure
