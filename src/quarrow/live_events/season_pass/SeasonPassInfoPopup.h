// Explains the season pass, line by line, under the player's own looks, which the premium pass gilds. What
// else it brings is told where it can be had.
#pragma once

#include "quarrow/toolkit/popups/InfoPopupBase.h"

namespace Infrastructure {
class ConfigProvider;
class Row;
}  // namespace Infrastructure
namespace Features::PlayerProfile {
class PlayerProfileConfiguration;
class PlayerProfileController;
class ProfilePicture;
}  // namespace Features::PlayerProfile

namespace Features::SeasonPass {

class SeasonPassManager;
class SeasonPassOfferController;

class SeasonPassInfoPopup final : public Infrastructure::InfoPopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerText, nameTxt;
        Engine::Ref<PlayerProfile::ProfilePicture> profileContentView;
        Engine::Ref<Infrastructure::Row> win, claim, month, premium;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit SeasonPassInfoPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const SeasonPassManager& manager, const SeasonPassOfferController* offerController,
                   const PlayerProfile::PlayerProfileController& playerProfileController,
                   const Infrastructure::ConfigProvider& configProvider);

private:
    void Tell(Infrastructure::InfoStory& story) override;

    Pieces pieces_;
    const SeasonPassManager* manager_ = nullptr;
    const SeasonPassOfferController* offerController_ = nullptr;
    const PlayerProfile::PlayerProfileController* playerProfileController_ = nullptr;
    const PlayerProfile::PlayerProfileConfiguration* profiles_ = nullptr;
};

SeasonPassInfoPopup& BuildSeasonPassInfoPopup(Engine::SceneObject& popup);

}  // namespace Features::SeasonPass
