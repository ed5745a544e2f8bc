// Tells a player once what the game without advertisements is like.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
class LinkButton;
class Row;
}  // namespace Infrastructure

namespace Features::Recommendations {

class NoAdsRecommendationPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt;
        Engine::Ref<Infrastructure::Row> withAds, noAds;
        Engine::Ref<Infrastructure::GameButton> noAdsBtn;
        Engine::Ref<Infrastructure::LinkButton> withAdsBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit NoAdsRecommendationPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    // The player wants it; the popup closes.
    Engine::Event<> OnNoAdsChosen;

private:
    void OnInitialize() override;
    void OnDeinitialize() override { click_.Dispose(); }

    Pieces pieces_;
    Engine::Subscription click_;
};

NoAdsRecommendationPopup& BuildNoAdsRecommendationPopup(Engine::SceneObject& popup);

}  // namespace Features::Recommendations
