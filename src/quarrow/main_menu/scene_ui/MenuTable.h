// What lies behind the menu: a laid table with a hungry hole in its middle. A ring of fruit stands round it,
// and one after another hops in and grows anew. Each level finds other treats on the table.
#pragma once

#include "engine/ui/WorldImage.h"
#include "quarrow/words/LevelWords.h"

namespace Engine {
class ModelLibrary;
}

namespace Features::MainMenu {

class MenuTable final : public Engine::WorldImage {
public:
    // Drawn as finely as the level is.
    void Construct(const Engine::ModelLibrary& models, const Engine::RenderView& levelView) {
        models_ = &models;
        levelView_ = &levelView;
    }
    // The table of the level to come. Which treats lie there follows from its number.
    void Lay(int levelNumber, Level::LevelTableSkin skin);

protected:
    void Pose() override;

private:
    void SetUpView();
    void BuildTable(int rows, Level::LevelTableSkin skin);
    void Put(const char* kind, Engine::Vec2 place, float size, float turn);
    void PutHeap(const char* kind, Engine::Vec2 middle);
    void PoseRing(float seconds);
    void PoseEaten(float seconds);

    const Engine::ModelLibrary* models_ = nullptr;
    const Engine::RenderView* levelView_ = nullptr;
    int rows_ = 0;
    Level::LevelTableSkin skin_{};
    std::vector<Engine::RenderSurface> table_;
    std::vector<Engine::RenderProp> treats_, ring_, eaten_;
};

}  // namespace Features::MainMenu
