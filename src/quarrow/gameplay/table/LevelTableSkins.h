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

// All that a table has of one type.
struct LevelTablePart {
    LevelTableElementType type{};
    std::shared_ptr<Engine::Mesh> mesh;
};

class LevelTableModelMap {
public:
    // Null for None.
    std::shared_ptr<const Engine::Mesh> Find(TableModelElement element) const;
    // As few parts as there are types, since each is drawn by itself: a table with many corners costs no more
    // than a plain one.
    std::vector<LevelTablePart> Join(const std::vector<TableElementData>& elements) const;

private:
    mutable std::map<TableModelElement, std::shared_ptr<const Engine::Mesh>> models_;
};

}  // namespace Features::LevelConfiguration
