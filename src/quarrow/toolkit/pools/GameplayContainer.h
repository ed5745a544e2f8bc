// Things that lie below one object of a scene, gathered and found by their ids. Several containers stand
// below a GameplayContainerProvider, which hands them out by class and tag.
//
//     class CollectablesContainer final : public GameplayContainerBase<CollectableItem> {};
//
// Nothing in the game uses this yet: it waits for scenes whose things are placed by hand.
#pragma once

#include <unordered_map>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/pools/TaggedTypeKey.h"

namespace Infrastructure::Pool {

// What a container gathers.
class IContainerItem {
public:
    virtual ~IContainerItem() = default;
    virtual const std::string& ObjectId() const = 0;
};

struct GameplayContainerSettings {
    std::string containerTag;
    bool isActive = true;  // off: the object is switched off and gathers nothing
    bool uniqueOnlyItems = true;
    bool includeInactiveItems = false;
};

class IGameplayContainer : public Engine::Component {
public:
    explicit IGameplayContainer(GameplayContainerSettings settings) : settings_(std::move(settings)) {}

    const std::string& Tag() const { return settings_.containerTag; }
    bool IsActive() const { return settings_.isActive; }
    virtual void Initialize() = 0;
    void OnCreated() override { Object().SetActive(settings_.isActive); }

protected:
    GameplayContainerSettings settings_;
};

template <class T>
class GameplayContainerBase : public IGameplayContainer {
public:
    explicit GameplayContainerBase(GameplayContainerSettings settings = {})
        : IGameplayContainer(std::move(settings)) {}

    void Initialize() override {
        objectList_.clear();
        objectsDictionary_.clear();
        if (!settings_.isActive) return;
        for (T* item : Object().template FindAllBelow<T>(settings_.includeInactiveItems)) {
            objectList_.push_back(*item);
            if (settings_.uniqueOnlyItems) AddUnique(*item);
        }
    }

    const std::vector<Engine::Ref<T>>& ObjectList() const { return objectList_; }
    const std::unordered_map<std::string, Engine::Ref<T>>& ObjectsDictionary() const {
        return objectsDictionary_;
    }
    // Null when there is none, and always when ids need not be unique.
    T* TryGetObject(const std::string& objectId) const {
        auto found = objectsDictionary_.find(objectId);
        return found == objectsDictionary_.end() ? nullptr : found->second.Get();
    }
    // Whether two of the gathered things have one id.
    bool HasDuplicates() const {
        std::unordered_set<std::string_view> ids;
        return std::ranges::any_of(objectList_, [&](const Engine::Ref<T>& item) {
            return item && !ids.insert(item->ObjectId()).second;
        });
    }

private:
    void AddUnique(T& item) {
        const std::string& id = item.ObjectId();
        if (id.empty()) {
            Engine::Log::Error("Object Id is null: {}", item.Object().Path());
        } else if (!objectsDictionary_.emplace(id, item).second) {
            Engine::Log::Error("Duplicate by Id of containerItem. Id = {}", id);
        }
    }

    std::vector<Engine::Ref<T>> objectList_;
    std::unordered_map<std::string, Engine::Ref<T>> objectsDictionary_;
};

class GameplayContainerProvider final : public Engine::Component {
public:
    // Finds the active containers that stand directly below.
    void Initialize();
    void Deinitialize() { containers_.clear(); }

    template <class T>
    T& Get(std::string_view tag = {}) const {
        return static_cast<T&>(Find({std::string(tag), typeid(T)}));
    }

private:
    IGameplayContainer& Find(const TaggedTypeKey& key) const;

    std::vector<std::pair<TaggedTypeKey, Engine::Ref<IGameplayContainer>>> containers_;
};

}  // namespace Infrastructure::Pool
