#include "quarrow/journey/recommendations/RateUsController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/economy/ads/AdsConfig.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/gameplay/level_service/LevelService.h"

namespace Features::MainMenu {

using namespace Infrastructure;

RateUsController::RateUsController(const Level::LevelService& levelService, Advertisement& advertisement,
                                   const ConfigProvider& configProvider)
    : levelService_(levelService),
      advertisement_(advertisement),
      adsConfig_(configProvider.Get<AdsConfig>()) {}

void RateUsController::Load(Progress& progress) {
    rateUsShown_ = progress.appState.rateUsShown;
}

bool RateUsController::RateUsBlocked() const {
    return rateUsShown_ || advertisement_.IsRateAppPopupShown() ||
           levelService_.CurrentLevelNumber() < adsConfig_.Data().rateUsMinLvlNumber;
}

void RateUsController::ShowRateUsPopup() {
    advertisement_.ShowRateAppPopup();
}

}  // namespace Features::MainMenu
