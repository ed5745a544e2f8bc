#include "quarrow/toolkit/popups/PopupService.h"

#include "engine/base/Log.h"
#include "engine/json/JsonWriter.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/ui/CostlyButton.h"

namespace Infrastructure {

using Engine::Ref;
using Engine::Task;

PopupService::PopupService(Instantiator& instantiator, const MainUIProvider& uiProvider)
    : instantiator_(instantiator),
      popupsParent_(uiProvider.PopupRoot()),
      screenParent_(uiProvider.ScreenRoot()),
      tutorialPanel_(uiProvider.MaskTutorialRoot()),
      hud_(uiProvider.Hud().Object()),
      loadScreen_(uiProvider.GetLoadScreenUI()) {}

Task<PopupBase*> PopupService::GetAsync(std::string guid, WantedComponent wanted,
                                        Engine::CancellationToken token, PopupMode mode) {
    if (guid.empty()) {
        Engine::Log::Error("Cannot get null guid");
        co_return nullptr;
    }
    // One load at a time: a second request for a popup that is being made gets the same one. And one that still
    // closes can't be opened, and what it shows would change before the player's eyes.
    co_await Engine::Until([&] { return !loading_.IsTaken() && StateOf(guid) != PopupState::BeginClose; },
                           token);
    auto pass = co_await loading_.Enter(token);
    if (PopupBase* cached = FindCached(guid, wanted)) co_return cached;

    Engine::SceneObject& parent = mode == PopupMode::Screen ? screenParent_ : popupsParent_;
    Engine::SceneObject* object =
        co_await instantiator_.InstantiateAsync(guid, parent, {.isActive = false}, wanted, token);
    PopupBase& popup = object->Get<PopupBase>();
    popupCache_.push_back(
        {guid, popup, popup.OnChangeState.Subscribe([this](PopupBase& changed, PopupState state) {
             ForwardState(changed, state);
         })});
    co_return &popup;
}

PopupBase* PopupService::FindCached(std::string_view guid, const WantedComponent& wanted) {
    std::erase_if(popupCache_, [](const Cached& entry) { return !entry.popup; });
    for (const Cached& entry : popupCache_) {
        if (entry.guid != guid) continue;
        if (wanted.isOn(entry.popup->Object())) return entry.popup.Get();
        throw AssetResolveException("PopupService", entry.guid, wanted.type,
                                    "The key belongs to a popup of another type");
    }
    return nullptr;
}

void PopupService::ForwardState(PopupBase& popup, PopupState state) {
    for (Cached& entry : popupCache_) {
        if (entry.popup == &popup) entry.state = state;
    }
    auto opened = std::find(openedList_.begin(), openedList_.end(), &popup);
    if (state == PopupState::BeginOpen) {
        if (opened == openedList_.end()) openedList_.push_back(popup);
        popup.Object().SetAsLastSibling();
    } else if (state == PopupState::Closed) {
        if (opened == openedList_.end()) return;
        const bool wasUppermost = Uppermost() == &popup;
        openedList_.erase(opened);
        if (PopupBase* beneath = Uppermost(); beneath && wasUppermost) beneath->HoldTaps();
    }
    OnChangeState.Raise(popup, state);
    if (state == PopupState::Closed && popup.IsDisposeOnClosed()) Dispose(popup);
}

bool PopupService::IsPopupOpened(const std::type_info& popupType) const {
    return std::any_of(openedList_.begin(), openedList_.end(), [&](const Ref<PopupBase>& popup) {
        const PopupBase* opened = popup.Get();
        return opened && typeid(*opened) == popupType && opened->IsOpened();
    });
}

bool PopupService::IsPopupOpened(std::string_view guid) const {
    return std::any_of(popupCache_.begin(), popupCache_.end(), [&](const Cached& entry) {
        return entry.guid == guid && entry.popup && entry.popup->IsOpened();
    });
}

bool PopupService::IsScreenFree() const {
    return !IsAnyOpened() && !tutorialPanel_.ActiveSelf() && !loadScreen_.IsOpened();
}

PopupBase* PopupService::Uppermost() const {
    // Popups lie over screens, and the shop over both when a popup has led there.
    auto layerOf = [this](const PopupBase& popup) {
        const Engine::SceneObject* layer = popup.Object().Parent();
        return layer == &screenParent_ ? 0 : layer == &popupsParent_ ? 1 : 2;
    };
    PopupBase* uppermost = nullptr;
    for (const Ref<PopupBase>& popup : openedList_) {
        if (popup && (!uppermost || layerOf(*popup) >= layerOf(*uppermost))) uppermost = popup.Get();
    }
    return uppermost;
}

bool PopupService::IsCovered(const Engine::SceneObject& object) const {
    const PopupBase* uppermost = Uppermost();
    if (!uppermost) return false;
    auto entry =
        std::ranges::find(popupCache_, uppermost, [](const Cached& cached) { return cached.popup.Get(); });
    bool isClosing = entry != popupCache_.end() && entry->state == PopupState::BeginClose;
    return isClosing || object.FindAbove<PopupBase>() != uppermost;
}

PopupState PopupService::StateOf(std::string_view guid) const {
    auto found = std::ranges::find(popupCache_, guid, &Cached::guid);
    return found == popupCache_.end() || !found->popup ? PopupState::None : found->state;
}

bool PopupService::TakesTaps(std::string_view guid) const {
    auto found = std::ranges::find(popupCache_, guid, &Cached::guid);
    return found != popupCache_.end() && found->state == PopupState::Opened && found->popup->TakesTaps();
}

void PopupService::ReportState(Engine::JsonWriter& json) const {
    json.Name("popups").BeginArray();
    for (const Ref<PopupBase>& opened : openedList_) {
        for (const Cached& entry : popupCache_) {
            if (opened && entry.popup == opened) json.Value(entry.guid);
        }
    }
    json.EndArray();
}

void PopupService::HoldTaps() {
    for (const Ref<PopupBase>& popup : openedList_) {
        if (popup) popup->HoldTaps();
    }
    CostlyButton::HoldAll(hud_);
}

void PopupService::CloseActivePopups() {
    for (const Ref<PopupBase>& popup : std::vector(openedList_)) {
        if (popup) popup->InstantClose();
    }
    openedList_.clear();
}

void PopupService::Dispose(PopupBase& popup) {
    auto found = std::find_if(popupCache_.begin(), popupCache_.end(),
                              [&](const Cached& entry) { return entry.popup == &popup; });
    if (found == popupCache_.end()) return;
    if (popup.IsOpened()) {
        std::erase(openedList_, Ref<PopupBase>(popup));
        popup.InstantClose();
    }
    // Closing may have changed the list.
    found = std::find_if(popupCache_.begin(), popupCache_.end(),
                         [&](const Cached& entry) { return entry.popup == &popup; });
    if (found == popupCache_.end()) return;
    instantiator_.ReleaseAddressableAsset(found->guid);
    popupCache_.erase(found);
    popup.Deinitialize();
    popup.Dispose();
}

void PopupService::Deinitialize() {
    openedList_.clear();
    for (Cached& entry : std::exchange(popupCache_, {})) {
        if (!entry.popup) continue;
        entry.stateChanges.Dispose();
        entry.popup->Deinitialize();
        entry.popup->Dispose();
    }
}

}  // namespace Infrastructure
