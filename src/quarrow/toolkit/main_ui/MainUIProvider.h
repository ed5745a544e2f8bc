// Where things hang in the interface of the boot scene, which stays for the whole run. Services and views ask
// it for a root by name; the parts of the HUD are found by their class.
//
// Drawn from the back: the menu's background, vignettes, the HUD, markers and counters, screens, popups, what
// lies over popups, the veil of tutorials, tooltips, flying things, and on a canvas of its own the load
// screen.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {
class Canvas;
class UiSystem;
}  // namespace Engine

namespace Features::Level {
class TargetMarkersRoot;
}
namespace Features::Tutorials {
class MaskTutorialPanel;
}
namespace Features::MainMenu {
class BottomPanelBase;
class MenuTable;
}  // namespace Features::MainMenu

namespace Engine {
class WorldImage;
}

namespace Infrastructure {

class CameraVFX;
class LoadScreenUI;

// The HUD of menu and level. A feature adds its part in HudLayout.cpp and asks for it here.
class HudProvider final : public Engine::Component {
public:
    template <class T>
    T& Part() const {
        if (T* part = Object().template FindBelow<T>(true)) return *part;
        throw std::runtime_error("the HUD has no " + std::string(Engine::ShortTypeName<T>()) +
                                 "; see HudLayout.cpp");
    }
    // For features that may be missing.
    template <class T>
    T* FindPart() const {
        return Object().template FindBelow<T>(true);
    }
};

class MainUIProvider final : public Engine::Component {
public:
    // Builds the canvases below its own object.
    void Build(Engine::UiSystem& ui);

    Engine::Canvas& MainUICanvas() const { return *mainUICanvas_; }
    Engine::RectTransform& SafeAreaTransform() const { return safeArea_->Rectangle(); }
    HudProvider& Hud() const { return *hud_; }
    LoadScreenUI& GetLoadScreenUI() const { return *loadScreenUI_; }

    // Vignettes over the level.
    CameraVFX& GetCameraVFX() const { return *cameraVFX_; }

    // The menu's tabs.
    Features::MainMenu::BottomPanelBase& BottomPanel() const { return *bottomPanel_; }
    Features::MainMenu::MenuTable& MetaSceneBg() const { return *metaSceneBg_; }
    Features::Level::TargetMarkersRoot& GetTargetMarkersRoot() const { return *targetMarkersRoot_; }
    Engine::SceneObject& CountersRoot() const { return *countersRoot_; }
    Engine::SceneObject& LevelUpRoot() const { return *levelUpRoot_; }
    Engine::SceneObject& ScreenRoot() const { return *screenRoot_; }
    Engine::SceneObject& PopupRoot() const { return *popupRoot_; }
    Engine::SceneObject& OverPopupRoot() const { return *overPopupRoot_; }
    Features::Tutorials::MaskTutorialPanel& GetMaskTutorialPanel() const { return *maskTutorialPanel_; }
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
    CameraVFX* cameraVFX_ = nullptr;
    Features::Level::TargetMarkersRoot* targetMarkersRoot_ = nullptr;
    LoadScreenUI* loadScreenUI_ = nullptr;
    Features::MainMenu::MenuTable* metaSceneBg_ = nullptr;
    Features::MainMenu::BottomPanelBase* bottomPanel_ = nullptr;
    Engine::SceneObject* countersRoot_ = nullptr;
    Engine::SceneObject* levelUpRoot_ = nullptr;
    Engine::SceneObject* screenRoot_ = nullptr;
    Engine::SceneObject* popupRoot_ = nullptr;
    Engine::SceneObject* overPopupRoot_ = nullptr;
    Features::Tutorials::MaskTutorialPanel* maskTutorialPanel_ = nullptr;
    Engine::SceneObject* tooltipRoot_ = nullptr;
    Engine::SceneObject* flyingCurrencyRoot_ = nullptr;
    Engine::SceneObject* fxFlyToUiStartArea_ = nullptr;
    Engine::WorldImage* overlay3d_ = nullptr;
};

}  // namespace Infrastructure
