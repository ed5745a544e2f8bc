// Answers that change rarely, with the entity tags under which the server knows them. Entries are kept in
// memory and written to files when the application goes to the background.
#pragma once

#include <map>
#include <string>

#include "engine/base/Event.h"
#include "engine/platform/Files.h"

namespace Velmora::Services {

class IStaticCacheProvider {
public:
    virtual ~IStaticCacheProvider() = default;
    // Entries are found by the request's address; both are empty when there is none.
    virtual std::string GetETag(const std::string& uri) = 0;
    virtual std::string GetCachedValue(const std::string& uri) = 0;
    virtual void SaveToCache(const std::string& uri, const std::string& tag, const std::string& value) = 0;
};

class EngineStaticCacheProvider final : public IStaticCacheProvider {
public:
    // Without files the entries last as long as the program.
    explicit EngineStaticCacheProvider(Engine::Files* files);

    std::string GetETag(const std::string& uri) override { return Find(uri).eTag; }
    std::string GetCachedValue(const std::string& uri) override { return Find(uri).object; }
    void SaveToCache(const std::string& uri, const std::string& tag, const std::string& value) override;

    // Host, "+", and the escaped path with its query; also the name of the entry's file.
    static std::string GetKey(const std::string& uri);

private:
    struct CacheItem {
        std::string eTag;
        std::string object;
        static constexpr auto Fields();
    };
    CacheItem& Find(const std::string& uri);
    void Save();

    Engine::Files* files_;
    std::map<std::string, CacheItem> items_;
    Engine::Subscription pause_;
};

}  // namespace Velmora::Services
