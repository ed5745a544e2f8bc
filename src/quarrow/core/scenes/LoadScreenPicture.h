// What there is to see while the game loads: fruit that winds into a hole, for ever. Fills the rectangle of
// its object.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/RenderWorld.h"
#include "engine/scene/Component.h"

namespace Engine {
class CameraPicture;
class CameraPictures;
class ModelLibrary;
class UiSystem;
}  // namespace Engine

namespace Infrastructure {

class LoadScreenPicture final : public Engine::Component {
public:
    ~LoadScreenPicture() override;
    void Construct(Engine::CameraPictures& cameras, const Engine::ModelLibrary& models,
                   const Engine::UiSystem& ui);

    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override;

private:
    struct Fruit {
        Engine::RenderProp prop;
        int arm, ring;
    };
    void Place(Fruit& fruit) const;

    std::shared_ptr<Engine::CameraPicture> picture_;
    const Engine::UiSystem* ui_ = nullptr;
    Engine::RenderSurface ground_;
    std::vector<Fruit> fruits_;
    float way_ = 0;  // of every fruit towards the place of the next, 0 to 1
};

}  // namespace Infrastructure
