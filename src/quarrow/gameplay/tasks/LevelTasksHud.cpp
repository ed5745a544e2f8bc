#include "quarrow/gameplay/tasks/LevelTasksHud.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/tasks/TasksSlotUI.h"
#include "quarrow/toolkit/style/Parts.h"

namespace Features::Level {

using namespace Engine;

namespace {

// Counters stand on both sides of the tray: a longer list is drawn smaller.
constexpr float MostAtFullSize = 4;

const char* DifficultyPicture(LevelDifficulty difficulty) {
    switch (difficulty) {
        case LevelDifficulty::Hard:
            return "hard";
        case LevelDifficulty::VeryHard:
            return "very-hard";
        case LevelDifficulty::Insane:
            return "insane";
        default:
            return "";
    }
}

}  // namespace

void LevelTasksHud::Initialize(const TaskList& tasks, const CollectablesConfig& collectables,
                               LevelDifficulty difficulty) {
    if (!slots_.empty()) return;
    for (auto [type, count] : tasks) {
        TasksSlotUI& slot = BuildTasksSlot(pieces_.contentRoot, pictures_);
        slot.Object().SetName(EnumName(type));
        const CollectablesData* row = collectables.TryGet(type);
        slot.SetUp(row ? pictures_.Find(row->iconName) : nullptr, count);
        slots_[type] = &slot;
    }
    float scale = std::min(1.0f, MostAtFullSize / std::max<float>(static_cast<float>(tasks.size()), 1));
    pieces_.contentRoot.GetTransform().SetLocalScale(scale);
    ShowDifficulty(difficulty);
    Object().SetActive(!tasks.empty());
}

void LevelTasksHud::ShowDifficulty(LevelDifficulty difficulty) {
    const Sprite* picture = pictures_.Find(DifficultyPicture(difficulty));
    pieces_.difficultyIcon.Object().SetActive(picture != nullptr);
    pieces_.difficultyIcon.SetPaint([picture](Painter& paint, const Rect& rect) {
        if (picture) Style::Picture(paint, *picture, rect);
    });
}

void LevelTasksHud::Deinitialize() {
    Object().SetActive(false);
    for (auto& [type, slot] : slots_) slot->Object().Destroy();
    slots_.clear();
}

RectTransform& LevelTasksHud::GetIconRect(CollectableType itemType) const {
    return slots_.at(itemType)->IconRect();
}

void LevelTasksHud::RefreshState(CollectableType itemType, int currentCount, bool withFx) {
    auto slot = slots_.find(itemType);
    if (slot == slots_.end()) return;
    slot->second->Refresh(currentCount);
    if (withFx) slot->second->PlayCountFx();
}

}  // namespace Features::Level
