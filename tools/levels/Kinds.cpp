#include "levels/Kinds.h"

namespace Levels {

using namespace Engine;

Kinds::Kinds(const ModelLibrary& models, std::string_view collectablesTable) {
    Features::Level::CollectablesConfig table;
    table.ReplaceData(collectablesTable);
    for (const Features::Level::CollectablesData& row : table.Rows()) {
        const Model* model = models.Find(EnumName(row.type));
        if (!model) continue;
        Kind kind{row.type, PhysicsShape::Hull(model->hull), row.defaultScaleOverride};
        kind.extent = model->extent * kind.scale;
        float reach = 0;
        for (Vec3 point : model->hull) reach = std::max(reach, glm::length(Vec2(point.x, point.z)));
        kind.diameter = 2 * reach * kind.scale;
        kind.size = row.size;
        kind.experience = row.cost;
        kinds_.emplace(row.type, kind);
    }
}

const Kind& Kinds::Get(const std::string& name) const {
    std::optional<CollectableType> type = EnumFromName<CollectableType>(name);
    auto found = type ? kinds_.find(*type) : kinds_.end();
    if (found == kinds_.end()) throw std::runtime_error(fmt::format("there is no thing called '{}'", name));
    return found->second;
}

}  // namespace Levels
