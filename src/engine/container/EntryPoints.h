// Services that the container itself starts and ticks, one scope at a time. Most services of a game are
// ticked by its own registry instead; these contracts are for the few that drive such a registry.
#pragma once

#include "engine/container/Scope.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/TaskScope.h"

namespace Engine {

class IAsyncStartable {
public:
    virtual ~IAsyncStartable() = default;
    virtual Task<> StartAsync(CancellationToken token) = 0;
};

class ITickable {
public:
    virtual ~ITickable() = default;
    virtual void Tick() = 0;
};

class IFixedTickable {
public:
    virtual ~IFixedTickable() = default;
    virtual void FixedTick() = 0;
};

class ILateTickable {
public:
    virtual ~ILateTickable() = default;
    virtual void LateTick() = 0;
};

// For an entry point whose own work must end while every service of the scope still lives.
class IDisposable {
public:
    virtual ~IDisposable() = default;
    virtual void Dispose() = 0;
};

using EntryPointContracts = TypeList<IAsyncStartable, ITickable, IFixedTickable, ILateTickable, IDisposable>;

// Runs the entry points that a scope registers: makes them, starts them in order without waiting for one
// another, then ticks them. Its end cancels starts that still run, then disposes of the entry points.
class EntryPoints {
public:
    explicit EntryPoints(Scope& scope);
    ~EntryPoints();

    void Start();
    void Tick();
    void FixedTick();
    void LateTick();

private:
    Collection<IAsyncStartable> starts_;
    Collection<ITickable> ticks_;
    Collection<IFixedTickable> fixedTicks_;
    Collection<ILateTickable> lateTicks_;
    Collection<IDisposable> disposables_;
    CancellationSource life_;
    TaskScope tasks_;
};

}  // namespace Engine
