#include "quarrow/gameplay/timer/LevelTimeManager.h"

#include "engine/base/FrameClock.h"
#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/effects/EffectsConfig.h"
#include "quarrow/gameplay/level_data/DifficultySkinConfiguration.h"
#include "quarrow/gameplay/level_service/LevelSource.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/timer/LevelTimerHud.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Engine;

LevelTimeManager::LevelTimeManager(const Infrastructure::MainUIProvider& mainUIProvider,
                                   const Infrastructure::ConfigProvider& configProvider,
                                   const LevelConfiguration::ILevelSource& levelSource,
                                   Events::DeathEvent& deathEvent,
                                   Infrastructure::CameraService& cameraService, const FrameClock& clock)
    : timerView_(mainUIProvider.Hud().Part<LevelTimerHud>()),
      fxConfig_(configProvider.Get<EffectsConfig>().Data()),
      difficultySkins_(configProvider.Get<DifficultySkinConfiguration>()),
      levelSource_(levelSource),
      deathEvent_(deathEvent),
      cameraService_(cameraService),
      clock_(clock) {}

void LevelTimeManager::RestoreSessionState(const LevelSessionData& sessionData) {
    prevSession_ = {sessionData.currentTime, sessionData.totalTime};
}
void LevelTimeManager::SaveSessionState(LevelSessionData& sessionData) {
    const auto flying = static_cast<float>(flyingSeconds_);
    sessionData.currentTime = currentTime_ + flying;
    sessionData.totalTime = totalTime_ + flying;
}

void LevelTimeManager::ReportState(JsonWriter& json) const {
    if (isInit_) json.Name("secondsLeft").Value(SecondsLeft());
}

void LevelTimeManager::Initialize() {
    if (isInit_) return;
    isInit_ = true;
    isFrozen_ = false;
    float levelTime = levelSource_.GetCurrentLevelData().time;
    PrevSession start = prevSession_.value_or(PrevSession{levelTime, levelTime});
    currentTime_ = start.currentTime;
    totalTime_ = start.totalTime;

    timerView_.Initialize(totalTime_, SecondsLeft(), fxConfig_.textFx.defaultColor,
                          fxConfig_.sliderFx.defaultColor);
    timerView_.SetFrame(
        difficultySkins_.GetDifficultySkin(levelSource_.GetCurrentLevelData().difficulty).frame);
    AddFxChecks();
}

void LevelTimeManager::Deinitialize() {
    if (!isInit_) return;
    isInit_ = false;
    isTimerActive_ = false;
    timerView_.Deinitialize();
    fxTargets_.clear();
    cameraService_.HideRedVignette();
}

void LevelTimeManager::Tick() {
    if (!isTimerActive_ || isFrozen_) return;
    currentTime_ -= clock_.Delta();
    timerView_.SetSliderProgress(currentTime_);
    secondTime_ -= clock_.Delta();
    if (secondTime_ <= 0) RefreshEachSecond();
    if (currentTime_ > 0) return;
    currentTime_ = 0;
    if (flyingSeconds_ > 0) return;
    isTimerActive_ = false;
    deathEvent_.ExecuteWithTime();
}

void LevelTimeManager::RefreshEachSecond() {
    secondTime_ = 1;
    timerView_.SetTimeText(static_cast<int>(SecondsLeft()));
    for (size_t i = fxTargets_.size(); i-- > 0;) {
        if (fxTargets_[i]()) fxTargets_.erase(fxTargets_.begin() + static_cast<ptrdiff_t>(i));
    }
}

// ---- Warnings

void LevelTimeManager::AddFxChecks() {
    fxTargets_.push_back([this] { return TryTextColorFx(); });
    for (const auto& [percent, color] : fxConfig_.sliderFx.colorsByTime)
        fxTargets_.push_back([this, percent = percent] { return TrySliderColorFx(percent); });
    for (const TimerFx& fx : fxConfig_.lowTimesFx)
        fxTargets_.push_back([this, fx] { return TryVignetteFx(fx); });
}

void LevelTimeManager::EndWarnings() {
    cameraService_.HideRedVignette();
    timerView_.ResetFx(fxConfig_.textFx.defaultColor, fxConfig_.sliderFx.defaultColor);
}

