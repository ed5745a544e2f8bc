#include "quarrow/toolkit/assets/AssetCatalogue.h"

namespace Infrastructure {

using Engine::Task;

namespace {

Task<> Read(const std::function<Task<std::shared_ptr<const void>>()>& read, const std::type_info& type,
            Engine::Completion<AssetCatalogue::Asset> result) {
    std::exception_ptr error;
    AssetCatalogue::Asset asset{nullptr, &type};
    try {
        asset.object = co_await read();
    } catch (...) {
        error = std::current_exception();
    }
    error ? result.SetError(error) : result.SetResult(std::move(asset));
}

}  // namespace

void AssetCatalogue::Add(ObjectTemplate object) {
    Add(std::string(object.name), std::move(object));
}

void AssetCatalogue::Add(const std::string& key, ObjectTemplate object) {
    object.name = key;
    auto shared = std::make_shared<const ObjectTemplate>(std::move(object));
    Add<ObjectTemplate>(key, [shared]() -> Task<std::shared_ptr<const ObjectTemplate>> { co_return shared; });
}

void AssetCatalogue::AddEntry(const std::string& key, const std::type_info& type, Reader read) {
    if (key.empty()) throw std::invalid_argument("an asset needs a key");
    if (!entries_.try_emplace(key, Entry{&type, std::move(read), {}}).second)
        throw std::invalid_argument("two assets have the key '" + key + "'");
}

std::vector<std::string> AssetCatalogue::KeysOf(const std::type_info& type) const {
    std::vector<std::string> keys;
    for (const auto& [key, entry] : entries_) {
        if (*entry.type == type) keys.push_back(key);
    }
    return keys;
}

const AssetCatalogue::Folder* AssetCatalogue::FindFolder(std::string_view key) const {
    size_t slash = key.rfind('/');
    auto folder = slash == key.npos ? folders_.end() : folders_.find(key.substr(0, slash));
    return folder == folders_.end() ? nullptr : &folder->second;
}

bool AssetCatalogue::IsThere(std::string_view key) const {
    const Folder* folder = FindFolder(key);
    return folder ? folder->isThere(std::string(key.substr(key.rfind('/') + 1))) : entries_.contains(key);
}

std::shared_ptr<AssetCatalogue::Load> AssetCatalogue::StartLoad(std::string_view key) {
    if (!entries_.contains(key)) {
        const Folder* folder = FindFolder(key);
        std::string name(key.substr(key.rfind('/') + 1));
        AddEntry(std::string(key), *folder->type, [folder, name] { return folder->read(name); });
    }
    Entry& entry = entries_.find(key)->second;
    if (auto load = entry.load.lock()) return load;
    auto load = std::make_shared<Load>();
    entry.load = load;
    load->reading = Read(entry.read, *entry.type, load->result);
    return load;
}

}  // namespace Infrastructure
