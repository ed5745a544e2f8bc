#include "quarrow/toolkit/popups/PopupFrame.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Place.h"
#include "quarrow/toolkit/popups/OpenCloseAnimator.h"
#include "quarrow/toolkit/style/Parts.h"

namespace Infrastructure {

using namespace Engine;

SceneObject& AddPopupContent(SceneObject& popup) {
    // Beyond the safe area too.
    constexpr float Beyond = -400;
    Place(popup).Fill();
    SceneObject& background = Place(popup.AddChild("Background")).Fill(Beyond);
    background.Add<Image>().SetColor(Style::Dim);
    SceneObject& content = Place(popup.AddChild("Content")).Fill();
    popup.Add<OpenCloseAnimatorCenterScale>(background.Add<CanvasGroup>(), content.Add<CanvasGroup>(),
                                            OpenCloseAnimatorCenterScaleSettings::ForPopups());
    return content;
}

SceneObject& AddStageContent(SceneObject& popup) {
    SceneObject& content = AddPopupContent(popup);
    Place(popup.Children().front()->AddChild("Stage")).Fill().Add<Shape>(Style::Stage);
    return content;
}

}  // namespace Infrastructure
