#include "quarrow/journey/recommendations/NoAdsRecommendationPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/shop/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Recommendations {

using namespace Engine;
using namespace Infrastructure;

void NoAdsRecommendationPopup::OnInitialize() {
    using namespace LocKeys::NoAdsRecommendation;
    pieces_.headerTxt->SetText(TextOf(Header));
    pieces_.descriptionTxt->SetText(TextOf(Description));
    pieces_.withAds->Label().SetText(TextOf(WithAdsDescription));
    pieces_.noAds->Label().SetText(TextOf(NoAdsDescription));
    pieces_.withAdsBtn->SetText(TextOf(WithAdsButton));
    pieces_.noAdsBtn->SetText(TextOf(NoAdsButton));
    click_ = pieces_.noAdsBtn->OnClick.Subscribe([this] {
        OnNoAdsChosen.Raise();
        Close();
    });
}

NoAdsRecommendationPopup::Pieces NoAdsRecommendationPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    AddHole(tray.Object(), 340, "no-ads");
    pieces.descriptionTxt = AddText(tray.Object(), {}, {.size = Style::HeadingText});
    Place(*pieces.descriptionTxt).Size(740, 80);
    pieces.withAds = AddRow(tray.Object(), {.picture = "ad", .roomOnTheRight = 24});
    pieces.noAds = AddRow(tray.Object(), {.picture = "strawberry", .roomOnTheRight = 24});
    pieces.noAdsBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.withAdsBtn = AddLink(tray.Object(), {});
    pieces.withAdsBtn->Object().Add<PopupCloseButton>();
    return pieces;
}

NoAdsRecommendationPopup& BuildNoAdsRecommendationPopup(SceneObject& popup) {
    return popup.Add<NoAdsRecommendationPopup>(NoAdsRecommendationPopup::LayOut(popup));
}

}  // namespace Features::Recommendations
