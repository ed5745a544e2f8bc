// The holder of every configuration table. Whoever needs one asks for it by its class, and it is read at the
// first call: `configs.Get<LevelUpConfig>()`. A new table needs its class and
// content/tables/<ClassName>.json.
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Handle.h"
#include "engine/base/TypeName.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

class ConfigProvider : public Engine::Referable {
public:
    // The text of a table by its class name; empty when there is none.
    using RemoteTexts = std::function<std::string(std::string_view tableName)>;

    explicit ConfigProvider(const Engine::ContentFolder& content);
    ~ConfigProvider();

    // A shipped table that is missing or broken is logged and keeps its class's own defaults.
    template <class T>
    T& Get() const {
        JsonConvertableConfig* known = Find(Engine::KeyOf<T>);
        return static_cast<T&>(known ? *known : Add(Engine::KeyOf<T>, std::make_unique<T>()));
    }

    // Whether the start waits for the remote configuration and applies it:
    // content/tables/ConfigProvider.json.
    bool UseRemoteConfigs() const { return useRemoteConfigs_; }

    // Replaces the tables for which there is a text, also those that are asked for later. An unreadable text
    // is logged and its table keeps its data.
    void SetConfigsFromRemoteSource(RemoteTexts texts);
    // The look-up tables of those that have one, also of those that are asked for later.
    void Initialize();

private:
    struct Table {
        Engine::TypeKey type;
        std::string name;
        std::unique_ptr<JsonConvertableConfig> config;
    };
    JsonConvertableConfig* Find(Engine::TypeKey type) const;
    JsonConvertableConfig& Add(Engine::TypeKey type, std::unique_ptr<JsonConvertableConfig> config) const;
    void ReadShipped(const Table& table) const;
    void ApplyRemote(const Table& table) const;

    Engine::ContentFolder content_;
    mutable std::deque<Table> tables_;
    RemoteTexts remoteTexts_;
    bool useRemoteConfigs_ = true;
    bool isInitialized_ = false;
};

}  // namespace Infrastructure
