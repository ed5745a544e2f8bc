// A season pass that was bought in a second chance lets the level go on. When the game was closed before the store
// had answered, as phones do behind the store's page, the pass waits until the question stands open again.
#pragma once

#include "quarrow/shop/OfferRule.h"

namespace Infrastructure {
class PopupService;
class SceneLoadController;
}  // namespace Infrastructure

namespace Features::Level {

class LevelSessionStateService;

class ResurrectOfferRule final : public Infrastructure::PurchaseSystem::IOfferRule {
public:
    ResurrectOfferRule(const LevelSessionStateService& session,
                       const Infrastructure::PopupService& popupService,
                       const Infrastructure::SceneLoadController& sceneLoadController)
        : session_(session), popupService_(popupService), sceneLoadController_(sceneLoadController) {}

    bool CanReceive(Infrastructure::PurchaseSystem::OfferId offer) const override;

private:
    const LevelSessionStateService& session_;
    const Infrastructure::PopupService& popupService_;
    const Infrastructure::SceneLoadController& sceneLoadController_;
};

}  // namespace Features::Level
