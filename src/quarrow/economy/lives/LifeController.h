// The rules of the lives, whose number the wallet holds: a lost level costs one, and they come back one by
// one on trusted time, also while the game is closed. Early levels never take the last one, and while
// infinite life lasts none is lost at all.
#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
class FrameClock;
}
namespace Infrastructure {
class AdsConfig;
class AnalyticSender;
class AppInterruptObserver;
class ConfigProvider;
class DateTimeService;
class TimeCyclesService;
}  // namespace Infrastructure

namespace Features::Economy {

class IPlayerLevel;
class LifeConfiguration;
class Wallet;
struct LifeControllerState;

class LifeController final : public Infrastructure::ISystemInitializable,
                             public Infrastructure::ISystemDeinitializable,
                             public Infrastructure::ISystemTickable,
                             public Infrastructure::ISavable {
public:
    LifeController(Wallet& wallet, const Infrastructure::ConfigProvider& configProvider,
                   const IPlayerLevel& playerLevel, Infrastructure::DateTimeService& dateTimeService,
                   Infrastructure::TimeCyclesService& timeCyclesService,
                   Infrastructure::AppInterruptObserver& appInterruptObserver,
                   Infrastructure::AnalyticSender& analytics, const Engine::FrameClock& clock);

    struct UpdateData {
        bool isFull;
        int secondsLeft;  // until the next life
    };
    // Every second, and whenever lives came back.
    Engine::Event<const UpdateData&> OnTimerUpdate;
    UpdateData GetUpdateData() const;

    int LifeAmount() const;
    int GetMaxLifeAmount() const;
    // More than the maximum counts as well.
    bool HasMaxLifeAmount() const { return LifeAmount() >= GetMaxLifeAmount(); }
    // What premium players have on top of it. Lives that they still have stay.
    void SetAdditionalMaxLifeCount(int count);
    // The same, with as many lives to begin with.
    void GiveAdditionalMaxLives(int count);
    int LifePrice() const;

    // False for a beginner's last life, and while lives are endless.
    bool CanLoseLife() const;
    void LoseLife();
    // Fills them up for coins. False when there are not enough coins, or no life is missing.
    bool TryBuyLife();

    // For advertisements: a few lives a day, and a few second chances.
    bool RewardedLifeAvailable() const;
    void AddRewardedLife();
    bool RewardedResurrectAvailable() const;
    void UseRewardedResurrect();

    bool IsInfiniteLife() const;
    float GetInfiniteExpiresSeconds() const;
    // Adds to what still lasts.
    void AddInfiniteLifeTime(int minutes);

    // The first bomb of all is forgiven.
    bool BombResurrectAvailable() const;
    void UseBombResurrect();

    // A level has begun: a life that it costs counts as spent now.
    void SetLastStartTimeStamp() { lastStartDate_ = Now(); }

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;
    void Load(Infrastructure::Progress& progress) override;
    void Save(Infrastructure::Progress& progress) override;

private:
    Engine::DateTime Now() const;
    // What the countdown counts to, and when a life comes back: one date for both.
    Engine::DateTime NextLifeDate() const;
    void TellSecond();
    void AddLives(int amount, const char* reason);
    void RestoreLife();
    void BeginCountdown();
    // What was reckoned on a day when the device's date was ahead.
    void CorrectDates();

    Wallet& wallet_;
    const LifeConfiguration& config_;
    const Infrastructure::AdsConfig& adsConfig_;
    const IPlayerLevel& playerLevel_;
    Infrastructure::DateTimeService& dateTimeService_;
    Infrastructure::TimeCyclesService& timeCyclesService_;
    Infrastructure::AppInterruptObserver& appInterruptObserver_;
    Infrastructure::AnalyticSender& analytics_;
    const Engine::FrameClock& clock_;

    LifeControllerState* state_ = nullptr;
    std::optional<Engine::DateTime> lastStartDate_;  // of a level that has cost no life yet
    float untilNextSecond_ = 0;
    bool isInit_ = false;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Economy