bool LevelTimeManager::TryTextColorFx() {
    const TimerTextFxData& fx = fxConfig_.textFx;
    if (currentTime_ > static_cast<float>(fx.beginTime)) return false;
    timerView_.DoTextColorYoyo(fx.curve, fx.defaultColor, fx.lowColor, fx.duration);
    return true;
}

bool LevelTimeManager::TrySliderColorFx(int percent) {
    const TimerSliderFxData& fx = fxConfig_.sliderFx;
    if (currentTime_ / totalTime_ * 100 > static_cast<float>(percent)) return false;
    timerView_.DoSliderColor(fx.curve, fx.colorsByTime.at(percent), fx.duration);
    return true;
}

bool LevelTimeManager::TryVignetteFx(const TimerFx& fx) {
    if (currentTime_ > static_cast<float>(fx.value)) return false;
    cameraService_.ShowRedVignette(fxConfig_.lowTimeVignetteFx, fx.isContinuous);
    return true;
}

// ---- Stopping, going on, more time

float LevelTimeManager::SecondsLeft() const {
    return std::nearbyint(currentTime_ * 10) / 10;
}

void LevelTimeManager::StopTimer(TimerHold by) {
    if (by == TimerHold::Booster) {
        isFrozen_ = true;
        return;
    }
    isTimerActive_ = false;
    // The text is written once a second: now it says the same as the popup that follows.
    timerView_.SetTimeText(static_cast<int>(SecondsLeft()));
    EndWarnings();
}

void LevelTimeManager::SetTimerActive(TimerHold letsGo) {
    if (letsGo == TimerHold::Booster) {
        isFrozen_ = false;
    } else {
        isTimerActive_ = true;
    }
}

void LevelTimeManager::AddCurrentAndTotalTime(int addedSeconds) {
    currentTime_ += static_cast<float>(addedSeconds);
    AddTotalTime(addedSeconds);
}

void LevelTimeManager::AddTotalTime(int addedSeconds) {
    totalTime_ += static_cast<float>(addedSeconds);
    secondTime_ = 0;
    timerView_.SetMaxTime(totalTime_);
    timerView_.SetSliderProgress(currentTime_);
}

void LevelTimeManager::AddTimeOnResurrect(int addedSeconds) {
    AddCurrentAndTotalTime(addedSeconds);
    EndWarnings();
    fxTargets_.clear();
    AddFxChecks();
    isTimerActive_ = true;
}

// ---- The HUD's effects

Vec2 LevelTimeManager::HudIconPos() const {
    return Vec2(timerView_.IconTransform().Position());
}
Vec2 LevelTimeManager::HudFlyTargetPos() const {
    return Vec2(timerView_.FlyTargetTransform().Position());
}

Task<> LevelTimeManager::PlayAddTimeFxAsync(const TimerTextBoostFxData& fxData, Color textFxDefaultColor,
                                            float fromTime, float toTime, CancellationToken token) {
    // Ends the pulse of a text that ran low, which shall come back when it is low again, or still.
    fxTargets_.push_back([this] { return TryTextColorFx(); });
    return timerView_.PlayAddTimeFxAsync(fxData, textFxDefaultColor, fromTime, toTime, std::move(token));
}

void LevelTimeManager::PlayHudFreezeOn(const Curve& hudCurve, float hudDuration, const Curve& sliderCurve,
                                       float sliderDuration, Color sliderColor, float shakeDuration,
                                       float shakeStrength, int shakeVibrato) {
    timerView_.PlayFreezeFx(hudCurve, 0, 1, hudDuration);
    timerView_.PlayShake(shakeDuration, shakeStrength, shakeVibrato);
    timerView_.DoSliderColor(sliderCurve, sliderColor, sliderDuration);
}

void LevelTimeManager::PlayHudFreezeOff(const Curve& curve, float duration, const Curve& sliderCurve,
                                        float sliderDuration) {
    timerView_.PlayFreezeFx(curve, 1, 0, duration);
    timerView_.ResetSliderColorToCurrent(sliderCurve, sliderDuration);
}

void LevelTimeManager::RemoveHudFreezeFxInstant() {
    timerView_.RemoveFreezeFxInstant();
}

}  // namespace Features::Level
