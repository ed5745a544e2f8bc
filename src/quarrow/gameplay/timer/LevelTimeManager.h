// The countdown of a level. It stands still until the level starts; time that runs out is death. Boosters
// stop it and add time, a second chance does too, the win reads what was left.
#pragma once

#include <functional>

#include "engine/base/Math.h"
#include "engine/tasks/Task.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"

namespace Engine {
class Curve;
class FrameClock;
}  // namespace Engine
namespace Infrastructure {
class CameraService;
class ConfigProvider;
class MainUIProvider;
}  // namespace Infrastructure
namespace Features::Events {
class DeathEvent;
}
namespace Features::LevelConfiguration {
class ILevelSource;
}

namespace Features::Level {

class DifficultySkinConfiguration;
class LevelTimerHud;
struct EffectsData;
struct TimerFx;
struct TimerTextBoostFxData;

// Two things hold the countdown, and each lets go only for itself.
enum class TimerHold { Level, Booster };

class LevelTimeManager final : public Infrastructure::ISystemInitializable,
                               public Infrastructure::ISystemDeinitializable,
                               public Infrastructure::ISystemTickable,
                               public Infrastructure::IStateReporter,
                               public ILevelSessionSavable {
public:
    LevelTimeManager(const Infrastructure::MainUIProvider& mainUIProvider,
                     const Infrastructure::ConfigProvider& configProvider,
                     const LevelConfiguration::ILevelSource& levelSource, Events::DeathEvent& deathEvent,
                     Infrastructure::CameraService& cameraService, const Engine::FrameClock& clock);

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;
    void ReportState(Engine::JsonWriter& json) const override;

    // To one decimal.
    float SecondsLeft() const;
    // The level's time and all that was added.
    float TotalTime() const { return totalTime_; }
    bool TimeIsOff() const { return currentTime_ <= 0; }

    void StopTimer(TimerHold by);
    // It runs once neither holds it.
    void SetTimerActive(TimerHold letsGo);

    void AddCurrentAndTotalTime(int addedSeconds);
    void AddTotalTime(int addedSeconds);
    // Seconds that the player has won and that still fly to the clock. As long as this object lives they are saved
    // with the level, and the time doesn't run out.
    class FlyingSeconds {
    public:
        FlyingSeconds(LevelTimeManager& time, int seconds) : time_(time), seconds_(seconds) {
            time_.flyingSeconds_ += seconds_;
        }
        ~FlyingSeconds() { time_.flyingSeconds_ -= seconds_; }
        FlyingSeconds(const FlyingSeconds&) = delete;

    private:
        LevelTimeManager& time_;
        const int seconds_;
    };
    // A second chance: the clock runs on at once, and warns anew.
    void AddTimeOnResurrect(int addedSeconds);

    // Screen points, for icons that fly from and to the clock.
    Engine::Vec2 HudIconPos() const;
    Engine::Vec2 HudFlyTargetPos() const;
    Engine::Task<> PlayAddTimeFxAsync(const TimerTextBoostFxData& fxData, Engine::Color textFxDefaultColor,
                                      float fromTime, float toTime, Engine::CancellationToken token);
    void PlayHudFreezeOn(const Engine::Curve& hudCurve, float hudDuration, const Engine::Curve& sliderCurve,
                         float sliderDuration, Engine::Color sliderColor, float shakeDuration,
                         float shakeStrength, int shakeVibrato);
    void PlayHudFreezeOff(const Engine::Curve& curve, float duration, const Engine::Curve& sliderCurve,
                          float sliderDuration);
    void RemoveHudFreezeFxInstant();

private:
    struct PrevSession {
        float currentTime, totalTime;
    };
    // True once its effect has begun: it is not asked again.
    using FxCheck = std::function<bool()>;

    void AddFxChecks();
    void EndWarnings();
    bool TryTextColorFx();
    bool TrySliderColorFx(int percent);
    bool TryVignetteFx(const TimerFx& fx);
    void RefreshEachSecond();

    LevelTimerHud& timerView_;
    const EffectsData& fxConfig_;
    const DifficultySkinConfiguration& difficultySkins_;
    const LevelConfiguration::ILevelSource& levelSource_;
    Events::DeathEvent& deathEvent_;
    Infrastructure::CameraService& cameraService_;
    const Engine::FrameClock& clock_;

    std::vector<FxCheck> fxTargets_;
    float totalTime_ = 0;
    float currentTime_ = 0;
    int flyingSeconds_ = 0;
    float secondTime_ = 0;  // until text and warnings are looked at again
    bool isTimerActive_ = false;
    bool isFrozen_ = false;  // by a booster
    bool isInit_ = false;
    std::optional<PrevSession> prevSession_;
};

}  // namespace Features::Level
