#include "quarrow/toolkit/main_ui/InputUiService.h"

#include "engine/base/Log.h"
#include "engine/tasks/TaskLoop.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Place.h"
#include "engine/ui/UiInput.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"

namespace Infrastructure {

using namespace Engine;

UIElementTapBlocker& HudTapBlockController::GetBlocker(SceneObject& root) {
    for (SceneObject* child : root.Children()) {
        if (auto* blocker = child->Find<UIElementTapBlocker>()) return *blocker;
    }
    SceneObject& object = Place(root.AddChild("HudTapBlockController_UIElementTapBlocker")).Fill();
    object.Add<TapArea>();
    return object.Add<UIElementTapBlocker>();
}

void HudTapBlockController::Initialize() {
    if (isInit_) return;
    tapBlockers_[ElementType::Hud] = GetBlocker(mainUIProvider_.Hud().Object());
    tapBlockers_[ElementType::BottomPanel] = GetBlocker(mainUIProvider_.BottomPanelRoot());
    EnableHudTapsForced();
    isInit_ = true;
}

void HudTapBlockController::Deinitialize() {
    if (!isInit_) return;
    EnableHudTapsForced();
    isInit_ = false;
}

void HudTapBlockController::DisableHudTaps(const void* owner) {
    if (!isInit_) return;
    if (!owner) {
        Log::Warning("[HudTapBlockController] Owner is null.  Can't disable hud taps.");
        return;
    }
    blockOwners_.insert(owner);
    if (isTapEnabled_) SetTapEnabled(false);
}

void HudTapBlockController::EnableHudTaps(const void* owner) {
    if (!isInit_) return;
    if (!owner) {
        Log::Warning("[HudTapBlockController] Owner is null. Can't enable hud taps.");
        return;
    }
    blockOwners_.erase(owner);
    if (blockOwners_.empty() && !isTapEnabled_) SetTapEnabled(true);
}

void HudTapBlockController::EnableHudTapsForced() {
    blockOwners_.clear();
    SetTapEnabled(true);
}

void HudTapBlockController::SetTapEnabled(bool isEnabled) {
    isTapEnabled_ = isEnabled;
    for (auto& [type, blocker] : tapBlockers_) {
        if (!blocker) continue;
        if (!isEnabled) blocker->SetAsLastSibling();
        blocker->SetObjectActive(!isEnabled);
    }
    OnChange.Raise(isEnabled);
}

void InputUiService::Initialize() {
    if (isInit_) return;
    uiInputActionMap_ = uiInput_.FindActionMap("UI");
    hudTapBlockController_.Initialize();
    isInit_ = true;
}

void InputUiService::Deinitialize() {
    if (!isInit_) return;
    hudTapBlockController_.Deinitialize();
    EnableInput();
    uiInputActionMap_ = nullptr;
    isInit_ = false;
}

void InputUiService::EnableInput() {
    if (uiInputActionMap_) uiInputActionMap_->Enable();
}

void InputUiService::DisableInput() {
    if (uiInputActionMap_) uiInputActionMap_->Disable();
}

HeldTaps::HeldTaps(InputUiService& input, Reach reach) : input_(input), reach_(reach) {
    if (reach_ == Reach::Hud) {
        input_.DisableHudTaps(this);
    } else if (input_.holderCount_++ == 0) {
        input_.DisableInput();
    }
}

HeldTaps::~HeldTaps() {
    if (reach_ == Reach::Hud) {
        input_.EnableHudTaps(this);
    } else if (--input_.holderCount_ == 0) {
        input_.EnableInput();
    }
}

Task<> WaitWithoutInput(InputUiService& input, float seconds, CancellationToken token) {
    HeldTaps held(input, HeldTaps::Reach::Everything);
    co_await UnscaledSeconds(seconds, token);
}

}  // namespace Infrastructure
