// Who takes part in what, scope by scope. Each dependency scope hands its services to the one
// SystemsRegistryGlobal through a scene registry of its own, which then starts them in the scope's written
// order, hands them the saved progress, ticks them while the scope is active, asks them to save, and ends
// them in the same order. A service that fails is named in the log and the others go on, unless the scene
// can't do without it (IEssential).
//
//     construct (registers) -> InitializeAsync -> SetActive -> SaveProgressToStorage ... -> DeinitializeAsync
#pragma once

#include <map>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "engine/tasks/Completion.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {

class SaveStorage;

// A scope's name in the registries: the class of the scope.
class OwnerKey {
public:
    template <class T>
    static OwnerKey Of() {
        return OwnerKey(std::string(Engine::ShortTypeName<T>()));
    }
    const std::string& Name() const { return name_; }
    bool operator==(const OwnerKey&) const = default;

private:
    explicit OwnerKey(std::string name) : name_(std::move(name)) {}
    std::string name_;
};

// The services of every scope under one contract, and those of the active scopes in one list.
template <class T>
class RegistryItem {
public:
    explicit RegistryItem(const char* name) : name_(name) {}

    // Services that an active scope already holds stay that scope's. A second collection of one owner is
    // refused.
    void Register(const OwnerKey& key, const std::vector<T*>& items);
    void Unregister(const OwnerKey& key);
    void Clear();

    const std::vector<T*>* TryGet(const OwnerKey& key) const;
    void SetActive(const OwnerKey& key);
    void SetNotActive(const OwnerKey& key);
    const std::vector<T*>& Active() const { return active_; }

protected:
    struct Owner {
        OwnerKey key;
        std::vector<T*> items;
    };
    const char* name_;
    std::vector<Owner> registry_;  // in the order of registration: the boot scope first
    std::vector<T*> active_;
};

class InitializableRegistry : public RegistryItem<IInitable> {
public:
    InitializableRegistry() : RegistryItem("InitializableRegistry") {}

    // Starts the owner's services one after another. When the token is cancelled on the way, what was reached
    // is ended again before the cancellation passes on.
    Engine::Task<> InitializeAsync(OwnerKey key, Engine::CancellationToken token);
    Engine::Task<> DeinitializeAsync(OwnerKey key, Engine::CancellationToken token);
    Engine::Task<> DeinitializeAsync(Engine::CancellationToken token);

    void Unregister(const OwnerKey& key);
    void Clear();

private:
    struct RegistryState {
        Engine::AsyncGate gate;
        std::vector<IInitable*> readyToDeinitialize;
    };
    std::shared_ptr<RegistryState> StateOf(const OwnerKey& key);
    static Engine::Task<> InitializeItems(OwnerKey key, std::vector<IInitable*> items,
                                          std::shared_ptr<RegistryState> state,
                                          Engine::CancellationToken token);
    static Engine::Task<> DeinitializeItems(std::shared_ptr<RegistryState> state,
                                            Engine::CancellationToken token);

    std::map<std::string, std::shared_ptr<RegistryState>> states_;
};

class SystemsRegistryGlobal {
public:
    void Register(const OwnerKey& owner, const std::vector<IInitable*>& items) {
        initializables_.Register(owner, items);
    }
    void Register(const OwnerKey& owner, const std::vector<ISavable*>& items) {
        savables_.Register(owner, items);
    }
    void Register(const OwnerKey& owner, const std::vector<ISystemTickable*>& items) {
        tickables_.Register(owner, items);
    }
    void Register(const OwnerKey& owner, const std::vector<ISystemFixedTickable*>& items) {
        fixedTickables_.Register(owner, items);
    }
    void Register(const OwnerKey& owner, const std::vector<ISystemLateTickable*>& items) {
        lateTickables_.Register(owner, items);
    }

    Engine::Task<> InitializeAsync(const OwnerKey& owner, Engine::CancellationToken token) {
        return initializables_.InitializeAsync(owner, std::move(token));
    }
    Engine::Task<> DeinitializeAsync(const OwnerKey& owner, Engine::CancellationToken token) {
        return initializables_.DeinitializeAsync(owner, std::move(token));
    }
    void SetActive(const OwnerKey& owner);
    void SetNotActive(const OwnerKey& owner);
    void Unregister(const OwnerKey& owner);

    // Hands the record to the owner's savables, active or not.
    void ApplyProgressToSystems(const OwnerKey& owner, Progress& progress);
    // Asks every active savable to write its part.
    void PrepareSave(Progress& progress);

    void Tick();
    void FixedTick();
    void LateTick();

    // Ends every scope, the boot scope first.
    Engine::Task<> DisposeAsync(Engine::CancellationToken token);

private:
    InitializableRegistry initializables_;
    RegistryItem<ISavable> savables_{"SavablesRegistry"};
    RegistryItem<ISystemTickable> tickables_{"TickablesRegistry"};
    RegistryItem<ISystemFixedTickable> fixedTickables_{"FixedTickablesRegistry"};
    RegistryItem<ISystemLateTickable> lateTickables_{"LateTickablesRegistry"};
    std::set<const void*> reported_;  // services whose failure was logged
};

// Hands the loaded record to a scope's services when its turn in the initialisation list comes.
class ScopeProgressLoader final : public ISystemInitializable {
public:
    explicit ScopeProgressLoader(class SystemsRegistryControllerScoped& registry) : registry_(registry) {}
    void Initialize() override;

private:
    SystemsRegistryControllerScoped& registry_;
};

// One scope's door to the global registry; the boot, menu and level scopes each derive theirs, with the order
// in which their services start.
class SystemsRegistryControllerScoped {
public:
    SystemsRegistryControllerScoped(OwnerKey scope, SaveStorage& saveStorage,
                                    SystemsRegistryGlobal& registryGlobal, Engine::Scope& services,
                                    std::span<const std::string_view> startOrder);
    virtual ~SystemsRegistryControllerScoped() = default;

    const OwnerKey& Scope() const { return scope_; }
    Engine::Task<> InitializeAsync(Engine::CancellationToken token);
    Engine::Task<> DeinitializeAsync(Engine::CancellationToken token);
    void ApplyProgressToSystems();
    void SaveProgressToStorage();
    void SetActive();

private:
    // All services of the scope start and end: first those that the order names, then the others.
    void RegisterInitializables(std::span<const std::string_view> startOrder);

    ScopeProgressLoader progressLoader_{*this};
    OwnerKey scope_;
    SaveStorage& saveStorage_;
    SystemsRegistryGlobal& registryGlobal_;
    Engine::Scope& services_;
};

}  // namespace Infrastructure
