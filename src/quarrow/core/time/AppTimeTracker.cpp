#include "quarrow/core/time/AppTimeTracker.h"

#include "engine/base/FrameClock.h"
#include "quarrow/core/lifecycle/AppInterruptObserver.h"
#include "quarrow/core/save/Progress.h"

namespace Infrastructure {

void AppTimeTracker::Initialize() {
    StartActiveTracking();
    StartFocusedTracking();
    subscriptions_ += appInterruptObserver_.Interrupt.Subscribe([this] { StopFocusedTracking(); });
    subscriptions_ += appInterruptObserver_.Resume.Subscribe([this] { StartFocusedTracking(); });
}

void AppTimeTracker::Deinitialize() {
    StopFocusedTracking();
    StopActiveTracking();
    subscriptions_.Clear();
}

void AppTimeTracker::Load(Progress& progress) {
    active_.total = progress.appState.totalActiveSeconds;
    focused_.total = progress.appState.totalFocusedSeconds;
}

void AppTimeTracker::Save(Progress& progress) {
    progress.appState.totalActiveSeconds = GetTotalActiveSeconds();
    progress.appState.totalFocusedSeconds = GetTotalFocusedSeconds();
}

double AppTimeTracker::GetTimeSinceStartup() const {
    return clock_.UnscaledTime();
}

void AppTimeTracker::Start(Tracking& tracking) const {
    if (!tracking.sessionStart) tracking.sessionStart = GetTimeSinceStartup();
}

void AppTimeTracker::Stop(Tracking& tracking) const {
    tracking.total += SecondsOf(tracking);
    tracking.sessionStart.reset();
}

int64_t AppTimeTracker::SecondsOf(const Tracking& tracking) const {
    return tracking.sessionStart ? static_cast<int64_t>(GetTimeSinceStartup() - *tracking.sessionStart) : 0;
}

}  // namespace Infrastructure
