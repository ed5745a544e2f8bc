// Where things hang in the interface of the boot scene, which stays for the whole run. Services and views ask
// it for a root by name, and for what game/MainUI.cpp has put there by its class:
//
//     mainUI.Part<MaskTutorialPanel>()
//
// Drawn from the back: the menu's background, vignettes, the HUD, markers and counters, screens, popups, what
// lies over popups, the veil of tutorials, tooltips, flying things, and on a canvas of its own the load
// screen.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {
class Canvas;
class UiSystem;
class WorldImage;
}  // namespace Engine

namespace Infrastructure {

class LoadScreenUI;

// Finds what hangs below its object.
class UiParts : public Engine::Component {
public:
    template <class T>
    T& Part() const {
        if (T* part = Object().template FindBelow<T>(true)) return *part;
        throw std::runtime_error(Object().Name() + " has no " + std::string(Engine::ShortTypeName<T>()) +
                                 "; add it in game/MainUI.cpp");
    }
};

// The HUD of menu and level.
class HudProvider final : public UiParts {};

class MainUIProvider final : public UiParts {
public:
    // Builds the canvases below its own object, with empty layers.
    void Build(Engine::UiSystem& ui);

    Engine::Canvas& MainUICanvas() const { return *mainUICanvas_; }
    Engine::RectTransform& SafeAreaTransform() const { return safeArea_->Rectangle(); }
    HudProvider& Hud() const { return *hud_; }
    LoadScreenUI& GetLoadScreenUI() const { return *loadScreenUI_; }

    Engine::SceneObject& MetaSceneBgRoot() const { return *metaSceneBgRoot_; }
    // Vignettes over the level.
    Engine::SceneObject& CameraVFXRoot() const { return *cameraVFXRoot_; }
    Engine::SceneObject& TargetMarkersRoot() const { return *targetMarkersRoot_; }
    // The menu's tabs.
    Engine::SceneObject& BottomPanelRoot() const { return *bottomPanelRoot_; }
    Engine::SceneObject& CountersRoot() const { return *countersRoot_; }
    Engine::SceneObject& LevelUpRoot() const { return *levelUpRoot_; }
    Engine::SceneObject& ScreenRoot() const { return *screenRoot_; }
    // Words that stand in a level while it is played.
    Engine::SceneObject& LevelTooltipRoot() const { return *levelTooltipRoot_; }
    Engine::SceneObject& PopupRoot() const { return *popupRoot_; }
    Engine::SceneObject& OverPopupRoot() const { return *overPopupRoot_; }
    // On while a tutorial points at something.
    Engine::SceneObject& MaskTutorialRoot() const { return *maskTutorialRoot_; }
    Engine::SceneObject& TooltipRoot() const { return *tooltipRoot_; }
    Engine::SceneObject& FlyingCurrencyRoot() const { return *flyingCurrencyRoot_; }
    // The picture of the models that fly over everything; Overlay3dCameraService shows it.
    Engine::WorldImage& Overlay3d() const { return *overlay3d_; }
    // In the middle of the screen: where flying rewards set out.
    Engine::SceneObject& FxFlyToUiStartArea() const { return *fxFlyToUiStartArea_; }

private:
    Engine::SceneObject* AddLayer(Engine::SceneObject& parent, const char* name);

    Engine::Canvas* mainUICanvas_ = nullptr;
    Engine::SceneObject* safeArea_ = nullptr;
    HudProvider* hud_ = nullptr;
    Engine::SceneObject* cameraVFXRoot_ = nullptr;
    Engine::SceneObject* targetMarkersRoot_ = nullptr;
    LoadScreenUI* loadScreenUI_ = nullptr;
    Engine::SceneObject* metaSceneBgRoot_ = nullptr;
    Engine::SceneObject* bottomPanelRoot_ = nullptr;
    Engine::SceneObject* countersRoot_ = nullptr;
    Engine::SceneObject* levelUpRoot_ = nullptr;
    Engine::SceneObject* screenRoot_ = nullptr;
    Engine::SceneObject* levelTooltipRoot_ = nullptr;
    Engine::SceneObject* popupRoot_ = nullptr;
    Engine::SceneObject* overPopupRoot_ = nullptr;
    Engine::SceneObject* maskTutorialRoot_ = nullptr;
    Engine::SceneObject* tooltipRoot_ = nullptr;
    Engine::SceneObject* flyingCurrencyRoot_ = nullptr;
    Engine::SceneObject* fxFlyToUiStartArea_ = nullptr;
    Engine::WorldImage* overlay3d_ = nullptr;
};

}  // namespace Infrastructure
