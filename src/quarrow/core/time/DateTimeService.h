// Trusted time: universal time from time servers, which the player can't change. Every timed feature asks
// here and never the device's clock.
//
//     auto [now, isTrusted] = dateTimeService.TryGetServerTime();
//
// It is asked for when the game starts, after each long absence, and when a scene starts if the device's
// clock was moved, each time until there is an answer. No caller has to wait. Until the first answer it is the
// device's own time; after an absence it is the device's time less its last known error. In both cases
// `isTrusted` is false.
//
// So a device whose date is too late, as after an empty battery, can have the game save dates that lie years
// ahead. A feature that keeps a date must limit it to what is possible, when it starts and whenever the right time
// comes: no day begins later than in a day, no hour of endless lives ends later than in an hour.
//
//     dateTimeService.Limit(state.endDate, month->NextResetDate());
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/time/DateTimeServiceConfig.h"

namespace Engine {
class FrameClock;
class Network;
}  // namespace Engine

namespace Infrastructure {

class AppInterruptObserver;
class ConfigProvider;

ENGINE_ENUM(TimeChangeReason, int32_t, ServerSync = 0, TimeShift = 1);

class DateTimeService final : public ISystemInitializableAsync, public ISystemDeinitializable {
public:
    struct Time {
        Engine::DateTime now;
        bool isTrusted;
    };

    DateTimeService(const ConfigProvider& configs, const Engine::DeviceClock& deviceClock,
                    Engine::FrameClock& frameClock, Engine::Network& network,
                    AppInterruptObserver& appInterruptObserver);

    // Asks for the time while the start goes on with other things.
    void BeginFirstSync();
    // Ends with the first answer, or a few seconds after it was asked for.
    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override;

    Time TryGetServerTime() const;
    // Seconds by which clocks that are right may differ.
    static constexpr double Moment = 60;
    // Whether the date has come, by trusted time or, without it, by what the game server has told: then what was
    // paid for ends. True up to a moment early, as countdowns may be.
    bool HasSurelyPassed(Engine::DateTime date) const;
    // The game server told of something that happened then. Where no time server answers, nothing else is sure.
    void NotePast(Engine::DateTime date) { latestPast_ = std::max(latestPast_, date); }
    // Whether the date is still to come, by trusted time: then what a wrong clock has ended goes on. False in the
    // last moment.
    bool IsSurelyAhead(Engine::DateTime date) const;
    // Once the time is trusted, a later date becomes `latest`: it was reckoned while the device's clock was ahead.
    void Limit(Engine::DateTime& date, Engine::DateTime latest) const;
    // Asks again if the time is not trusted any more or the device's clock has drifted from it.
    void TimeResync();
    // The same; ends with the answer.
    Engine::Task<> TimeResyncAsync(Engine::CancellationToken token);
    // For trying things out: as if that much time had passed everywhere, the device's clock having been moved
    // as well.
    void SkipServerTime(double seconds) { lastServerNowUtc_ = lastServerNowUtc_.AddSeconds(seconds); }

    // After every successful synchronisation. TimeCyclesService hears of it first, so its dates are right by then.
    Engine::Event<TimeChangeReason> OnChange;

    bool IsSynced() const { return isSynced_; }
    bool IsSyncInProcess() const { return syncInProcess_; }
    // The right time was asked for a moment ago. Whoever ends a day or an event waits for the answer, as players
    // set the device's date forward while they are away. False after some seconds: without a network a new day
    // begins by the device's date.
    bool IsTimeOnItsWay() const;
    // Seconds by which the device's clock was ahead at the last synchronisation.
    double TimeDifferenceUtc() const { return timeDifferenceUtc_; }
    double TimeSinceLastSync() const;

    // How fast the game's time runs while it isn't stopped.
    static float DefaultTimeScale() { return defaultTimeScale_; }
    // Nothing in the game uses this yet: it waits for a setting of the game's pace.
    void SetDefaultTimeScale(float scale);

private:
    struct NtpServer {
        std::string address;
        Engine::DateTime nextRequest;
    };

    void BeginSync();
    Engine::Task<> AskUntilSyncedAsync();
    Engine::Task<> SyncNetworkTimeAsync(Engine::CancellationToken token);
    Engine::Task<> SyncNetworkTimeInternalAsync(Engine::CancellationToken token);
    // Whether one of the servers that may be asked now has answered.
    Engine::Task<bool> AskServersAsync(Engine::CancellationToken token);
    bool MayAsk(const NtpServer& server, Engine::DateTime now) const;
    void TakeServerTime(const NtpServer& server, Engine::DateTime time);
    // Nothing when anything went wrong; the reason is logged.
    Engine::Task<std::optional<Engine::DateTime>> GetTimeFromNtpServerAsync(NtpServer& server,
                                                                            Engine::CancellationToken token);
    Engine::Task<Engine::DateTime> RequestTimeAsync(NtpServer& server, Engine::CancellationToken token);
    Engine::Task<std::vector<std::string>> ResolveDnsAsync(std::string host, Engine::CancellationToken token);
    void AppInterruptObserver_Interrupt();
    void AppInterruptObserver_Resume();

    const DateTimeServiceConfig& config_;
    const Engine::DeviceClock& deviceClock_;
    Engine::FrameClock& frameClock_;
    Engine::Network& network_;
    AppInterruptObserver& appInterruptObserver_;

    inline static float defaultTimeScale_ = 1;
    DateTimeServiceData serviceData_;
    std::vector<NtpServer> ntpServers_;
    std::map<std::string, std::vector<std::string>> cachedDns_;

    Engine::DateTime lastServerNowUtc_;
    double realtimeSinceStartupCached_ = 0;
    double timeDifferenceUtc_ = 0;
    Engine::DateTime syncStart_;
    std::optional<Engine::DateTime> appPauseTime_;
    Engine::DateTime latestPast_;
    double askedTime_ = 0;  // as the frame clock counts
    bool isSynced_ = false;
    bool syncInProcess_ = false;
    bool isInit_ = false;
    bool isHeldUp_ = false;      // no question has left the device: its network has no names or no way yet
    bool isOneAtATime_ = false;  // no server has answered, and they are asked in turn

    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Infrastructure
