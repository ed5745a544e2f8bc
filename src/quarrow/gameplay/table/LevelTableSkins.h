// The looks that a table can have, and the meshes of its pieces. Both are made when they are first asked for.
#pragma once

#include <map>

#include "engine/render/RenderWorld.h"
#include "quarrow/gameplay/level_data/TableData.h"

namespace Features::LevelConfiguration {

struct LevelTableSkinData {
    Engine::Material topPlane, sidePlane, tableBase, background;

    const Engine::Material& Of(LevelTableElementType element) const;
};

class LevelTableSkinConfiguration {
public:
    // Default is none of them: it keeps what the table has.
    std::vector<LevelTableSkin> GetSkins() const;
    // Null when there is none.
    const LevelTableSkinData* GetLevelTableSkinData(LevelTableSkin skin) const;

private:
    mutable std::map<LevelTableSkin, LevelTableSkinData> skins_;
};

class LevelTableModelMap {
public:
    // Null for None.
    std::shared_ptr<const Engine::Mesh> Find(TableModelElement element) const;

private:
    mutable std::map<TableModelElement, std::shared_ptr<const Engine::Mesh>> models_;
};

}  // namespace Features::LevelConfiguration
