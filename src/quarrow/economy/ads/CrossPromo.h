// The box that recommends another game of the publisher: its picture, its name, and a tap that leads there.
// No screen has one yet. It shows when it is told to:
//
//     CrossPromo& promo = instantiator.Instantiate<CrossPromo>(BuildCrossPromo, column);
//     promo.Show();
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
class Image;
class Text;
}  // namespace Engine

namespace Infrastructure {

class CrossPromoService;
class CustomButton;

class CrossPromo final : public Engine::Component {
public:
    struct Pieces {
        Engine::Ref<Engine::Image> picture;
        Engine::Ref<Engine::Text> title;
        Engine::Ref<CustomButton> button;
    };
    explicit CrossPromo(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(CrossPromoService& service) { service_ = &service; }

    // The next game each time; the box stays away when there is none.
    void Show();
    void Hide();

private:
    Pieces pieces_;
    CrossPromoService* service_ = nullptr;
    Engine::Subscription click_;
};

CrossPromo& BuildCrossPromo(Engine::SceneObject& box);

}  // namespace Infrastructure
