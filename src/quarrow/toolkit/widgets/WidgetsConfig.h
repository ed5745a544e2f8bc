// Where the menu's side widgets stand.
#pragma once

#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::MainMenu {

ENGINE_ENUM(WidgetId, int32_t, None = 0, NoAds = 1, Shop = 2, SuperDiscount = 3, FreePaidOffer = 4,
            LavaQuest = 5, Competition = 6, SeasonPass = 7, Missions = 8);
ENGINE_ENUM(RootSide, int32_t, Left = 0, Right = 1);

struct WidgetData {
    WidgetId id{};
    RootSide root{};
    int32_t priority = 0;  // in its column, the smallest on top

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("id", &WidgetData::id), Field("root", &WidgetData::root),
                                 Field("priority", &WidgetData::priority));
    }
};

class WidgetsConfig final : public Infrastructure::JsonConvertableConfig {
public:
    // Null for a widget that has no place.
    const WidgetData* Find(WidgetId id) const;
    void ReplaceData(std::string_view json) override;

private:
    std::vector<WidgetData> items_;
};

}  // namespace Features::MainMenu
