// The table of a level as it is stored: box colliders, and visual elements that take their looks from a skin.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/words/LevelWords.h"

namespace Features::LevelConfiguration {

using Features::Level::LevelTableSkin;
using Infrastructure::SerializableVector3F4;

// Which of a skin's materials an element takes.
ENGINE_ENUM(LevelTableElementType, int32_t, TopPlane = 0, SidePlane = 1, TableBase = 2, Background = 3);
// Which mesh an element shows.
ENGINE_ENUM(TableModelElement, int32_t, None = 0, Plane = 1, InnerCornerTop = 2, InnerCornerWall = 3,
            InnerCornerBase = 4, OuterCornerTop = 5, OuterCornerWall = 6, OuterCornerBase = 7, BorderTop = 8,
            BorderWall = 9, BorderBase = 10);

// One box: where its object sits in the table, and within that object the box's own center and
// size.
struct TableColliderData {
    SerializableVector3F4 localPosition;
    SerializableVector3F4 localRotation;  // degrees
    SerializableVector3F4 localScale;
    SerializableVector3F4 center;
    SerializableVector3F4 size;
    int32_t layer = 0;
    // At least one collider must have this set, or CheckAsync in LevelAssets.cpp turns a published
    // table down.
    bool isTablePlane = false;  // things may lie and appear on it

    static constexpr auto Fields() {
        using Engine::Field;
        // These short keys are the stored format. Members can be renamed freely, but a changed key
        // would no longer match tables already written. Note that `s` is the scale and `cs` the
        // size of the box.
        return Engine::FieldList(
            Field("p", &TableColliderData::localPosition), Field("r", &TableColliderData::localRotation),
            Field("s", &TableColliderData::localScale), Field("c", &TableColliderData::center),
            Field("cs", &TableColliderData::size), Field("l", &TableColliderData::layer),
            Field("ip", &TableColliderData::isTablePlane));
    }
};

struct TableElementData {
    SerializableVector3F4 localPosition;
    SerializableVector3F4 localRotation;
    SerializableVector3F4 localScale;
    // Both start at value 0, which is TopPlane here and None for the model.
    LevelTableElementType type{};
    TableModelElement model{};

    static constexpr auto Fields() {
        using Engine::Field;
        // `p`, `r` and `s` mean the same as in TableColliderData, so both kinds of entry read
        // alike.
        return Engine::FieldList(Field("p", &TableElementData::localPosition),
                                 Field("r", &TableElementData::localRotation),
                                 Field("s", &TableElementData::localScale),
                                 Field("t", &TableElementData::type), Field("m", &TableElementData::model));
    }
};

struct LevelTableJSON {
    std::vector<TableColliderData> colliderData;
    std::vector<TableElementData> elementData;

    static constexpr auto Fields() {
        // `c` is the list of colliders here, while inside a collider the same key is its center;
        // the nesting keeps them apart.
        return Engine::FieldList(Engine::Field("c", &LevelTableJSON::colliderData),
                                 Engine::Field("e", &LevelTableJSON::elementData));
    }
};

// The unpacked twin of TableDataAsset, with jsonObject in the place of compressedJson. GetData
// fills it by position, so the order of the members must match the braces there.
struct LevelTableDto {
    std::string id;
    LevelTableSkin defaultSkin = LevelTableSkin::Blue;
    Engine::Vec3 basePosition{0};
    Engine::Quat baseRotation = Engine::NoRotation;
    LevelTableJSON jsonObject;
};

// The stored form of a table, found by its name.
class TableDataAsset {
public:
    std::string id;
    LevelTableSkin defaultSkin = LevelTableSkin::Blue;
    Engine::Vec3 basePosition{0};
    Engine::Quat baseRotation = Engine::NoRotation;
    std::string compressedJson;  // a LevelTableJSON

    // Throws when the text can't be unpacked.
    LevelTableDto GetData() const;
    // Overwrites all five fields, the id too, and packs jsonObject anew.
    void SetData(const LevelTableDto& data);

    static constexpr auto Fields() {
        using Engine::Field;
        // The packed text goes in as a plain string, so colliders and elements stay unreadable
        // until GetData unpacks them.
        return Engine::FieldList(Field("id", &TableDataAsset::id),
                                 Field("defaultSkin", &TableDataAsset::defaultSkin),
                                 Field("basePosition", &TableDataAsset::basePosition),
                                 Field("baseRotation", &TableDataAsset::baseRotation),
                                 Field("compressedJson", &TableDataAsset::compressedJson));
    }
};

}  // namespace Features::LevelConfiguration
