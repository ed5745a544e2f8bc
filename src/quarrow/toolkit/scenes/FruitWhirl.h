// The picture behind the load screen: arms of fruit that wind into a hole, without end. Each fruit moves to
// the place of its neighbour further in, so that the picture after one such step is the one before it.
#pragma once

#include "engine/ui/WorldImage.h"

namespace Engine {
class ModelLibrary;
}

namespace Infrastructure {

class FruitWhirl final : public Engine::WorldImage {
public:
    void Construct(const Engine::ModelLibrary& models);

protected:
    void Pose() override;

private:
    struct Fruit {
        Engine::RenderProp prop;
        int arm;
        int step;  // how many fruits lie between it and the hole; below 0 it falls
    };
    void PlaceFruit(Fruit& fruit, float moved);

    std::vector<Fruit> fruits_;
    Engine::RenderSurface floor_;
};

}  // namespace Infrastructure
