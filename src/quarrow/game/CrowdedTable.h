// A table full of things of every kind, none touching another, for tests of a level.
#pragma once

#include "quarrow/game/LevelFixture.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"

namespace Features::Level {

// Square, with its middle at (0, 0); the hole starts in the middle.
inline LevelFixture::Settings CrowdedTable(int count, uint64_t seed) {
    const Engine::ModelLibrary& models = LevelFixture::GetAssets().models;
    Infrastructure::ConfigProvider configs(LevelFixture::GetAssets().content);
    configs.Initialize();
    struct Kind {
        CollectableType type;
        float radius;  // of the circle that it covers, however it is turned
    };
    std::vector<Kind> kinds;
    for (const CollectablesData& row : configs.Get<CollectablesConfig>().Rows()) {
        const Engine::Model* model = models.Find(Engine::EnumName(row.type));
        if (!model || row.type == CollectableType::Bomb) continue;
        float radius = 0;
        for (Engine::Vec3 point : model->hull)
            radius = std::max(radius, glm::length(Engine::Vec2(point.x, point.z)));
        kinds.push_back({row.type, radius * row.defaultScaleOverride});
    }

    Engine::Random random(seed);
    std::vector<Kind> chosen;
    float area = 0;
    for (int i = 0; i < count; ++i) {
        chosen.push_back(kinds[random.Range(0, static_cast<int>(kinds.size()))]);
        area += 4 * chosen.back().radius * chosen.back().radius;
    }
    std::ranges::sort(chosen, std::greater<>(), &Kind::radius);

    LevelFixture::Settings settings{.table = {"X"}, .tableCell = std::sqrt(area * 1.9f) + 2, .seed = seed};
    std::vector<Engine::Vec3> taken{{0, 0, 1.2f}};  // x, z and radius
    for (const Kind& kind : chosen) {
        float room = settings.tableCell / 2 - kind.radius - 0.05f;
        for (int tries = 0; tries < 3000; ++tries) {
            Engine::Vec3 place(random.Range(-room, room), random.Range(-room, room), kind.radius);
            auto isFree = [&](const Engine::Vec3& other) {
                return glm::distance(Engine::Vec2(place), Engine::Vec2(other)) > place.z + other.z + 0.02f;
            };
            if (!std::ranges::all_of(taken, isFree)) continue;
            taken.push_back(place);
            settings.things.push_back({kind.type, {place.x, 0, place.y}});
            break;
        }
    }
    return settings;
}

}  // namespace Features::Level
