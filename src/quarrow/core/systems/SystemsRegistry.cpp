#include "quarrow/core/systems/SystemsRegistry.h"

#include <algorithm>

#include "engine/base/FailPoint.h"
#include "engine/base/Log.h"
#include "quarrow/core/lifecycle/AppLoggerService.h"
#include "quarrow/core/save/SaveStorage.h"

namespace Infrastructure {
namespace {

template <class List, class Item>
bool Contains(const List& list, const Item& item) {
    return std::find(list.begin(), list.end(), item) != list.end();
}

// To be called while the exception is in flight.
template <class Item>
void ReportFailure(const Item& item, std::string_view what) {
    Engine::Log::Exception(fmt::format("[Systems] {} {}", Engine::ShortTypeName(typeid(item)), what),
                           std::current_exception());
}

// A service that fails is logged once, not in each frame, and the others still have their turn.
template <class Items, class Call>
void Each(const Items& items, std::set<const void*>& reported, std::string_view what, Call call) {
    // The count is read anew before each step: a tick may end its own scope.
    for (size_t i = 0; i < items.size(); ++i) {
        auto* item = items[i];
        try {
            call(*item);
        } catch (...) {
            if (reported.insert(item).second) ReportFailure(*item, what);
        }
    }
}

}  // namespace

template <class T>
void RegistryItem<T>::Register(const OwnerKey& key, const std::vector<T*>& items) {
    if (items.empty()) return;
    if (TryGet(key)) {
        Engine::Log::Warning("[{}] Duplicate by key in {} ", key.Name(), name_);
        return;
    }
    Owner owner{key, {}};
    for (T* item : items) {
        if (!Contains(active_, item)) owner.items.push_back(item);
    }
    registry_.push_back(std::move(owner));
}

template <class T>
void RegistryItem<T>::Unregister(const OwnerKey& key) {
    std::erase_if(registry_, [&](const Owner& owner) { return owner.key == key; });
}

template <class T>
void RegistryItem<T>::Clear() {
    registry_.clear();
    active_.clear();
}

template <class T>
const std::vector<T*>* RegistryItem<T>::TryGet(const OwnerKey& key) const {
    for (const Owner& owner : registry_) {
        if (owner.key == key) return &owner.items;
    }
    return nullptr;
}

template <class T>
void RegistryItem<T>::SetActive(const OwnerKey& key) {
    auto* items = TryGet(key);
    if (!items) return;
    active_.insert(active_.end(), items->begin(), items->end());
}

template <class T>
void RegistryItem<T>::SetNotActive(const OwnerKey& key) {
    auto* items = TryGet(key);
    if (!items) return;
    for (T* item : *items) {
        auto found = std::find(active_.begin(), active_.end(), item);
        if (found != active_.end()) active_.erase(found);
    }
}

std::shared_ptr<InitializableRegistry::RegistryState> InitializableRegistry::StateOf(const OwnerKey& key) {
    auto& state = states_[key.Name()];
    if (!state) state = std::make_shared<RegistryState>();
    return state;
}

void InitializableRegistry::Unregister(const OwnerKey& key) {
    RegistryItem::Unregister(key);
    states_.erase(key.Name());
}

void InitializableRegistry::Clear() {
    RegistryItem::Clear();
    states_.clear();
}

Engine::Task<> InitializableRegistry::InitializeAsync(OwnerKey key, Engine::CancellationToken token) {
    auto state = StateOf(key);
    auto pass = co_await state->gate.Enter(token);
    auto* items = TryGet(key);
    if (!items) co_return;

    std::exception_ptr failure;
    try {
        co_await InitializeItems(key, *items, state, token);
    } catch (...) {
        failure = std::current_exception();
    }
    if (!failure) co_return;
    // All services that were reached, the interrupted one too, end without the cancelled token.
    if (token.IsCancelled()) co_await DeinitializeItems(state, {});
    std::rethrow_exception(failure);
}

Engine::Task<> InitializableRegistry::InitializeItems(OwnerKey key, std::vector<IInitable*> items,
                                                      std::shared_ptr<RegistryState> state,
                                                      Engine::CancellationToken token) {
    auto& report = AppLoggerService::I();
    for (IInitable* item : items) {
        token.ThrowIfCancelled();
        if (Contains(state->readyToDeinitialize, item)) continue;
        state->readyToDeinitialize.push_back(
            item);  // first: one that fails half-way is ended like the others
        report.StartInitTimer();
        try {
            Engine::FailPoint::Pass(Engine::FailPoint::Place::Starting, typeid(*item));
            if (auto* now = dynamic_cast<ISystemInitializable*>(item)) {
                now->Initialize();
            } else if (auto* later = dynamic_cast<ISystemInitializableAsync*>(item)) {
                co_await later->InitializeAsync(token);
            }
        } catch (...) {
            if (token.IsCancelled() || dynamic_cast<const IEssential*>(item)) throw;
            ReportFailure(*item, "did not start; the game goes on without it");
        }
        report.StopInitTimer(key.Name(), Engine::ShortTypeName(typeid(*item)));
    }
}

Engine::Task<> InitializableRegistry::DeinitializeAsync(OwnerKey key, Engine::CancellationToken token) {
    auto state = StateOf(key);
    auto pass = co_await state->gate.Enter(token);
    if (TryGet(key)) co_await DeinitializeItems(state, token);
}

Engine::Task<> InitializableRegistry::DeinitializeItems(std::shared_ptr<RegistryState> state,
                                                        Engine::CancellationToken token) {
    std::vector<IInitable*> items = state->readyToDeinitialize;
    for (IInitable* item : items) {
        try {
            if (auto* now = dynamic_cast<ISystemDeinitializable*>(item)) {
                now->Deinitialize();
            } else if (auto* later = dynamic_cast<ISystemDeinitializableAsync*>(item)) {
                co_await later->DeinitializeAsync(token);
            }
        } catch (...) {
            if (token.IsCancelled()) throw;
            ReportFailure(*item, "did not end");
        }
        std::erase(state->readyToDeinitialize, item);
    }
}

Engine::Task<> InitializableRegistry::DeinitializeAsync(Engine::CancellationToken token) {
    std::vector<OwnerKey> keys;
    for (const Owner& owner : registry_) keys.push_back(owner.key);
    for (const OwnerKey& key : keys) co_await DeinitializeAsync(key, token);
}

void SystemsRegistryGlobal::SetActive(const OwnerKey& owner) {
    savables_.SetActive(owner);
    tickables_.SetActive(owner);
    fixedTickables_.SetActive(owner);
    lateTickables_.SetActive(owner);
}

void SystemsRegistryGlobal::SetNotActive(const OwnerKey& owner) {
    savables_.SetNotActive(owner);
    tickables_.SetNotActive(owner);
    fixedTickables_.SetNotActive(owner);
    lateTickables_.SetNotActive(owner);
}

void SystemsRegistryGlobal::Unregister(const OwnerKey& owner) {
    initializables_.Unregister(owner);
    savables_.Unregister(owner);
    tickables_.Unregister(owner);
    fixedTickables_.Unregister(owner);
    lateTickables_.Unregister(owner);
}

void SystemsRegistryGlobal::ApplyProgressToSystems(const OwnerKey& owner, Progress& progress) {
    if (auto* items = savables_.TryGet(owner))
        Each(*items, reported_, "could not load its progress", [&](ISavable& item) { item.Load(progress); });
}

void SystemsRegistryGlobal::PrepareSave(Progress& progress) {
    Each(savables_.Active(), reported_, "could not save its progress",
         [&](ISavable& item) { item.Save(progress); });
}

void SystemsRegistryGlobal::Tick() {
    Each(tickables_.Active(), reported_, "failed in a tick", [](ISystemTickable& item) { item.Tick(); });
}
void SystemsRegistryGlobal::FixedTick() {
    Each(fixedTickables_.Active(), reported_, "failed in a fixed tick",
         [](ISystemFixedTickable& item) { item.FixedTick(); });
}
void SystemsRegistryGlobal::LateTick() {
    Each(lateTickables_.Active(), reported_, "failed in a late tick",
         [](ISystemLateTickable& item) { item.LateTick(); });
}

Engine::Task<> SystemsRegistryGlobal::DisposeAsync(Engine::CancellationToken token) {
    savables_.Clear();
    tickables_.Clear();
    fixedTickables_.Clear();
    lateTickables_.Clear();
    co_await initializables_.DeinitializeAsync(token);
    initializables_.Clear();
}

void ScopeProgressLoader::Initialize() {
    registry_.ApplyProgressToSystems();
}

SystemsRegistryControllerScoped::SystemsRegistryControllerScoped(OwnerKey scope, SaveStorage& saveStorage,
                                                                 SystemsRegistryGlobal& registryGlobal,
                                                                 Engine::Scope& services,
                                                                 std::span<const std::string_view> startOrder)
    : scope_(std::move(scope)),
      saveStorage_(saveStorage),
      registryGlobal_(registryGlobal),
      services_(services) {
    registryGlobal_.Register(scope_, services.ResolveAll<ISavable>());
    registryGlobal_.Register(scope_, services.ResolveAll<ISystemTickable>());
    registryGlobal_.Register(scope_, services.ResolveAll<ISystemFixedTickable>());
    registryGlobal_.Register(scope_, services.ResolveAll<ISystemLateTickable>());
    RegisterInitializables(startOrder);
}

void SystemsRegistryControllerScoped::RegisterInitializables(std::span<const std::string_view> startOrder) {
    std::vector<IInitable*> items = services_.ResolveOwn<IInitable>();
    items.push_back(&progressLoader_);
    auto nameOf = [](const IInitable* item) { return Engine::ShortTypeName(typeid(*item)); };
    std::vector<IInitable*> sorted;
    for (std::string_view name : startOrder) {
        auto item = std::ranges::find(items, name, nameOf);
        if (item == items.end()) {
            Engine::Log::Error(
                "[Systems] {} has no service {} to start: it can't be made, or game/Order.cpp misspells it",
                scope_.Name(), name);
            continue;
        }
        sorted.push_back(*item);
        items.erase(item);
    }
    sorted.insert(sorted.end(), items.begin(), items.end());
    registryGlobal_.Register(scope_, sorted);
}

Engine::Task<> SystemsRegistryControllerScoped::InitializeAsync(Engine::CancellationToken token) {
    return registryGlobal_.InitializeAsync(scope_, std::move(token));
}

Engine::Task<> SystemsRegistryControllerScoped::DeinitializeAsync(Engine::CancellationToken token) {
    registryGlobal_.SetNotActive(scope_);
    co_await registryGlobal_.DeinitializeAsync(scope_, std::move(token));
    registryGlobal_.Unregister(scope_);
}

void SystemsRegistryControllerScoped::ApplyProgressToSystems() {
    registryGlobal_.ApplyProgressToSystems(scope_, saveStorage_.GetProgress());
}

void SystemsRegistryControllerScoped::SaveProgressToStorage() {
    registryGlobal_.PrepareSave(saveStorage_.GetProgress());
    saveStorage_.Save();
}

void SystemsRegistryControllerScoped::SetActive() {
    registryGlobal_.SetActive(scope_);
}

}  // namespace Infrastructure
