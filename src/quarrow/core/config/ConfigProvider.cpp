#include "quarrow/core/config/ConfigProvider.h"

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"

namespace Infrastructure {
namespace {

struct ConfigProviderData {
    bool useRemoteConfigs = true;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("useRemoteConfigs", &ConfigProviderData::useRemoteConfigs));
    }
};

// What does not fit is logged: a row is left out; a text that can't be used at all leaves the old data. Gives
// the members that the table's class doesn't know.
std::vector<std::string> Judge(std::string_view name, std::string_view source,
                               const std::function<void()>& replace) {
    Engine::TableReading table;
    try {
        replace();
    } catch (...) {
        Engine::Log::Exception(fmt::format("[GAME DESIGN] {} keeps its data: {} does not fit", name, source),
                               std::current_exception());
    }
    for (const std::string& reason : table.RefusedRows())
        Engine::Log::Error(
            "[GAME DESIGN] {} goes without a row of {}, which this build can't use: {}. Mend or remove "
            "the row.",
            name, source, reason);
    return table.UnknownMembers();
}

std::string PathOf(const std::string& table) {
    return "tables/" + table + ".json";
}

// An empty text, or a null.
bool IsNothing(std::string_view json) {
    size_t first = json.find_first_not_of(" \t\r\n");
    return first == json.npos || json.substr(first).starts_with("null");
}

}  // namespace

ConfigProvider::ConfigProvider(const Engine::ContentFolder& content) : content_(content) {
    const std::string path = "tables/ConfigProvider.json";
    if (auto text = content.TryReadText(path)) {
        Judge("ConfigProvider", path,
              [&] { useRemoteConfigs_ = Engine::FromJson<ConfigProviderData>(*text).useRemoteConfigs; });
    }
}

ConfigProvider::~ConfigProvider() = default;

JsonConvertableConfig* ConfigProvider::Find(Engine::TypeKey type) const {
    auto found = std::ranges::find(tables_, type, &Table::type);
    return found == tables_.end() ? nullptr : found->config.get();
}

JsonConvertableConfig& ConfigProvider::Add(Engine::TypeKey type,
                                           std::unique_ptr<JsonConvertableConfig> config) const {
    tables_.push_back({type, Engine::ShortTypeName(type), std::move(config), {}});
    Read(tables_.back());
    return *tables_.back().config;
}

void ConfigProvider::Read(Table& table) const {
    ReadShipped(table);
    std::string path = PathOf(table.name);
    table.update = content_.Updates().TryReadText(path);
    if (table.update)
        Judge(table.name, "the published " + path, [&] { table.config->ReplaceData(*table.update); });
    if (remoteTexts_) ApplyRemote(table);
    if (isInitialized_) table.config->Initialize();
}

void ConfigProvider::ReadUpdates() {
    for (Table& table : tables_) {
        if (content_.Updates().TryReadText(PathOf(table.name)) != table.update) Read(table);
    }
}

void ConfigProvider::ReadShipped(const Table& table) const {
    std::string path = PathOf(table.name);
    auto text = content_.Shipped().TryReadText(path);
    if (!text) {
        Engine::Log::Warning("[GAME DESIGN] {1} keeps its defaults, as there is no {0}; add that file.", path,
                             table.name);
        return;
    }
    // A shipped table and its class are of one build: a member that the class lacks is a typing error.
    for (const std::string& member : Judge(table.name, path, [&] { table.config->ReplaceData(*text); }))
        Engine::Log::Error("[GAME DESIGN] {}: {} doesn't know \"{}\"; mend its name or remove it.", path,
                           table.name, member);
}

void ConfigProvider::ApplyRemote(const Table& table) const {
    std::string text = remoteTexts_(table.name);
    if (IsNothing(text)) return;
    if (!table.config->IsRemote()) {
        Engine::Log::Info("[GAME DESIGN] {0} can't be replaced from outside; change content/{1}.", table.name,
                          PathOf(table.name));
        return;
    }
    // They may be for a newer build.
    const std::vector<std::string> unknown =
        Judge(table.name, "the remote configuration's text", [&] { table.config->ReplaceData(text); });
    if (!unknown.empty())
        Engine::Log::Info(
            "[GAME DESIGN] {} of the remote configuration: this build doesn't know \"{}\"; "
            "content/{} has the right names.",
            table.name, fmt::join(unknown, "\", \""), PathOf(table.name));
}

void ConfigProvider::SetConfigsFromRemoteSource(RemoteTexts texts) {
    remoteTexts_ = std::move(texts);
    for (const Table& table : tables_) ApplyRemote(table);
}

void ConfigProvider::Initialize() {
    isInitialized_ = true;
    for (const Table& table : tables_) table.config->Initialize();
}

}  // namespace Infrastructure
