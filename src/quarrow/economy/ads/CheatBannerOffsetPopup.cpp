#include "quarrow/economy/ads/CheatBannerOffsetPopup.h"

#include "engine/ui/Canvas.h"
#include "quarrow/core/graphics/GraphicsQualityHandler.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

using namespace Engine;

void CheatBannerOffsetPopup::Construct(const MainUIProvider& uiProvider,
                                       const GraphicsQualityHandler& graphicsQualityHandler,
                                       const IPublisherSdk& sdk) {
    uiProvider_ = &uiProvider;
    graphicsQualityHandler_ = &graphicsQualityHandler;
    sdk_ = &sdk;
}

void CheatBannerOffsetPopup::OnInitialize() {
    float offset = uiProvider_->SafeAreaTransform().OffsetMin().y;
    Vec2 screen = uiProvider_->MainUICanvas().PixelRect().size;
    pieces_.slider->SetRange(Min, Max);
    pieces_.slider->SetValue(offset);
    pieces_.addInfo->SetText(fmt::format("Screen: {}x{}; Res.scale: {}", screen.x, screen.y,
                                         graphicsQualityHandler_->GetCurrentResolutionScale()));
    pieces_.tarnixValue->SetText(fmt::format("Tarnix height: {}", sdk_->GetBackgroundBannerSize()));
    pieces_.calculatedOffsetValue->SetText(fmt::format("Calculated height: {:.2f}", offset));
    pieces_.currentState->SetText(fmt::format("{:.2f}", offset));
}

CheatBannerOffsetPopup& BuildCheatBannerOffsetPopup(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.title = "Banner"});
    CheatBannerOffsetPopup::Pieces pieces;
    for (Ref<Text>* text :
         {&pieces.addInfo, &pieces.tarnixValue, &pieces.calculatedOffsetValue, &pieces.currentState}) {
        *text = AddText(tray.Object(), {}, {.size = Style::NoteText});
    }
    pieces.slider = AddSlider(tray.Object(), 700);
    return popup.Add<CheatBannerOffsetPopup>(std::move(pieces));
}

}  // namespace Infrastructure
