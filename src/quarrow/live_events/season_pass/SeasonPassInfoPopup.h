// Explains the season pass, line by line. What the premium pass brings is told where it can be had.
#pragma once

#include "quarrow/toolkit/popups/InfoPopupBase.h"

namespace Infrastructure {
class Row;
}

namespace Features::SeasonPass {

class SeasonPassManager;
class SeasonPassOfferController;

class SeasonPassInfoPopup final : public Infrastructure::InfoPopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerText;
        Engine::Ref<Infrastructure::Row> win, claim, month, premium;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit SeasonPassInfoPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const SeasonPassManager& manager, const SeasonPassOfferController& offerController);

private:
    void Tell(Infrastructure::InfoStory& story) override;

    Pieces pieces_;
    const SeasonPassManager* manager_ = nullptr;
    const SeasonPassOfferController* offerController_ = nullptr;
};

SeasonPassInfoPopup& BuildSeasonPassInfoPopup(Engine::SceneObject& popup);

}  // namespace Features::SeasonPass
