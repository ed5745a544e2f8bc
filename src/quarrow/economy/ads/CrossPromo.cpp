#include "quarrow/economy/ads/CrossPromo.h"

#include "engine/assets/Picture.h"
#include "engine/ui/Image.h"
#include "quarrow/economy/ads/CrossPromoService.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

using namespace Engine;

void CrossPromo::Show() {
    Hide();
    const CrossPromoLine* line = service_->ShowNext();
    if (!line) return;
    try {
        const std::string file = service_->ReadCreative(*line);
        pieces_.picture->SetSprite(Sprite::Whole(PaintImage::Of(
            DecodePicture({reinterpret_cast<const uint8_t*>(file.data()), file.size()}, line->externalId))));
    } catch (const PictureError& error) {
        service_->ReportError(error.what());
        return;
    }
    pieces_.title->SetText(line->appTitle);
    click_ = pieces_.button->OnClick.Subscribe([this] { service_->Click(); });
    Object().SetActive(true);
}

void CrossPromo::Hide() {
    click_.Dispose();
    Object().SetActive(false);
}

CrossPromo& BuildCrossPromo(SceneObject& box) {
    constexpr Vec2 Size{420, 500};
    constexpr float Margin = 24, TitleHeight = 90;
    Place(box).Size(Size);
    SceneObject& card = AddCard(box, Size).Object();
    Image& picture = Place(card.AddChild("Picture")).Fill({Margin, Margin, Margin, TitleHeight}).Add<Image>();
    Text& title = AddText(card, {}, {.size = 38});
    Place(title).FillBottom(TitleHeight);
    box.Add<TapArea>();
    return box.Add<CrossPromo>(CrossPromo::Pieces{picture, title, box.Add<CustomButton>()});
}

}  // namespace Infrastructure
