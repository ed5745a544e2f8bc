#include "quarrow/gameplay/tasks/LevelTasksHud.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/tasks/TasksSlotUI.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::Level {

using namespace Engine;
namespace BroTween = Infrastructure::BroTween;

namespace {

// Counters stand on both sides of the tray: a longer list is drawn smaller.
constexpr float MostAtFullSize = 4;

}  // namespace

void LevelTasksHud::Initialize(const TaskList& tasks, const CollectablesConfig& collectables,
                               const std::string& difficultyPicture) {
    if (!slots_.empty()) return;
    for (auto [type, count] : tasks) {
        TasksSlotUI& slot = BuildTasksSlot(contentRoot_);
        slot.Object().SetName(EnumName(type));
        slot.SetUp(collectables.IconName(type), count);
        closing_ += slot.OnClosing.Subscribe([this] {
            if (++leaving_ == slots_.size()) ShrinkTray();
        });
        closing_ += slot.OnClosed.Subscribe([this] { HideEmptyTray(); });
        slots_[type] = &slot;
    }
    float scale = std::min(1.0f, MostAtFullSize / std::max<float>(static_cast<float>(tasks.size()), 1));
    contentRoot_.GetTransform().SetLocalScale(scale);
    fading_.SetAlpha(1);
    leaving_ = 0;
    difficultyIcon_.SetPicture(difficultyPicture);
    difficultyIcon_.Object().SetAsLastSibling();
    contentRoot_.SetActive(!tasks.empty());
    Object().SetActive(true);
}

void LevelTasksHud::ShrinkTray() {
    constexpr float Time = 0.25f;
    shrinking_ = BroTween::Sequence()
                     .SetUpdate(true)
                     .Append(BroTween::Scale(contentRoot_.GetTransform(), Vec3(0.4f), Time))
                     .Insert(0, BroTween::FadeCanvasGroup(fading_, 0.0f, Time))
                     .Play();
}

void LevelTasksHud::HideEmptyTray() {
    bool isEmpty =
        std::ranges::none_of(slots_, [](const auto& slot) { return slot.second->Object().ActiveSelf(); });
    if (isEmpty) contentRoot_.SetActive(false);
}

void LevelTasksHud::Deinitialize() {
    Object().SetActive(false);
    closing_.Clear();
    shrinking_.Kill();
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
