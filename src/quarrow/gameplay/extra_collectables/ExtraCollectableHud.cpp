#include "quarrow/gameplay/extra_collectables/ExtraCollectableHud.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/gameplay/hud/CountFx.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Level {

using namespace Engine;

void ExtraCollectableSlotUi::SetUp(std::string icon, TextFormatType textFormatType) {
    textFormatType_ = textFormatType;
    root_.SetPicture(std::move(icon));
    ShowCheckmark(false);
}

void ExtraCollectableSlotUi::SetCount(int current, int max) {
    root_.SetText(ExtraCollectableHud::GetText(textFormatType_, current, max));
    if (current == max) Run(SwitchToCheckmarkAsync(DestroyToken()));
}

Task<> ExtraCollectableSlotUi::SwitchToCheckmarkAsync(CancellationToken token) {
    co_await UnscaledSeconds(SwitchToCheckmarkDelay, token);
    ShowCheckmark(true);
}

void ExtraCollectableSlotUi::ShowCheckmark(bool isShown) {
    root_.Label().Object().SetActive(!isShown);
    checkmark_.Object().SetActive(isShown);
}

const Infrastructure::BroTweenSafe& ExtraCollectableSlotUi::PlayCountFx() {
    return countFx_.Play();
}

RectTransform& ExtraCollectableSlotUi::IconRect() const {
    return root_.Picture().GetRectTransform();
}

void ExtraCollectableHud::Deinitialize() {
    for (auto& [type, slot] : slots_) slot->Object().Destroy();
    slots_.clear();
    Object().SetActive(false);
}

ExtraCollectableSlotUi& ExtraCollectableHud::GetOrAdd(CollectableType itemType) {
    ExtraCollectableSlotUi*& slot = slots_[itemType];
    if (!slot) slot = &BuildExtraCollectableSlot(contentRoot_);
    return *slot;
}

ExtraCollectableSlotUi* ExtraCollectableHud::TryGetSlot(CollectableType itemType) const {
    auto found = slots_.find(itemType);
    return found == slots_.end() ? nullptr : found->second;
}

std::string ExtraCollectableHud::GetText(TextFormatType textFormatType, int current, int max) {
    switch (textFormatType) {
        case TextFormatType::Current:
            return std::to_string(current);
        case TextFormatType::CurrentToMax:
            return fmt::format("{}/{}", current, max);
    }
    return {};
}

}  // namespace Features::Level
