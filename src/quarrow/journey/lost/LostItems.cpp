#include "quarrow/journey/lost/LostItems.h"

#include "engine/json/Json.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr Vec2 RowSize{788, 210};
constexpr size_t MostSlots = 4;

void AddItem(SceneObject& row, const LostItemData& item) {
    SceneObject& place = Place(row.AddChild("Lost")).Size(180, RowSize.y);
    Slot& slot = AddSlot(place, {.picture = item.icon, .amount = item.slotText});
    Place(slot).In(Spot::Top, {0, -14});
    if (item.needCross)
        Place(AddBadge(place, BadgeKind::News, "<sprite name=cross>")).On(Spot::Top, {62, -20});
    Text& text = AddText(place, item.name, {.size = Style::NoteText, .weight = Style::SemiBold});
    Place(text).FillBottom(44);
}

}  // namespace

const LostItemSettingData* LostItemSettings::GetLostItemSettingData(LostItemType type) const {
    auto found = settings_.find(type);
    return found == settings_.end() ? nullptr : &found->second;
}

void LostItemSettings::ReplaceData(std::string_view json) {
    settings_ = FromJson<std::map<LostItemType, LostItemSettingData>>(json);
}

void LostItemsRow::Show(const std::vector<LostItemData>& items) {
    for (size_t i = Object().Children().size(); i-- > 0;) Object().Children()[i]->Destroy();
    for (size_t i = 0; i < std::min(items.size(), MostSlots); ++i) AddItem(Object(), items[i]);
}

LostItemsRow& AddLostItemsRow(SceneObject& parent) {
    SceneObject& row = Place(parent.AddChild("LostItems")).Size(RowSize);
    row.Add<HorizontalLayout>(Arrangement{.spacing = Style::CardGap});
    return row.Add<LostItemsRow>();
}

}  // namespace Features::Level
