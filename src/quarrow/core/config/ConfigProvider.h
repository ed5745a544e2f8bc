// The holder of every configuration table. Services ask for theirs by its class:
// `configs.Get<LevelUpConfig>()`. The list of tables stands in ConfigProvider.cpp, one line a table.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/base/Handle.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Engine {
class ContentFolder;
}

namespace Infrastructure {

class ConfigProvider : public Engine::Referable {
public:
    // The text of a table by its class name; empty when there is none.
    using RemoteTexts = std::function<std::string(std::string_view tableName)>;

    // Reads the shipped tables. One that is missing or broken is logged and keeps its class's own defaults.
    explicit ConfigProvider(const Engine::ContentFolder& content);
    ~ConfigProvider();

    template <class T>
    T& Get() const {
        return static_cast<T&>(Find(typeid(T)));
    }

    // Whether the start waits for the remote configuration and applies it:
    // content/tables/ConfigProvider.json.
    bool UseRemoteConfigs() const { return useRemoteConfigs_; }

    // Replaces, in their fixed order, the tables for which there is a text. An unreadable text is logged and
    // its table keeps its data.
    void SetConfigsFromRemoteSource(const RemoteTexts& texts);
    // The look-up tables of those that have one.
    void Initialize();

private:
    struct Table {
        std::string name;
        std::unique_ptr<JsonConvertableConfig> config;
        bool isRemote;
    };
    // Tables in the order in which remote texts are applied; those without a remote text come last.
    template <class T>
    void Add(bool isRemote);
    void AddAll();
    JsonConvertableConfig& Find(std::type_index type) const;

    std::vector<Table> tables_;
    std::unordered_map<std::type_index, JsonConvertableConfig*> byType_;
    bool useRemoteConfigs_ = true;
};

}  // namespace Infrastructure
