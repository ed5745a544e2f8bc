#include "quarrow/backend_client/base/StaticCache.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/net/Encoding.h"
#include "quarrow/backend_client/base/AppInfo.h"

namespace Velmora::Services {
namespace {

constexpr std::string_view CacheLocation = "VelmoraServices/Cache/";

std::string PathOf(const std::string& key) {
    return std::string(CacheLocation) + key;
}

}  // namespace

constexpr auto EngineStaticCacheProvider::CacheItem::Fields() {
    return Engine::FieldList(Engine::Field("ETag", &CacheItem::eTag),
                             Engine::Field("Object", &CacheItem::object));
}

EngineStaticCacheProvider::EngineStaticCacheProvider(Engine::Files* files)
    : files_(files), pause_(EngineEventsHandler::Instance().AppPause.Subscribe([this] { Save(); })) {}

std::string EngineStaticCacheProvider::GetKey(const std::string& uri) {
    auto parts = Engine::SplitUrl(uri);
    if (!parts) throw std::invalid_argument("not an address: " + uri);
    std::string pathAndQuery = parts->path + (parts->query.empty() ? "" : "?" + parts->query);
    return parts->host + "+" + Engine::EscapeDataString(pathAndQuery);
}

// Looks for the entry's file the first time. One that can't be read is removed.
EngineStaticCacheProvider::CacheItem& EngineStaticCacheProvider::Find(const std::string& uri) {
    std::string key = GetKey(uri);
    auto [entry, isNew] = items_.try_emplace(key);
    if (!isNew || !files_) return entry->second;
    try {
        if (auto text = files_->Read(PathOf(key)))
            entry->second = Engine::FromJson<CacheItem>(*text, Engine::JsonStyle::Plain);
    } catch (const std::exception&) {
        files_->Delete(PathOf(key));
    }
    return entry->second;
}

void EngineStaticCacheProvider::SaveToCache(const std::string& uri, const std::string& tag,
                                            const std::string& value) {
    items_[GetKey(uri)] = {tag, value};
}

void EngineStaticCacheProvider::Save() {
    if (!files_) return;
    try {
        for (const auto& [key, item] : items_) {
            if (!item.eTag.empty())
                files_->Write(PathOf(key), Engine::ToJson(item, Engine::JsonStyle::Plain));
        }
    } catch (...) {
        // They are still in memory and are written at the next pause.
        Engine::Log::Exception("[Backend] answers can't be kept", std::current_exception());
    }
}

}  // namespace Velmora::Services
