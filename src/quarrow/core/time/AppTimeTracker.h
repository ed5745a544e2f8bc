// How long the player has had the game running, and how long before their eyes, in whole seconds over all
// runs. The root flow starts it before anything else.
#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
class FrameClock;
}

namespace Infrastructure {

class AppInterruptObserver;

class AppTimeTracker final : public ISavable {
public:
    AppTimeTracker(const Engine::FrameClock& clock, AppInterruptObserver& appInterruptObserver)
        : clock_(clock), appInterruptObserver_(appInterruptObserver) {}

    void Initialize();
    void Deinitialize();
    void Load(Progress& progress) override;
    void Save(Progress& progress) override;

    // A session that already runs, or none, is left as it is.
    void StartActiveTracking() { Start(active_); }
    void StartFocusedTracking() { Start(focused_); }
    void StopActiveTracking() { Stop(active_); }
    void StopFocusedTracking() { Stop(focused_); }

    int64_t GetTotalActiveSeconds() const { return active_.total + SecondsOf(active_); }
    int64_t GetTotalFocusedSeconds() const { return focused_.total + SecondsOf(focused_); }
    int64_t GetCurrentActiveSessionSeconds() const { return SecondsOf(active_); }
    int64_t GetCurrentFocusedSessionSeconds() const { return SecondsOf(focused_); }
    double GetTimeSinceStartup() const;

private:
    struct Tracking {
        int64_t total = 0;  // of finished sessions
        std::optional<double> sessionStart;
    };
    void Start(Tracking& tracking) const;
    void Stop(Tracking& tracking) const;
    int64_t SecondsOf(const Tracking& tracking) const;

    const Engine::FrameClock& clock_;
    AppInterruptObserver& appInterruptObserver_;
    Tracking active_;
    Tracking focused_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Infrastructure
