#include "quarrow/toolkit/widgets/WidgetsConfig.h"

#include "engine/json/Json.h"

namespace Features::MainMenu {
namespace {

struct WidgetDataConfig {
    std::vector<WidgetData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &WidgetDataConfig::datas));
    }
};

}  // namespace

const WidgetData* WidgetsConfig::Find(WidgetId id) const {
    auto found = std::ranges::find(items_, id, &WidgetData::id);
    return found == items_.end() ? nullptr : &*found;
}

void WidgetsConfig::ReplaceData(std::string_view json) {
    items_ = Engine::FromJson<WidgetDataConfig>(json).datas;
}

}  // namespace Features::MainMenu
