// The rhythms of the live game: one countdown for each row of the time cycles table, against trusted time. A
// feature that begins anew every day, week or month hears of it here, and shows the seconds left.
//
//     subscriptions_ += timeCyclesService.OnCycleReset.Subscribe([this](TimeCycleType type) { ... });
//     if (ITimeCycleReadable* day = timeCyclesService.TryGetCycleItemReadable(TimeCycleType::Daily)) ...
//
// The next dates are saved: a day that ended while the game was closed is told of at the next start.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/TimeCycleType.h"

namespace Engine {
class FrameClock;
}

namespace Infrastructure {

class AppInterruptObserver;
class ConfigProvider;
class DateTimeService;
struct TimeCycleData;
struct TimeCycleState;

// A running cycle as a feature sees it.
class ITimeCycleReadable {
public:
    virtual ~ITimeCycleReadable() = default;

    // The whole seconds left, once a second and whenever the countdown is set anew.
    Engine::Event<double> OnSecondTick;
    virtual Engine::DateTime NextResetDate() const = 0;
    virtual double TimeRest() const = 0;
};

class TimeCyclesService final : public ISystemInitializable,
                                public ISystemDeinitializable,
                                public ISystemTickable,
                                public ISavable {
public:
    TimeCyclesService(const ConfigProvider& configs, DateTimeService& dateTimeService,
                      AppInterruptObserver& appInterruptObserver, const Engine::FrameClock& clock);
    ~TimeCyclesService() override;

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;
    void Load(Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Progress&) override {}

    // Null when the table has no such cycle.
    ITimeCycleReadable* TryGetCycleItemReadable(TimeCycleType type) const;
    // A cycle has begun anew; its next date is already set.
    Engine::Event<TimeCycleType> OnCycleReset;

    // With `isIncludeCheckTime` a week that begins at `checkTime` itself counts as next.
    static Engine::DateTime GetNextResetDate(Engine::DateTime checkTime, TimeCycleType cycleType,
                                             int targetHour, int targetMinute,
                                             Engine::DayOfWeek targetDayOfWeek, bool isIncludeCheckTime);

private:
    class CycleItem;
    CycleItem* Find(TimeCycleType type) const;
    Engine::DateTime& SavedDate(TimeCycleType type);
    void ResetCycle(CycleItem& item, Engine::DateTime now);
    void RefreshTimersState();
    void AppInterruptObserver_Resume();

    const ConfigProvider& configs_;
    DateTimeService& dateTimeService_;
    AppInterruptObserver& appInterruptObserver_;
    const Engine::FrameClock& clock_;

    TimeCycleState* state_ = nullptr;
    std::vector<std::unique_ptr<CycleItem>> cycles_;
    bool isAppInterrupt_ = false;
    bool wasAppInterrupt_ = false;
    bool isInit_ = false;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Infrastructure
