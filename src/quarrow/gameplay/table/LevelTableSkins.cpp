#include "quarrow/gameplay/table/LevelTableSkins.h"

#include <glm/gtc/matrix_transform.hpp>

#include "quarrow/gameplay/table/TablePatterns.h"
#include "quarrow/gameplay/table/TablePieces.h"

namespace Features::LevelConfiguration {

using namespace Engine;

namespace {

struct SkinColors {
    LevelTableSkin skin;
    float patternSize;
    uint32_t frame, wall, background;
};

constexpr SkinColors Skins[] = {
    {LevelTableSkin::Blue, 12, 0xFFD08A, 0xD2893A, 0x8262DA},
    {LevelTableSkin::Wood, 10, 0xF7E3C4, 0xC98848, 0x5BB6C9},
    {LevelTableSkin::Grass, 14, 0xF6E2B8, 0xB97B45, 0x63B8EE},
    {LevelTableSkin::Sand, 12, 0x7FD3E8, 0x3E97B8, 0xF79A6B},
    {LevelTableSkin::Ice, 13, 0xFFFFFF, 0x7FB9E6, 0x4B6BD0},
    {LevelTableSkin::Confetti, 11, 0xFF9CC2, 0xD6568E, 0x7C5FD6},
};

}  // namespace

const Material& LevelTableSkinData::Of(LevelTableElementType element) const {
    switch (element) {
        case LevelTableElementType::TopPlane:
            return topPlane;
        case LevelTableElementType::SidePlane:
            return sidePlane;
        case LevelTableElementType::TableBase:
            return tableBase;
        case LevelTableElementType::Background:
            break;
    }
    return background;
}

std::vector<LevelTableSkin> LevelTableSkinConfiguration::GetSkins() const {
    std::vector<LevelTableSkin> skins;
    for (const SkinColors& colors : Skins) skins.push_back(colors.skin);
    return skins;
}

const LevelTableSkinData* LevelTableSkinConfiguration::GetLevelTableSkinData(LevelTableSkin skin) const {
    const auto* colors = std::ranges::find(Skins, skin, &SkinColors::skin);
    if (colors == std::end(Skins)) return nullptr;
    auto known = skins_.find(skin);
    if (known != skins_.end()) return &known->second;
    return &skins_
                .emplace(skin,
                         LevelTableSkinData{
                             .topPlane = {.pattern = PaintTablePattern(skin),
                                          .patternSize = colors->patternSize,
                                          .hasOpening = true},
                             .sidePlane = {.color = Color::Rgb(colors->frame),
                                           .gloss = 0.12f,
                                           .takesShadows = false},
                             .tableBase = {.color = Color::Rgb(colors->wall), .takesShadows = false},
                             .background = {.color = Color::Rgb(colors->background), .takesShadows = false}})
                .first->second;
}

std::shared_ptr<const Mesh> LevelTableModelMap::Find(TableModelElement element) const {
    std::shared_ptr<const Mesh>& mesh = models_[element];
    if (!mesh) mesh = MakeTablePiece(element);
    return mesh;
}

std::vector<LevelTablePart> LevelTableModelMap::Join(const std::vector<TableElementData>& elements) const {
    constexpr size_t MostVertices = 1 << 16;  // that an index can tell apart
    std::vector<LevelTablePart> parts;
    for (const TableElementData& element : elements) {
        const auto piece = Find(element.model);
        if (!piece) continue;
        auto part = std::ranges::find_if(parts, [&](const LevelTablePart& known) {
            return known.type == element.type &&
                   known.mesh->vertices.size() + piece->vertices.size() <= MostVertices;
        });
        if (part == parts.end()) part = parts.insert(part, {element.type, std::make_shared<Mesh>()});
        Mesh& mesh = *part->mesh;
        const auto first = static_cast<uint16_t>(mesh.vertices.size());
        for (uint16_t index : piece->indices) mesh.indices.push_back(first + index);

        const Mat4 place = glm::translate(Mat4(1), element.localPosition.ToVector3()) *
                           glm::mat4_cast(element.localRotation.ToQuaternion()) *
                           glm::scale(Mat4(1), element.localScale.ToVector3());
        const glm::mat3 normalPlace(glm::transpose(glm::inverse(place)));
        for (Vertex vertex : piece->vertices) {
            vertex.position = Vec3(place * Vec4(vertex.position, 1));
            vertex.normal = glm::normalize(normalPlace * vertex.normal);
            mesh.vertices.push_back(vertex);
        }
    }
    return parts;
}

}  // namespace Features::LevelConfiguration
