// What lies behind the menu: the table of the level to come, laid for a hungry hole. What that level will ask
// for stands round the hole; one after another hops in, and another grows in its place.
#pragma once

#include "engine/ui/WorldImage.h"
#include "quarrow/words/LevelWords.h"

namespace Engine {
class ModelLibrary;
}

namespace Features::LevelConfiguration {
struct LevelData;
}

namespace Features::MainMenu {

class MenuTable final : public Engine::WorldImage {
public:
    // Drawn as finely as the level is.
    void Construct(const Engine::ModelLibrary& models, const Engine::RenderView& levelView) {
        models_ = &models;
        levelView_ = &levelView;
    }
    void Lay(int levelNumber, const LevelConfiguration::LevelData& level);

protected:
    void Pose() override;

private:
    void SetUpView();
    void BuildTable(int rows, Level::LevelTableSkin skin);
    void Put(std::string_view kind, Engine::Vec2 place, float size, float turn);
    void PutHeap(std::string_view kind, Engine::Vec2 middle);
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
