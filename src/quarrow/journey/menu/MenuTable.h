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
    // Parts of the interface that lie over the table. What is laid stands between them, and gets smaller where
    // there is little room. While the one above is off, its place is free too.
    void StandBetween(const Engine::SceneObject& above, const Engine::SceneObject& below) {
        above_ = &above;
        below_ = &below;
    }
    void Lay(int levelNumber, const LevelConfiguration::LevelData& level);

protected:
    void Pose() override;

private:
    void SetUpView();
    void BuildTable(int rows, Level::LevelTableSkin skin);
    void Put(std::string_view kind, Engine::Vec2 place, float size, float turn);
    void PutHeap(std::string_view kind, Engine::Vec2 middle);
    void FitBetween();
    Engine::Vec3 OnTable(Engine::Vec3 place) const;
    void PoseTreats();
    void PoseRing(float seconds);
    void PoseEaten(float seconds);

    const Engine::ModelLibrary* models_ = nullptr;
    const Engine::RenderView* levelView_ = nullptr;
    const Engine::SceneObject *above_ = nullptr, *below_ = nullptr;
    // Where the hole is, how large everything, and how much further than usual the treats lie from it.
    struct Room {
        float middle = 0, size = 1, more = 0;
        bool operator==(const Room&) const = default;
    };
    Room room_;
    int rows_ = 0;
    Level::LevelTableSkin skin_{};
    std::vector<Engine::RenderSurface> table_;
    struct Treat {
        Engine::RenderProp prop;
        Engine::Vec2 place;  // from the hole
        float size, turn;
    };
    std::vector<Treat> treats_;
    std::vector<Engine::RenderProp> ring_, eaten_;
};

}  // namespace Features::MainMenu
