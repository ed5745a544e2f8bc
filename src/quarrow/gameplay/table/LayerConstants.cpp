#include "quarrow/gameplay/table/LayerConstants.h"

namespace Features::Level {

void LayerConstants::Initialize(const Engine::PhysicsLayers& layers) {
    DefaultLayer = layers.Find("Default");
    NoCollabPhysLayer = layers.Find("NoCollabPhys");
    TableLayer = layers.Find("Table");
    HoleRigLayer = layers.Find("HoleRig");
    BorderLayer = layers.Find("Border");
}

Engine::PhysicsLayers LayerConstants::MakeLayers() {
    Engine::PhysicsLayers layers;
    int things = layers.Find("Default");
    int falling = layers.Add("NoCollabPhys");
    int table = layers.Add("Table");
    int rig = layers.Add("HoleRig");
    int border = layers.Add("Border");
    layers.SetCollide(falling, table, false);
    layers.SetCollide(rig, things, false);
    for (int scenery : {table, rig, border}) {
        for (int other : {table, rig, border}) layers.SetCollide(scenery, other, false);
    }
    return layers;
}

}  // namespace Features::Level
