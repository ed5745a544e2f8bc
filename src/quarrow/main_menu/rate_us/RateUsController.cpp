#include "quarrow/main_menu/rate_us/RateUsController.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputUiService.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/publisher_sdk/AdsConfig.h"
#include "quarrow/publisher_sdk/Advertisement.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::MainMenu {

using namespace Infrastructure;

RateUsController::RateUsController(const Level::LevelService& levelService, Advertisement& advertisement,
                                   const ConfigProvider& configProvider, PopupService& popupService,
                                   InputUiService& inputUiService)
    : levelService_(levelService),
      advertisement_(advertisement),
      adsConfig_(configProvider.Get<AdsConfig>()),
      popupService_(popupService),
      inputUiService_(inputUiService) {}

void RateUsController::Load(Progress& progress) {
    rateUsShown_ = progress.appState.rateUsShown;
}

bool RateUsController::RateUsBlocked() const {
    return rateUsShown_ || advertisement_.IsRateAppPopupShown() ||
           levelService_.CurrentLevelNumber() < adsConfig_.Data().rateUsMinLvlNumber;
}

Engine::Task<bool> RateUsController::ShowRateUsPopupAsync(Engine::CancellationToken token) {
    if (RateUsBlocked()) co_return false;
    co_await Engine::Until([this] { return !popupService_.IsAnyOpened(); }, token);
    // A tap that is already under way would hit the store's page.
    struct Quiet {
        explicit Quiet(InputUiService& input) : input(input) { input.DisableInput(); }
        ~Quiet() { input.EnableInput(); }
        InputUiService& input;
    } quiet(inputUiService_);
    co_await Engine::UnscaledSeconds(0.4f, token);
    advertisement_.ShowRateAppPopup();
    co_return true;
}

}  // namespace Features::MainMenu
