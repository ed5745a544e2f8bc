#include "quarrow/journey/lost/ResurrectOfferRule.h"

#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/journey/lost/ResurrectPopup.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Level {

using namespace Infrastructure;

bool ResurrectOfferRule::CanReceive(PurchaseSystem::OfferId offer) const {
    const bool isAsked = popupService_.StateOf(Engine::ShortTypeName<ResurrectPopup>()) == PopupState::Opened;
    return offer != PurchaseSystem::OfferId::qw_season_pass_offer || isAsked ||
           session_.CurrentState() != SessionStateType::PendingResurrect || !session_.NeedLoadGameLevel() ||
           sceneLoadController_.IsMetaSceneActive();  // the level couldn't be shown
}

}  // namespace Features::Level
