/*
 * Converts a table between its stored form, where colliders and elements are one compressed JSON
 * text, and the unpacked form. GetData and SetData mirror each other, so a new field must be added
 * to both.
 */
#include "quarrow/gameplay/level_data/TableData.h"

#include "engine/json/Json.h"
#include "quarrow/core/utilities/StringUtils.h"

namespace Features::LevelConfiguration {

LevelTableDto TableDataAsset::GetData() const {
    return {id, defaultSkin, basePosition, baseRotation,
            Engine::FromJson<LevelTableJSON>(Infrastructure::StringUtils::DecompressString(compressedJson))};
}

void TableDataAsset::SetData(const LevelTableDto& data) {
    id = data.id;
    defaultSkin = data.defaultSkin;
    basePosition = data.basePosition;
    baseRotation = data.baseRotation;
    compressedJson = Infrastructure::StringUtils::CompressString(
        Engine::ToJson(data.jsonObject, Engine::JsonStyle::Shared));
}

}  // namespace Features::LevelConfiguration
