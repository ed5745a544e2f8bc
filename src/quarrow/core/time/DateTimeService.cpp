#include "quarrow/core/time/DateTimeService.h"

#include <cmath>

#include "engine/base/FrameClock.h"
#include "engine/base/Log.h"
#include "engine/net/Network.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/lifecycle/AppInterruptObserver.h"
#include "quarrow/core/time/NtpMessage.h"

namespace Infrastructure {

using Engine::CancellationToken;
using Engine::DateTime;
using Engine::Log;
using Engine::Task;

namespace {

constexpr const char* Tag = "[DateTimeService]";
// Seconds for which the start, and the end of a day or an event, wait for a network that doesn't answer.
constexpr double Patience = 3;

}  // namespace

DateTimeService::DateTimeService(const ConfigProvider& configs, const Engine::DeviceClock& deviceClock,
                                 Engine::FrameClock& frameClock, Engine::Network& network,
                                 AppInterruptObserver& appInterruptObserver)
    : config_(configs.Get<DateTimeServiceConfig>()),
      deviceClock_(deviceClock),
      frameClock_(frameClock),
      network_(network),
      appInterruptObserver_(appInterruptObserver) {}

void DateTimeService::BeginFirstSync() {
    serviceData_ = config_.ServiceData();
    ntpServers_.clear();
    for (const DateTimeServerData& server : config_.NtpServers()) ntpServers_.push_back({server.address, {}});
    if (ntpServers_.empty()) Log::Error("{}: No NTP servers configured.", Tag);
    BeginSync();
}

Task<> DateTimeService::InitializeAsync(CancellationToken token) {
    if (std::exchange(isInit_, true)) co_return;
    if (ntpServers_.empty()) BeginFirstSync();
    subscriptions_ += appInterruptObserver_.Interrupt.Subscribe([this] { AppInterruptObserver_Interrupt(); });
    subscriptions_ += appInterruptObserver_.Resume.Subscribe([this] { AppInterruptObserver_Resume(); });
    // A network without names may stay so: the player doesn't wait for it.
    co_await Engine::Until([this] { return !syncInProcess_ || !IsTimeOnItsWay(); }, token);
}

void DateTimeService::Deinitialize() {
    tasks_.Clear();
    ntpServers_.clear();
    cachedDns_.clear();
    subscriptions_.Clear();
    OnChange.Clear();
    isInit_ = false;
}

DateTimeService::Time DateTimeService::TryGetServerTime() const {
    if (isSynced_) return {lastServerNowUtc_.AddSeconds(TimeSinceLastSync()), true};
    if (serviceData_.showLogs) Log::Info("{} Time is not in sync with server. Returned system time utc", Tag);
    return {deviceClock_.UtcNow().AddSeconds(-timeDifferenceUtc_), false};
}

bool DateTimeService::HasSurelyPassed(DateTime date) const {
    const auto [now, isTrusted] = TryGetServerTime();
    return isTrusted ? date - now < Moment : date <= latestPast_;
}

bool DateTimeService::IsSurelyAhead(DateTime date) const {
    const auto [now, isTrusted] = TryGetServerTime();
    return isTrusted && date - now >= Moment;
}

void DateTimeService::Limit(DateTime& date, DateTime latest) const {
    if (isSynced_) date = std::min(date, latest);
}

bool DateTimeService::IsTimeOnItsWay() const {
    return !isSynced_ && (syncInProcess_ || isHeldUp_) && frameClock_.UnscaledTime() - askedTime_ < Patience;
}

double DateTimeService::TimeSinceLastSync() const {
    return frameClock_.UnscaledTime() - realtimeSinceStartupCached_;
}

void DateTimeService::SetDefaultTimeScale(float scale) {
    // Time that is stopped goes on standing still, and takes the new pace when it resumes.
    bool isRunning = frameClock_.TimeScale() == defaultTimeScale_;
    defaultTimeScale_ = scale;
    if (isRunning) frameClock_.SetTimeScale(scale);
}

Task<> DateTimeService::TimeResyncAsync(CancellationToken token) {
    TimeResync();
    co_await Engine::Until([this] { return !syncInProcess_; }, std::move(token));
}

void DateTimeService::TimeResync() {
    if (syncInProcess_) return;
    DateTime serverTime = TryGetServerTime().now;
    DateTime systemTimeWithDiff = deviceClock_.UtcNow().AddSeconds(-timeDifferenceUtc_);
    double diff = std::abs(systemTimeWithDiff - serverTime);
    bool needSync = diff > serviceData_.allowedOffSyncSec || !isSynced_;
    if (needSync) BeginSync();
    if (serviceData_.showLogs) {
        Log::Info("Server=[{}]. System=[{}]. SystemWDiff=[{}]. Diff=[{}]. NeedSync=[{}]",
                  serverTime.ToIso8601(), deviceClock_.UtcNow().ToIso8601(), systemTimeWithDiff.ToIso8601(),
                  diff, needSync);
    }
}

void DateTimeService::BeginSync() {
    tasks_.Clear();  // an earlier try may wait for its next one
    askedTime_ = frameClock_.UnscaledTime();
    tasks_.Run(AskUntilSyncedAsync());
}

Task<> DateTimeService::AskUntilSyncedAsync() {
    // All servers at first, then one after the other in turn: each has a long pause, and so there is soon one that may
    // be asked when the network is back.
    isOneAtATime_ = false;
    const auto servers = static_cast<double>(std::max<size_t>(ntpServers_.size(), 1));
    const auto pause = static_cast<float>(std::max(serviceData_.ntpServerCooldownSec / servers, 1.0));
    for (float wait = 0.5f; true;) {
        co_await SyncNetworkTimeAsync({});
        if (isSynced_) co_return;
        if (isHeldUp_) {  // as long as a network takes that has only just come up
            co_await Engine::UnscaledSeconds(wait);
            wait = std::min(wait * 2, pause);
        } else {
            isOneAtATime_ = network_.IsReachable();
            if (isOneAtATime_) co_await Engine::UnscaledSeconds(pause);
        }
        // Not each frame: it costs as much as the frame itself.
        while (!network_.IsReachable()) co_await Engine::UnscaledSeconds(1);
    }
}

Task<> DateTimeService::SyncNetworkTimeAsync(CancellationToken token) {
    if (!network_.IsReachable()) co_return;
    // Also when the waiting task is ended from outside.
    struct InProcess {
        explicit InProcess(bool& flag) : flag(flag) { flag = true; }
        ~InProcess() { flag = false; }
        bool& flag;
    } inProcess(syncInProcess_);
    Engine::CancellationSource timeLimit{token};
    timeLimit.CancelAfter(serviceData_.synchronizationTimeMaxSec);
    try {
        co_await SyncNetworkTimeInternalAsync(timeLimit.Token());
    } catch (const Engine::OperationCancelled&) {
        if (token.IsCancelled() || !timeLimit.IsCancelled()) throw;
        Log::Warning("{} Internet connection problems. Sync timed out ({} sec).", Tag,
                     serviceData_.synchronizationTimeMaxSec);
    }
}

Task<> DateTimeService::SyncNetworkTimeInternalAsync(CancellationToken token) {
    float wait = serviceData_.waitForNetworkMinSec;
    syncStart_ = deviceClock_.UtcNow();
    for (int tries = 1; !co_await AskServersAsync(token); ++tries) {
        if (serviceData_.syncMaxTryCount <= static_cast<float>(tries)) co_return;
        wait = std::max(wait, std::min(wait + 1, serviceData_.waitForNetworkMaxSec));
        if (serviceData_.showLogs) {
            Log::Info("{}: Failed to update network time from any NTP servers. Retry in {} {}.", Tag, wait,
                      wait == 1 ? "second" : "seconds");
        }
        co_await Engine::UnscaledSeconds(wait, token);
    }
}

Task<bool> DateTimeService::AskServersAsync(CancellationToken token) {
    isHeldUp_ = false;
    bool isAnyAsked = false;
    for (NtpServer& server : ntpServers_) {
        token.ThrowIfCancelled();
        if (!network_.IsReachable()) break;
        DateTime now = deviceClock_.UtcNow();
        if (!MayAsk(server, now)) continue;
        std::optional<DateTime> time = co_await GetTimeFromNtpServerAsync(server, token);
        if (time) {
            TakeServerTime(server, *time);
            co_return true;
        }
        const bool isAsked = server.nextRequest > deviceClock_.UtcNow();
        isAnyAsked |= isAsked;
        isHeldUp_ = !isAnyAsked;
        if (serviceData_.showLogs) Log::Info("{}: NTP request to \"{}\" failed.", Tag, server.address);
        if (isOneAtATime_ && isAsked) break;
    }
    token.ThrowIfCancelled();
    co_return false;
}

bool DateTimeService::MayAsk(const NtpServer& server, DateTime now) const {
    // A moment that lies further ahead than any request could have put it: the device's clock was set back.
    bool isClockSetBack = server.nextRequest - now >= serviceData_.ntpServerCooldownSec;
    return now >= server.nextRequest || isClockSetBack;
}

void DateTimeService::TakeServerTime(const NtpServer& server, DateTime time) {
    timeDifferenceUtc_ = deviceClock_.UtcNow() - time;
    realtimeSinceStartupCached_ = frameClock_.UnscaledTime();
    lastServerNowUtc_ = time;
    isSynced_ = true;
    syncInProcess_ = false;
    if (serviceData_.showLogs) {
        Log::Info("{}: NtpTime = {} from \"{}\". TimeDifferenceUtc: {:.0f} ms. Request duration: {:.0f} ms",
                  Tag, time.ToIso8601(), server.address, timeDifferenceUtc_ * 1000,
                  (deviceClock_.UtcNow() - syncStart_) * 1000);
    }
    OnChange.Raise(TimeChangeReason::ServerSync);
}

Task<std::optional<DateTime>> DateTimeService::GetTimeFromNtpServerAsync(NtpServer& server,
                                                                         CancellationToken token) {
    try {
        co_return co_await RequestTimeAsync(server, token);
    } catch (const std::exception& error) {
        Log::Warning("{}. ERROR: {}", Tag, error.what());
        co_return std::nullopt;
    }
}

Task<DateTime> DateTimeService::RequestTimeAsync(NtpServer& server, CancellationToken token) {
    const std::string& host = server.address;
    std::vector<std::string> addresses = co_await ResolveDnsAsync(host, token);
    if (addresses.empty()) throw std::runtime_error(fmt::format("No IP address found for \"{}\".", host));

    double timeout = serviceData_.networkTimeoutMs / 1000.0;
    DateTime sent = deviceClock_.UtcNow();
    Engine::Datagram answer;
    server.nextRequest = sent.AddSeconds(serviceData_.ntpServerCooldownSec);
    try {
        answer = co_await network_.ExchangeAsync({addresses[0], NtpMessage::Port, NtpMessage::MakeRequest()},
                                                 static_cast<float>(timeout), token);
    } catch (const Engine::OperationCancelled&) {
        token.ThrowIfCancelled();
        throw std::runtime_error("NTP receive timeout.");
    } catch (const Engine::NetworkError&) {
        server.nextRequest = sent;  // the question hasn't left the device
        throw;
    }
    double roundTrip = deviceClock_.UtcNow() - sent;

    if (std::find(addresses.begin(), addresses.end(), answer.address) == addresses.end()) {
        throw std::runtime_error(fmt::format("Received message IP address does not match \"{}\".", host));
    }
    DateTime transmitted = NtpMessage::ReadTransmitTime(answer.bytes, host);
    if (roundTrip < 0 || roundTrip > timeout) {
        throw std::runtime_error("The system time changed too much while waiting on a NTP response.");
    }
    // The answer was on its way for half of that.
    co_return transmitted.AddSeconds(roundTrip / 2);
}

Task<std::vector<std::string>> DateTimeService::ResolveDnsAsync(std::string host, CancellationToken token) {
    if (auto known = cachedDns_.find(host); known != cachedDns_.end()) co_return known->second;
    Engine::CancellationSource timeout{token};
    timeout.CancelAfter(static_cast<float>(serviceData_.networkTimeoutMs) / 1000);
    std::vector<std::string> addresses;
    try {
        addresses = co_await network_.ResolveAsync(host, timeout.Token());
    } catch (const Engine::OperationCancelled&) {
        token.ThrowIfCancelled();
        throw std::runtime_error("DNS resolve timeout");
    }
    cachedDns_[host] = addresses;
    co_return addresses;
}

void DateTimeService::AppInterruptObserver_Interrupt() {
    appPauseTime_ = deviceClock_.UtcNow();
}

void DateTimeService::AppInterruptObserver_Resume() {
    // A window's first focus is a return without a leave.
    std::optional<DateTime> left = std::exchange(appPauseTime_, std::nullopt);
    if (!left) return;
    double away = deviceClock_.UtcNow() - *left;
    if (away >= 0 && away <= serviceData_.allowedPauseSec) return;
    isSynced_ = false;
    BeginSync();  // also if one is under way: nobody can tell how long its answer has taken
}

}  // namespace Infrastructure
