// What a service can take part in. It implements the contracts it needs; the registry of its scope then calls
// it at the right moment. Initialisation follows the scope's written list, everything else the order of
// registration.
//
//     class LifeController : public ISavable, public ISystemInitializable { ... };
#pragma once

#include "engine/container/Scope.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "quarrow/core/lifecycle/StateReport.h"

namespace Infrastructure {

struct Progress;

// Marks what may stand in a scope's initialisation list.
class IInitable {
public:
    virtual ~IInitable() = default;
};

class ISystemInitializable : public virtual IInitable {
public:
    virtual void Initialize() = 0;
};

class ISystemInitializableAsync : public virtual IInitable {
public:
    virtual Engine::Task<> InitializeAsync(Engine::CancellationToken token) = 0;
};

class ISystemDeinitializable : public virtual IInitable {
public:
    virtual void Deinitialize() = 0;
};

class ISystemDeinitializableAsync : public virtual IInitable {
public:
    virtual Engine::Task<> DeinitializeAsync(Engine::CancellationToken token) = 0;
};

// Marks a service that its scene can't do without: when it can't start, neither does the scene.
class IEssential {
public:
    virtual ~IEssential() = default;
};

class ISystemTickable {
public:
    virtual ~ISystemTickable() = default;
    virtual void Tick() = 0;
};

class ISystemFixedTickable {
public:
    virtual ~ISystemFixedTickable() = default;
    virtual void FixedTick() = 0;
};

class ISystemLateTickable {
public:
    virtual ~ISystemLateTickable() = default;
    virtual void LateTick() = 0;
};

// Load comes once, when the scope starts; Save any number of times, before each write of the file.
class ISavable {
public:
    virtual ~ISavable() = default;
    virtual void Load(Progress& progress) = 0;
    virtual void Save(Progress& progress) = 0;
};

// The contracts under which a scope collects its services:
// `services.Register<Wallet>().AsImplemented(Contracts{})`.
using Contracts = Engine::TypeList<IInitable, ISystemTickable, ISystemFixedTickable, ISystemLateTickable,
                                   ISavable, IStateReporter>;

}  // namespace Infrastructure
