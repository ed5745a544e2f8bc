// Asks players who know the game by now to rate it in the store, once: the menu does so when they arrive.
#pragma once

#include "engine/tasks/Task.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class AdsConfig;
class Advertisement;
class ConfigProvider;
class InputUiService;
class PopupService;
}  // namespace Infrastructure
namespace Features::Level {
class LevelService;
}

namespace Features::MainMenu {

class RateUsController final : public Infrastructure::ISavable {
public:
    RateUsController(const Level::LevelService& levelService, Infrastructure::Advertisement& advertisement,
                     const Infrastructure::ConfigProvider& configProvider,
                     Infrastructure::PopupService& popupService,
                     Infrastructure::InputUiService& inputUiService);

    bool RateUsBlocked() const;
    // As soon as no popup is open. True when the player was asked.
    Engine::Task<bool> ShowRateUsPopupAsync(Engine::CancellationToken token);

    void Load(Infrastructure::Progress& progress) override;
    // Nothing of it changes here: the publisher's SDK remembers whom it has asked.
    void Save(Infrastructure::Progress&) override {}

private:
    const Level::LevelService& levelService_;
    Infrastructure::Advertisement& advertisement_;
    const Infrastructure::AdsConfig& adsConfig_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::InputUiService& inputUiService_;
    bool rateUsShown_ = false;
};

}  // namespace Features::MainMenu
