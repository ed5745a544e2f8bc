#include "quarrow/social/profile/ProfileChoiceList.h"

#include "engine/ui/RectMask.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::PlayerProfile {

using namespace Engine;
using namespace Infrastructure;

SceneObject& ProfileChoiceList::Add(std::string id) {
    Card& card = AddCard(*cells_, cellSize_);
    card.Object().SetName(id);
    auto& button = card.Object().Add<CustomButton>();
    clicks_ += button.OnClick.Subscribe([this, id] { Choose(id); });
    SceneObject& content = Place(card.Object().AddChild("Content")).Fill();
    Sign& savedMark = AddBadge(card.Object(), BadgeKind::Done);
    Place(savedMark).On(Spot::TopRight, {-14, -14});
    savedMark.Object().SetActive(false);
    Icon& lock = AddIcon(card.Object(), "lock", 64);
    Place(lock).On(Spot::BottomRight, {-26, 30});
    lock.Object().SetActive(false);
    all_.push_back({std::move(id), card, savedMark, lock});
    return content;
}

void ProfileChoiceList::Choose(const std::string& id) {
    auto cell = std::ranges::find(all_, id, &Cell::id);
    (cell->lock->Object().ActiveSelf() ? OnLockedChosen : OnChosen).Raise(id);
}

void ProfileChoiceList::Select(std::string_view id) {
    for (const Cell& cell : all_)
        cell.card->SetKind(cell.id == id ? Style::CardKind::You : Style::CardKind::Plain);
}

void ProfileChoiceList::MarkSaved(std::string_view id) {
    for (const Cell& cell : all_) cell.savedMark->Object().SetActive(cell.id == id);
}

void ProfileChoiceList::SetLocked(std::string_view id, bool isLocked) {
    for (const Cell& cell : all_) {
        if (cell.id == id) cell.lock->Object().SetActive(isLocked);
    }
}

ProfileChoiceList& AddChoiceList(SceneObject& window, int columns, float cellHeight) {
    constexpr float Width = 788, Gap = 20, Edge = 10;
    auto count = static_cast<float>(columns);
    Vec2 cell{(Width - 2 * Edge - (count - 1) * Gap) / count, cellHeight};
    window.Add<RectMask>().SetSoftness({0, 24});
    window.Add<TapArea>();
    SceneObject& cells = Place(window.AddChild("Cells")).FillTop(0);
    cells.Add<GridLayout>(cell, Arrangement{.padding = Edges(Edge, 24), .spacing = Gap}, columns);
    cells.Add<ContentSizeFitter>(false, true);
    window.Add<ScrollView>(cells.Rectangle());
    return window.Add<ProfileChoiceList>(cells, cell);
}

}  // namespace Features::PlayerProfile
