// What each kind of thing is made from: its baked model, its solid form and its role. One for a level scene;
// a kind's template is made once, however many things use it.
#pragma once

#include <unordered_map>

#include "engine/physics/PhysicsShape.h"
#include "quarrow/words/CollectableType.h"
#include "quarrow/words/LevelWords.h"

namespace Engine {
class ModelLibrary;
class RenderWorld;
class SceneObject;
struct Model;
}  // namespace Engine

namespace Features::LevelConfiguration {
struct CollectableData;
}

namespace Features::Level {

class CollectableItem;

// The role that a kind's template has in a level.
ItemGroup GroupOf(CollectableType type);

struct ItemTemplate {
    const Engine::Model* model;
    Engine::PhysicsShape shape;
    ItemGroup group;
};

class ItemTemplates {
public:
    ItemTemplates(const Engine::ModelLibrary& models, Engine::RenderWorld& renderWorld)
        : models_(models), renderWorld_(renderWorld) {}

    // Null for a kind that no model was baked for.
    const ItemTemplate* Find(CollectableType type);
    // An object that is still switched off: construct the item, then let it lie or fall.
    CollectableItem& Instantiate(const ItemTemplate& from, Engine::SceneObject& parent);
    // One that is on the table besides the level's own things, free to fall. Null, and logged, for a kind
    // without a model.
    CollectableItem* AddExtra(const LevelConfiguration::CollectableData& data, Engine::SceneObject& parent);

private:
    const Engine::ModelLibrary& models_;
    Engine::RenderWorld& renderWorld_;
    std::unordered_map<CollectableType, ItemTemplate> templates_;
};

}  // namespace Features::Level
