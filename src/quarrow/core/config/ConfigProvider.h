// The holder of every configuration table. Ask for a table by its class, and it is read at the
// first call: `configs.Get<LevelUpConfig>()`. A new table needs its class and
// content/tables/<ClassName>.json.
//
// A table is checked whenever it comes: shipped, published as a file, or from the remote configuration. The
// log names each row that this build can't use, with what was expected; the other rows count. What a row may
// hold stands in its Fields() (JsonFields.h), what the table needs as a whole in ReplaceData (TableRules.h).
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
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
    // Takes over the tables that were published, or withdrawn, as files since they were read.
    void ReadUpdates();
    // The look-up tables of those that have one, also of those that are asked for later.
    void Initialize();

private:
    struct Table {
        Engine::TypeKey type;
        std::string name;
        std::unique_ptr<JsonConvertableConfig> config;
        std::optional<std::string> update;  // the published file that was read
    };
    JsonConvertableConfig* Find(Engine::TypeKey type) const;
    JsonConvertableConfig& Add(Engine::TypeKey type, std::unique_ptr<JsonConvertableConfig> config) const;
    void Read(Table& table) const;
    void ReadShipped(const Table& table) const;
    void ApplyRemote(const Table& table) const;

    Engine::ContentFolder content_;
    mutable std::deque<Table> tables_;
    RemoteTexts remoteTexts_;
    bool useRemoteConfigs_ = true;
    bool isInitialized_ = false;
};

}  // namespace Infrastructure
