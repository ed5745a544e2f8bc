// What lies behind the menu: a laid table with a hungry hole in its middle. A ring of fruit stands round it,
// and one after another hops in and grows anew. Each level finds other treats on the table.
#pragma once

#include "engine/ui/WorldImage.h"

namespace Engine {
class ModelLibrary;
}

namespace Features::MainMenu {

class MenuTable final : public Engine::WorldImage {
public:
    void Construct(const Engine::ModelLibrary& models) { models_ = &models; }
    // Which treats; it begins anew after the last laying.
    void Lay(int levelNumber);

protected:
    void Pose() override;

private:
    void SetUpView();
    void BuildTable(int rows);
    void Put(const char* kind, Engine::Vec2 place, float size, float turn);
    void PutHeap(const char* kind, Engine::Vec2 middle);
    void PoseRing(float seconds);
    void PoseEaten(float seconds);

    const Engine::ModelLibrary* models_ = nullptr;
    int rows_ = 0;
    std::vector<Engine::RenderSurface> table_;
    std::vector<Engine::RenderProp> treats_, ring_, eaten_;
};

}  // namespace Features::MainMenu
