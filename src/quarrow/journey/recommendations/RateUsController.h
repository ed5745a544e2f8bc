// Asks players who know the game by now to rate it in the store, once: RecommendationUiManager does so when
// they arrive in the menu.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class AdsConfig;
class Advertisement;
class ConfigProvider;
}  // namespace Infrastructure
namespace Features::Level {
class LevelService;
}

namespace Features::MainMenu {

class RateUsController final : public Infrastructure::ISavable {
public:
    RateUsController(const Level::LevelService& levelService, Infrastructure::Advertisement& advertisement,
                     const Infrastructure::ConfigProvider& configProvider);

    bool RateUsBlocked() const;
    void ShowRateUsPopup();

    void Load(Infrastructure::Progress& progress) override;
    // Nothing of it changes here: the publisher's SDK remembers that it has asked.
    void Save(Infrastructure::Progress&) override {}

private:
    const Level::LevelService& levelService_;
    Infrastructure::Advertisement& advertisement_;
    const Infrastructure::AdsConfig& adsConfig_;
    bool rateUsShown_ = false;
};

}  // namespace Features::MainMenu
