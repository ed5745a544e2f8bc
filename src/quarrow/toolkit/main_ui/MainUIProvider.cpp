#include "quarrow/toolkit/main_ui/MainUIProvider.h"

#include "engine/ui/Place.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/WorldImage.h"
#include "quarrow/toolkit/main_ui/MainUICanvasHandler.h"
#include "quarrow/toolkit/scenes/LoadScreenLayout.h"

namespace Infrastructure {

using namespace Engine;

SceneObject* MainUIProvider::AddLayer(SceneObject& parent, const char* name) {
    SceneObject& layer = Place(parent.AddChild(name)).Fill();
    return &layer;
}

void MainUIProvider::Build(UiSystem& ui) {
    SceneObject& main = Object().AddRectChild("MainUICanvas");
    mainUICanvas_ = &main.Add<Canvas>(ui, 0);
    metaSceneBgRoot_ = AddLayer(main, "MetaSceneBg");
    cameraVFXRoot_ = AddLayer(main, "CameraVFX");
    safeArea_ = AddLayer(main, "SafeArea");
    safeArea_->Add<MainUICanvasHandler>();
    targetMarkersRoot_ = AddLayer(*safeArea_, "TargetMarkers");
    hud_ = &AddLayer(*safeArea_, "Hud")->Add<HudProvider>();
    countersRoot_ = AddLayer(*safeArea_, "Counters");
    levelUpRoot_ = AddLayer(*safeArea_, "LevelUp");
    screenRoot_ = AddLayer(*safeArea_, "Screens");
    bottomPanelRoot_ = AddLayer(*safeArea_, "BottomPanel");
    levelTooltipRoot_ = AddLayer(*safeArea_, "LevelTooltips");
    popupRoot_ = AddLayer(*safeArea_, "Popups");
    overPopupRoot_ = AddLayer(*safeArea_, "OverPopups");
    maskTutorialRoot_ = AddLayer(*safeArea_, "MaskTutorialPanel");
    maskTutorialRoot_->SetActive(false);
    tooltipRoot_ = AddLayer(*safeArea_, "Tooltips");
    flyingCurrencyRoot_ = AddLayer(*safeArea_, "FlyingCurrency");
    SceneObject& start = Place(safeArea_->AddChild("FxFlyToUiStartArea")).Size(500, 400);
    fxFlyToUiStartArea_ = &start;
    overlay3d_ = &AddLayer(main, "Overlay3d")->Add<WorldImage>();
    overlay3d_->SetRaycastTarget(false);
    overlay3d_->Object().SetActive(false);

    SceneObject& load = Object().AddRectChild("LoadScreenCanvas");
    load.Add<Canvas>(ui, 100);
    loadScreenUI_ = &BuildLoadScreen(load);
}

}  // namespace Infrastructure
