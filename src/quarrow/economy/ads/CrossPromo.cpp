#include "quarrow/economy/ads/CrossPromo.h"

#include "engine/video/VideoPlayer.h"
#include "quarrow/economy/ads/CrossPromoService.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

using namespace Engine;

void CrossPromo::Construct(CrossPromoService& service) {
    service_ = &service;
    subscriptions_ += pieces_.player->OnStarted.Subscribe([this] { service_->CountAsShown(); });
    subscriptions_ +=
        pieces_.player->OnError.Subscribe([this](const std::string& reason) { GiveUp(reason); });
    subscriptions_ += pieces_.button->OnClick.Subscribe([this] { service_->Click(); });
}

void CrossPromo::Show() {
    Hide();
    const CrossPromoLine* line = service_->Next();
    if (!line) return;
    pieces_.title->SetText(line->appTitle);
    Object().SetActive(true);
    try {
        if (!pieces_.player->IsActiveAndEnabled())
            throw std::logic_error("Show failed. The box lies in something that is switched off; ");
        pieces_.player->Play(service_->ReadCreative(*line));
    } catch (const std::exception& error) {
        GiveUp(error.what());
    }
}

void CrossPromo::Hide() {
    Object().SetActive(false);
}

void CrossPromo::GiveUp(const std::string& reason) {
    service_->ReportError(reason);
    Hide();
}

CrossPromo& BuildCrossPromo(SceneObject& box) {
    constexpr Vec2 Size{420, 500};
    constexpr float Margin = 24, TitleHeight = 90;
    Place(box).Size(Size);
    SceneObject& card = AddCard(box, Size).Object();
    SceneObject& video = card.AddChild("Video");
    Image& screen = Place(video).Fill({Margin, Margin, Margin, TitleHeight}).Add<Image>();
    Text& title = AddText(card, {}, {.size = 38});
    Place(title).FillBottom(TitleHeight);
    box.Add<TapArea>();
    box.SetActive(false);
    return box.Add<CrossPromo>(
        CrossPromo::Pieces{video.Add<VideoPlayer>(screen), title, box.Add<CustomButton>()});
}

}  // namespace Infrastructure
