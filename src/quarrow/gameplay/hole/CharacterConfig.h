// How large and how fast the hole is at each of its size levels.
#pragma once

#include <stdexcept>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Level {

struct CharacterData {
    int32_t level = 1;
    float scale = 1;      // the hole's radius
    float moveSpeed = 0;  // units a second; needed, for a hole that stands still wins nothing
    float superSpeed = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("level", &CharacterData::level),
                                 Field("scale", &CharacterData::scale, Engine::Limits(0.1, 20)),
                                 Field("moveSpeed", &CharacterData::moveSpeed, Engine::Limits(0.1, 100)),
                                 Field("superSpeed", &CharacterData::superSpeed, Engine::Limits(0, 100)));
    }
    void OnDeserialized() const {
        if (moveSpeed <= 0) throw std::invalid_argument("moveSpeed is missing");
    }
};

struct CharacterDataConfig {
    std::vector<CharacterData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &CharacterDataConfig::datas));
    }
};

// Tables with a row for each size level: a level without a row takes the highest one. The first needs its own,
// or the hole would begin as large as it can get.
template <class Row>
const Row& RowOfLevel(const std::vector<Row>& rows, int level) {
    const Row* highest = &rows.at(0);
    for (const Row& row : rows) {
        if (row.level == level) return row;
        if (row.level > highest->level) highest = &row;
    }
    return *highest;
}

template <class Row>
void CheckLevels(const std::vector<Row>& rows, std::string_view whose) {
    if (std::ranges::find(rows, 1, &Row::level) == rows.end())
        throw std::invalid_argument(fmt::format("{} needs a row for size level 1", whose));
}

class CharacterConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<CharacterData>& Rows() const { return configData_.datas; }
    const CharacterData& GetDataByLevel(int level) const { return RowOfLevel(configData_.datas, level); }

    void ReplaceData(std::string_view json) override;

private:
    CharacterDataConfig configData_;
};

}  // namespace Features::Level
