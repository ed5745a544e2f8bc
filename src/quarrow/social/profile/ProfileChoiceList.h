// What a player can choose from, as cells that scroll: one is chosen, one is worn so far, some may be locked.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace Infrastructure {
class Card;
class Icon;
class Sign;
}  // namespace Infrastructure

namespace Features::PlayerProfile {

class ProfileChoiceList final : public Engine::Component {
public:
    ProfileChoiceList(Engine::SceneObject& cells, Engine::Vec2 cellSize)
        : cells_(cells), cellSize_(cellSize) {}

    Engine::Event<const std::string&> OnChosen;
    Engine::Event<const std::string&> OnLockedChosen;

    // The cell, for the picture of what it stands for.
    Engine::SceneObject& Add(std::string id);
    // An id without a cell marks none.
    void Select(std::string_view id);
    void MarkSaved(std::string_view id);
    void SetLocked(std::string_view id, bool isLocked);

private:
    struct Cell {
        std::string id;
        Engine::Ref<Infrastructure::Card> card;
        Engine::Ref<Infrastructure::Sign> savedMark;
        Engine::Ref<Infrastructure::Icon> lock;
    };
    void Choose(const std::string& id);

    Engine::Ref<Engine::SceneObject> cells_;
    Engine::Vec2 cellSize_;
    std::vector<Cell> all_;
    Engine::Subscriptions clicks_;
};

// Fills `window`.
ProfileChoiceList& AddChoiceList(Engine::SceneObject& window, int columns, float cellHeight);

}  // namespace Features::PlayerProfile
