#include "engine/container/EntryPoints.h"

#include "engine/base/Log.h"

namespace Engine {
namespace {

// A service that fails is reported, and the others still have their turn.
template <class List, class Call>
void Each(List& list, Call call) {
    for (size_t i = 0; i < list.size(); ++i) {
        try {
            call(*list[i]);
        } catch (...) {
            Log::Exception("[EntryPoints] " + std::string(ShortTypeName(typeid(*list[i]))) + " failed",
                           std::current_exception());
        }
    }
}

}  // namespace

EntryPoints::EntryPoints(Scope& scope)
    : starts_(scope.ResolveOwn<IAsyncStartable>()),
      ticks_(scope.ResolveOwn<ITickable>()),
      fixedTicks_(scope.ResolveOwn<IFixedTickable>()),
      lateTicks_(scope.ResolveOwn<ILateTickable>()),
      disposables_(scope.ResolveOwn<IDisposable>()) {}

EntryPoints::~EntryPoints() {
    life_.Cancel();
    tasks_.Clear();
    Each(disposables_, [](IDisposable& item) { item.Dispose(); });
}

void EntryPoints::Start() {
    Each(starts_, [&](IAsyncStartable& item) { tasks_.Run(item.StartAsync(life_.Token())); });
}
void EntryPoints::Tick() {
    Each(ticks_, [](ITickable& item) { item.Tick(); });
}
void EntryPoints::FixedTick() {
    Each(fixedTicks_, [](IFixedTickable& item) { item.FixedTick(); });
}
void EntryPoints::LateTick() {
    Each(lateTicks_, [](ILateTickable& item) { item.LateTick(); });
}

}  // namespace Engine
