// Short words that float over the screen: what is missing, and other news that can't wait.
#pragma once

#include "engine/base/Math.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/words/CurrencyType.h"

namespace Infrastructure {
class ConfigProvider;
}
namespace Infrastructure::Pool {
class PoolService;
}

namespace Features::Level {

class WarningService {
public:
    WarningService(const Infrastructure::ConfigProvider& configProvider,
                   const Infrastructure::Pool::PoolService& poolService)
        : configProvider_(configProvider), poolService_(poolService) {}

    // "Not enough coins". Nothing when too many such words are out already.
    void ShowNotEnough(Economy::CurrencyType currency, Engine::Vec2 position, bool isAnchored) const;
    void ShowAlert(std::string text, Infrastructure::Pool::FloatingTextType alertType, Engine::Vec2 position,
                   bool isAnchored) const;

private:
    const Infrastructure::ConfigProvider& configProvider_;
    const Infrastructure::Pool::PoolService& poolService_;
};

}  // namespace Features::Level
