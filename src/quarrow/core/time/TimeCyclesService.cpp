#include "quarrow/core/time/TimeCyclesService.h"

#include <cmath>
#include <stdexcept>

#include "engine/base/FrameClock.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/lifecycle/AppInterruptObserver.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesConfig.h"
#include "quarrow/core/utilities/TimeUtils.h"

namespace Infrastructure {

using Engine::DateTime;

namespace {

DateTime NextDate(const TimeCycleData& row, DateTime after) {
    return TimeCyclesService::GetNextResetDate(after, row.cycleType, row.targetHour, row.targetMinute,
                                               row.targetDayOfWeek, false);
}

// A cycle that the table has since moved to another day ends as the player was told.
DateTime LatestDate(TimeCycleType type, DateTime told, DateTime now) {
    return TimeCyclesService::GetNextResetDate(now.AddSeconds(DateTimeService::Moment), type, told.Hour(),
                                               told.Minute(), told.DayOfWeek(), false);
}

}  // namespace

class TimeCyclesService::CycleItem final : public ITimeCycleReadable {
public:
    explicit CycleItem(const TimeCycleData& configData) : configData(configData) {}

    void Reset(DateTime nextResetDate, double seconds) {
        nextResetDate_ = nextResetDate;
        timeRest_ = seconds;
        secondCounter_ = 1 - std::fmod(seconds, 1);
        OnSecondTick.Raise(std::floor(seconds));
    }
    void Tick(double seconds) {
        timeRest_ = std::max(timeRest_ - seconds, 0.0);
        secondCounter_ -= seconds;
        if (secondCounter_ <= 0) {
            secondCounter_ += 1;
            OnSecondTick.Raise(std::floor(timeRest_));
        }
    }

    DateTime NextResetDate() const override { return nextResetDate_; }
    double TimeRest() const override { return timeRest_; }

    const TimeCycleData configData;

private:
    DateTime nextResetDate_;
    double timeRest_ = 0;
    double secondCounter_ = 0;
};

TimeCyclesService::TimeCyclesService(const ConfigProvider& configs, DateTimeService& dateTimeService,
                                     AppInterruptObserver& appInterruptObserver,
                                     const Engine::FrameClock& clock)
    : configs_(configs),
      dateTimeService_(dateTimeService),
      appInterruptObserver_(appInterruptObserver),
      clock_(clock) {}

TimeCyclesService::~TimeCyclesService() = default;

void TimeCyclesService::Load(Progress& progress) {
    state_ = &progress.appState.timeCycle;
}

void TimeCyclesService::Initialize() {
    if (isInit_) return;
    for (const TimeCycleData& row : configs_.Get<TimeCyclesConfig>().Items()) {
        if (!Find(row.cycleType)) cycles_.push_back(std::make_unique<CycleItem>(row));
    }
    RefreshTimersState();
    subscriptions_ += appInterruptObserver_.Interrupt.Subscribe([this] { isAppInterrupt_ = true; });
    subscriptions_ += appInterruptObserver_.Resume.Subscribe([this] { AppInterruptObserver_Resume(); });
    subscriptions_ += dateTimeService_.OnChange.Subscribe([this](TimeChangeReason) { RefreshTimersState(); });
    isInit_ = true;
}

void TimeCyclesService::Deinitialize() {
    subscriptions_.Clear();
    cycles_.clear();
    isInit_ = false;
}

void TimeCyclesService::Tick() {
    if (isAppInterrupt_) return;
    // The first frame after an absence carries all of it, which the return has already reckoned with.
    if (std::exchange(wasAppInterrupt_, false)) return;
    const DateTime now = dateTimeService_.TryGetServerTime().now;
    for (auto& item : cycles_) {
        item->Tick(clock_.UnscaledDelta());
        // The date decides, not the countdown: who hears of a new day looks at the date as well.
        if (now >= item->NextResetDate() && !dateTimeService_.IsTimeOnItsWay()) ResetCycle(*item, now);
    }
}

void TimeCyclesService::ResetCycle(CycleItem& item, DateTime now) {
    const TimeCycleType type = item.configData.cycleType;
    const DateTime next = NextDate(item.configData, now);
    SavedDate(type) = next;
    item.Reset(next, next - now);
    OnCycleReset.Raise(type);
}

void TimeCyclesService::RefreshTimersState() {
    const auto [now, isTrusted] = dateTimeService_.TryGetServerTime();
    for (auto& item : cycles_) {
        DateTime& next = SavedDate(item->configData.cycleType);
        // A later date was reckoned while the device's clock was ahead. Nobody is told: the cycle that runs
        // is the right one. One that began only a moment early isn't begun again.
        if (isTrusted && next > LatestDate(item->configData.cycleType, next, now))
            next = NextDate(item->configData, now);
        item->Reset(next, std::max(0.0, next - now));
    }
}

void TimeCyclesService::AppInterruptObserver_Resume() {
    isAppInterrupt_ = false;
    RefreshTimersState();
    wasAppInterrupt_ = true;
}

DateTime& TimeCyclesService::SavedDate(TimeCycleType type) {
    for (CycleItemState& saved : state_->states) {
        if (saved.cycleType == type) return saved.nextResetDate;
    }
    return state_->states.emplace_back(CycleItemState{{}, type}).nextResetDate;
}

TimeCyclesService::CycleItem* TimeCyclesService::Find(TimeCycleType type) const {
    for (const auto& item : cycles_) {
        if (item->configData.cycleType == type) return item.get();
    }
    return nullptr;
}

ITimeCycleReadable* TimeCyclesService::TryGetCycleItemReadable(TimeCycleType type) const {
    return Find(type);
}

DateTime TimeCyclesService::GetNextResetDate(DateTime checkTime, TimeCycleType cycleType, int targetHour,
                                             int targetMinute, Engine::DayOfWeek targetDayOfWeek,
                                             bool isIncludeCheckTime) {
    switch (cycleType) {
        case TimeCycleType::Daily:
            return TimeUtils::GetNextDay(checkTime, targetHour, targetMinute, 0);
        case TimeCycleType::Weekly:
        case TimeCycleType::SuperDiscountWeekly:
        case TimeCycleType::FreePaidOfferWeekly:
            return TimeUtils::GetNextWeekDay(checkTime, targetDayOfWeek, targetHour, targetMinute, 0,
                                             isIncludeCheckTime);
        case TimeCycleType::Monthly:
            return TimeUtils::GetNextMonthFirstDay(checkTime, targetHour, targetMinute, 0);
    }
    throw std::out_of_range("cycleType");
}

}  // namespace Infrastructure
