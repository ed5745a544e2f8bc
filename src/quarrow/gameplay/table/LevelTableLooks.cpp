#include "engine/assets/Picture.h"
#include "quarrow/gameplay/table/LevelTableView.h"

namespace Features::LevelConfiguration {

using namespace Engine;

namespace {

std::shared_ptr<const Mesh> MakePlane() {
    auto mesh = std::make_shared<Mesh>();
    for (Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)})
        mesh->vertices.push_back({{corner.x - 0.5f, 0, corner.y - 0.5f}, {0, 1, 0}, corner});
    mesh->indices = {0, 1, 2, 0, 2, 3};
    return mesh;
}

std::shared_ptr<const Picture> MakeTiles(Color dark, Color light) {
    auto tiles = std::make_shared<Picture>(64, 64);
    for (int i = 0; i < 64 * 64; ++i) {
        Color color = (i / 32 + i / (32 * 64)) % 2 ? dark : light;
        uint8_t* pixel = tiles->rgba.data() + i * 4;
        for (float channel : {color.r, color.g, color.b, 1.0f}) *pixel++ = static_cast<uint8_t>(channel * 255 + 0.5f);
    }
    return tiles;
}

}  // namespace

LevelTableModelMap::LevelTableModelMap() { models_[TableModelElement::Plane] = MakePlane(); }

std::shared_ptr<const Mesh> LevelTableModelMap::Find(TableModelElement element) const {
    auto found = models_.find(element);
    return found == models_.end() ? nullptr : found->second;
}

LevelTableSkinConfiguration::LevelTableSkinConfiguration() {
    skins_[LevelTableSkin::Blue] = {
        .topPlane = {.pattern = MakeTiles(Color::Rgb(0x85CCED), Color::Rgb(0x91D6F4)), .patternSize = 3, .hasOpening = true},
        .sidePlane = {.color = Color::Rgb(0xF8C069)},
        .tableBase = {.color = Color::Rgb(0xD2893A)},
        .background = {.color = Color::Rgb(0x7B5FD0)}};
}

std::vector<LevelTableSkin> LevelTableSkinConfiguration::GetSkins() const {
    std::vector<LevelTableSkin> skins;
    for (const auto& [skin, data] : skins_) skins.push_back(skin);
    return skins;
}

const LevelTableSkinData* LevelTableSkinConfiguration::GetLevelTableSkinData(LevelTableSkin skin) const {
    auto found = skins_.find(skin);
    return found == skins_.end() ? nullptr : &found->second;
}

}  // namespace Features::LevelConfiguration
