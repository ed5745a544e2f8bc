// Switches the interface's taps off and on: all of them, or those on the HUD and the menu's tabs, which stay
// off while any caller still asks for it. For a moment without taps make an object that frees them on every
// way out, also when the task that holds it is dropped:
//
//     HeldTaps held(inputUiService, HeldTaps::Reach::Hud);
#pragma once

#include <map>
#include <set>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Engine {
class ActionMap;
class UiInput;
}  // namespace Engine

namespace Infrastructure {

class MainUIProvider;

// Lies over a part of the interface and catches its taps.
class UIElementTapBlocker final : public Engine::Component {
public:
    void SetObjectActive(bool value) { Object().SetActive(value); }
    void SetAsLastSibling() { Object().SetAsLastSibling(); }
};

class HudTapBlockController {
public:
    enum class ElementType : uint8_t { Hud = 0, BottomPanel = 1 };

    explicit HudTapBlockController(const MainUIProvider& mainUIProvider) : mainUIProvider_(mainUIProvider) {}

    void Initialize();
    void Deinitialize();
    // An owner that asks twice is held once.
    void DisableHudTaps(const void* owner);
    void EnableHudTaps(const void* owner);
    void EnableHudTapsForced();

    Engine::Event<bool> OnChange;  // whether the HUD takes taps

private:
    void SetTapEnabled(bool isEnabled);
    static UIElementTapBlocker& GetBlocker(Engine::SceneObject& root);

    const MainUIProvider& mainUIProvider_;
    std::set<const void*> blockOwners_;
    std::map<ElementType, Engine::Ref<UIElementTapBlocker>> tapBlockers_;
    bool isTapEnabled_ = true;
    bool isInit_ = false;
};

class InputUiService {
public:
    InputUiService(const MainUIProvider& mainUIProvider, Engine::UiInput& uiInput)
        : hudTapBlockController_(mainUIProvider), uiInput_(uiInput) {}

    void Initialize();
    void Deinitialize();

    // Not counted: one EnableInput undoes any number of DisableInput.
    void EnableInput();
    void DisableInput();

    void EnableHudTaps(const void* owner) { hudTapBlockController_.EnableHudTaps(owner); }
    void DisableHudTaps(const void* owner) { hudTapBlockController_.DisableHudTaps(owner); }
    // Tells whether the HUD takes taps, for what would look alive and isn't.
    Engine::Event<bool>& OnHudTapsChange() { return hudTapBlockController_.OnChange; }

private:
    friend class HeldTaps;

    HudTapBlockController hudTapBlockController_;
    Engine::UiInput& uiInput_;
    Engine::ActionMap* uiInputActionMap_ = nullptr;
    int holderCount_ = 0;  // who holds everything
    bool isInit_ = false;
};

class HeldTaps {
public:
    // With `Hud`, popups can still be tapped.
    enum class Reach : uint8_t { Hud, Everything };

    HeldTaps(InputUiService& input, Reach reach);
    HeldTaps(const HeldTaps&) = delete;
    HeldTaps& operator=(const HeldTaps&) = delete;
    ~HeldTaps();

private:
    InputUiService& input_;
    Reach reach_;
};

// So long nothing can be tapped: for what comes by itself and would be hit by a tap that is already under
// way.
Engine::Task<> WaitWithoutInput(InputUiService& input, float seconds, Engine::CancellationToken token = {});

}  // namespace Infrastructure
