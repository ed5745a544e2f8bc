// The one owner of the game's popups and screens. A popup is known by its class; it is made from its template
// when it is first asked for and kept for the rest of the run.
//
//     Ref<ShopPopup> shop = co_await popups.OpenAsync<ShopPopup>(token);   // goes on while it still opens
//     shop->ShowCoins();
//
//     subscriptions_ += popups.OnChangeState.Subscribe(  // of every popup
//         [this](PopupBase& popup, PopupState state) { ... });
//
// GetAsync hands a popup over without opening it, for one that is filled first: get it, fill it, Open. Get it
// anew for each opening: one that still closes is handed over when it has closed, as it can't be opened before.
// A template of another name than its class is asked for by its key:
// OpenAsync<MissionsPopup>("MissionsSummer", token).
#pragma once

#include "engine/base/Log.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/lifecycle/StateReport.h"
#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {

class LoadScreenUI;
class MainUIProvider;

enum class PopupMode : int32_t { Popup = 0, Screen = 1 };

class PopupService final : public ISystemDeinitializable, public IStateReporter {
public:
    Engine::Event<PopupBase&, PopupState> OnChangeState;

    PopupService(Instantiator& instantiator, const MainUIProvider& uiProvider);

    template <class T>
    Engine::Task<Engine::Ref<T>> GetAsync(std::string guid, Engine::CancellationToken token = {},
                                          PopupMode mode = PopupMode::Popup) {
        co_return dynamic_cast<T*>(
            co_await GetAsync(std::move(guid), WantedComponent::Of<T>(), std::move(token), mode));
    }
    template <class T>
    Engine::Task<Engine::Ref<T>> GetAsync(Engine::CancellationToken token = {},
                                          PopupMode mode = PopupMode::Popup) {
        return GetAsync<T>(std::string(Engine::ShortTypeName<T>()), std::move(token), mode);
    }
    // The same, as soon as the popup is closed: what it shows is not overwritten.
    template <class T>
    Engine::Task<Engine::Ref<T>> GetClosedAsync(std::string guid, Engine::CancellationToken token = {}) {
        while (true) {
            Engine::Ref<T> popup = co_await GetAsync<T>(guid, token);
            if (!popup || !popup->IsOpened()) co_return popup;
            co_await Engine::Until([&popup] { return !popup || !popup->IsOpened(); }, token);
        }
    }
    template <class T>
    Engine::Task<Engine::Ref<T>> OpenAsync(std::string guid, Engine::CancellationToken token = {},
                                           PopupMode mode = PopupMode::Popup) {
        if (guid.empty()) {
            Engine::Log::Error("Cannot open null guid");
            co_return nullptr;
        }
        Engine::Ref<T> popup = co_await GetAsync<T>(std::move(guid), std::move(token), mode);
        if (popup) {
            popup->Initialize();  // first: a class with an Open of its own may need it
            popup->Open();
        }
        co_return popup;
    }
    template <class T>
    Engine::Task<Engine::Ref<T>> OpenAsync(Engine::CancellationToken token = {},
                                           PopupMode mode = PopupMode::Popup) {
        return OpenAsync<T>(std::string(Engine::ShortTypeName<T>()), std::move(token), mode);
    }

    // Exactly that class, not one derived from it.
    template <class T>
    bool IsPopupOpened() const {
        return IsPopupOpened(typeid(T));
    }
    bool IsPopupOpened(std::string_view guid) const;
    bool IsAnyOpened() const { return !openedList_.empty(); }
    // Nothing asks for the player's attention: no popup is open, no tutorial points at something, and the scene is
    // there. What opens under the load screen is seen by nobody.
    bool IsScreenFree() const;
    // Whether another popup than its own lies over it, or its own is closing.
    bool IsCovered(const Engine::SceneObject& object) const;
    // Where the popup stands between opening and closing.
    PopupState StateOf(std::string_view guid) const;
    // Whether it has opened, and the player has had the time to see it.
    bool TakesTaps(std::string_view guid) const;

    // The player is back from a page that isn't the game's, such as an advertisement or the store: a second tap
    // that was meant for it must not hit what it covered, be it a popup or a booster.
    void HoldTaps();
    // At once, without animation.
    void CloseActivePopups();
    // Throws one popup away; the next request makes it anew.
    void Dispose(PopupBase& popup);
    void Deinitialize() override;
    void ReportState(Engine::JsonWriter& json) const override;

private:
    struct Cached {
        std::string guid;
        Engine::Ref<PopupBase> popup;
        Engine::Subscription stateChanges;
        PopupState state = PopupState::None;
    };
    Engine::Task<PopupBase*> GetAsync(std::string guid, WantedComponent wanted,
                                      Engine::CancellationToken token, PopupMode mode);
    PopupBase* FindCached(std::string_view guid, const WantedComponent& wanted);
    bool IsPopupOpened(const std::type_info& popupType) const;
    void ForwardState(PopupBase& popup, PopupState state);
    // The opened popup that lies over all others; null without one.
    PopupBase* Uppermost() const;

    Instantiator& instantiator_;
    Engine::SceneObject& popupsParent_;
    Engine::SceneObject& screenParent_;
    const Engine::SceneObject& tutorialPanel_;
    const Engine::SceneObject& hud_;
    const LoadScreenUI& loadScreen_;
    Engine::AsyncGate loading_;
    std::vector<Cached> popupCache_;
    std::vector<Engine::Ref<PopupBase>> openedList_;
};

}  // namespace Infrastructure
