// Everything that can be loaded by a key: the templates of popups and pooled objects, and what is read from
// the shipped content. Each feature lists its own (FeatureList.h); services load through the AssetProvider of
// their scope.
#pragma once

#include <map>
#include <memory>

#include "engine/tasks/Completion.h"
#include "quarrow/toolkit/assets/ObjectTemplate.h"

namespace Infrastructure {

class AssetCatalogue {
public:
    struct Asset {
        std::shared_ptr<const void> object;
        const std::type_info* type = nullptr;
    };
    // Under way or finished. The asset stays in memory as long as its Load is kept.
    struct Load {
        Engine::Completion<Asset> result;
        Engine::Task<> reading;
    };

    // A template's key is the class name of what its layout function returns, unless it is given.
    void Add(ObjectTemplate object);
    void Add(const std::string& key, ObjectTemplate object);
    // Anything else, read when it is first needed, and again when no load of it was kept.
    template <class T>
    void Add(const std::string& key, std::function<Engine::Task<std::shared_ptr<const T>>()> read) {
        AddEntry(key, typeid(T), [read = std::move(read)]() -> Engine::Task<std::shared_ptr<const void>> {
            co_return co_await read();
        });
    }

    // Everything of a folder, under keys like "levels/berry-heart". A key is looked up only when it is asked
    // for: files may be published while the game runs. `read` gets the name and throws when there is no
    // such thing; `isThere` tells without reading.
    template <class T>
    void AddFolder(const std::string& folder, std::function<bool(const std::string& name)> isThere,
                   std::function<Engine::Task<std::shared_ptr<const T>>(std::string name)> read) {
        folders_[folder] = {
            &typeid(T), std::move(isThere),
            [read = std::move(read)](std::string name) -> Engine::Task<std::shared_ptr<const void>> {
                co_return co_await read(std::move(name));
            }};
    }

    // Whether the key may be asked for. Of what a folder may hold, IsThere tells whether it does now.
    bool Has(std::string_view key) const { return entries_.contains(key) || FindFolder(key); }
    bool IsThere(std::string_view key) const;
    template <class T>
    std::vector<std::string> KeysOf() const {
        return KeysOf(typeid(T));
    }
    // All who ask for a key while it is kept share one load. The key must be there.
    std::shared_ptr<Load> StartLoad(std::string_view key);

private:
    using Reader = std::function<Engine::Task<std::shared_ptr<const void>>()>;
    struct Entry {
        const std::type_info* type;
        Reader read;
        std::weak_ptr<Load> load;
    };
    struct Folder {
        const std::type_info* type;
        std::function<bool(const std::string& name)> isThere;
        std::function<Engine::Task<std::shared_ptr<const void>>(std::string name)> read;
    };
    const Folder* FindFolder(std::string_view key) const;
    void AddEntry(const std::string& key, const std::type_info& type, Reader read);
    std::vector<std::string> KeysOf(const std::type_info& type) const;

    std::map<std::string, Entry, std::less<>> entries_;
    std::map<std::string, Folder, std::less<>> folders_;
};

}  // namespace Infrastructure
