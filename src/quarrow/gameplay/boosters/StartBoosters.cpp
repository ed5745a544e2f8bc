#include "quarrow/gameplay/boosters/StartBoosters.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/gameplay/effects/EffectsConfig.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Boosters {

using namespace Infrastructure;
using namespace Pool;

StartBoosters::StartBoosters(const ConfigProvider& configProvider, const MainUIProvider& mainUIProvider,
                             const PoolService& poolService, Level::LevelTimeManager& levelTimeManager,
                             Events::ExperienceAddRequest& experienceAddRequest)
    : fx_(configProvider.Get<Level::EffectsConfig>().Data()),
      mainUIProvider_(mainUIProvider),
      poolService_(poolService),
      levelTimeManager_(levelTimeManager),
      experienceAddRequest_(experienceAddRequest) {}

Engine::Task<> StartBoosters::ApplyAsync(BoosterType type, float boostedValue,
                                         Engine::CancellationToken token) {
    const int value = static_cast<int>(boostedValue);
    switch (type) {
        case BoosterType::BonusClock:
        case BoosterType::BonusClockWinStreak:
            co_await AddTimeAsync(value, std::move(token));
            break;
        case BoosterType::BoostBottle:
        case BoosterType::BoostBottleWinStreak:
            experienceAddRequest_.RequestAdd(Events::Source::BoostBottle, value);
            break;
        default:
            throw std::invalid_argument(
                fmt::format("{} does not act at the start of a level", Engine::EnumName(type)));
    }
}

Engine::Task<> StartBoosters::AddTimeAsync(int seconds, Engine::CancellationToken token) {
    const Level::LevelTimeManager::FlyingSeconds flying(levelTimeManager_, seconds);
    const float fromTime = std::floor(levelTimeManager_.SecondsLeft());
    PlaySound(SfxType::BonusClock);
    // With too much in the air already, the time comes without a clock.
    if (auto* clock = poolService_.Get<FloatingIconPool>().TryGetItem(FloatingIconType::BonusClockBooster)) {
        clock->ShowAndFly("", mainUIProvider_.FlyingCurrencyRoot().GetTransform().Position(),
                          levelTimeManager_.HudIconPos());
        co_await Engine::UnscaledSeconds(clock->MoveDuration(), token);
    }
    if (auto* text = poolService_.Get<FloatingTextPool>().TryGetItem(FloatingTextType::BonusClockBooster))
        text->Show(fmt::format("+{}", seconds), levelTimeManager_.HudFlyTargetPos());
    co_await levelTimeManager_.PlayAddTimeFxAsync(fx_.preBoosterBonusClockFx, fx_.textFx.defaultColor,
                                                  fromTime, fromTime + static_cast<float>(seconds), token);
    levelTimeManager_.AddCurrentAndTotalTime(seconds);
}

}  // namespace Features::Boosters
