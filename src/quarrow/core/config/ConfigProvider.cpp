#include "quarrow/core/config/ConfigProvider.h"

#include <stdexcept>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "engine/json/Json.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/localization/LocalizationConfig.h"
#include "quarrow/core/senses/HapticsCustomPresetsConfig.h"
#include "quarrow/core/senses/SoundsConfig.h"
#include "quarrow/core/time/DateTimeServiceConfig.h"
#include "quarrow/core/time/TimeCyclesConfig.h"
#include "quarrow/economy/wallet/CurrencyConfig.h"
#include "quarrow/gameplay/camera/CameraConfig.h"
#include "quarrow/gameplay/effects/EffectsConfig.h"
#include "quarrow/gameplay/effects/ShadowsConfig.h"
#include "quarrow/gameplay/extra_collectables/CollectableCurrencyConfig.h"
#include "quarrow/gameplay/extra_collectables/ExtraItemsUIConfig.h"
#include "quarrow/gameplay/extra_items/ObjectSpawnConfig.h"
#include "quarrow/gameplay/flying_texts/FlyingTextConfig.h"
#include "quarrow/gameplay/hole/CharacterConfig.h"
#include "quarrow/gameplay/hole/LevelUpConfig.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"
#include "quarrow/gameplay/session/LevelSessionStateControlConfiguration.h"
#include "quarrow/main_menu/unlock/MainMenuUnlockInfoService.h"
#include "quarrow/publisher_sdk/BuildInformationService.h"
#include "quarrow/toolkit/assets/SpriteAtlasConfig.h"
#include "quarrow/toolkit/buttons/ButtonPresets.h"
#include "quarrow/toolkit/tooltips/CustomTooltip.h"
#include "quarrow/toolkit/tweens/BroTweenConfig.h"

namespace Infrastructure {
namespace {

struct ConfigProviderData {
    bool useRemoteConfigs = true;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("useRemoteConfigs", &ConfigProviderData::useRemoteConfigs));
    }
};

}  // namespace

void ConfigProvider::AddAll() {
    // Replaced from the remote configuration, in this order.
    Add<SystemSettingsConfig>(true);
    Add<LocalizationConfig>(true);
    Add<Features::Level::LevelUpConfig>(true);
    Add<Features::Level::FlyingTextConfig>(true);
    Add<Features::LevelSequence::LevelSequenceConfig>(true);
    Add<Features::Level::CollectablesConfig>(true);
    Add<Features::LevelConfiguration::LevelConfig>(true);
    Add<Features::Level::CharacterConfig>(true);
    Add<Features::Level::CameraConfig>(true);
    Add<DateTimeServiceConfig>(true);
    Add<TimeCyclesConfig>(true);
    Add<Features::Level::LevelSessionStateControlConfiguration>(true);
    Add<Features::MainMenu::MainMenuUnlockConfig>(true);
    Add<Features::Level::ExtraItemsUIConfig>(true);
    Add<Features::Economy::CurrencyConfig>(true);

    // Shipped only.
    Add<Features::LevelSequence::SemiUniqueLevelSequenceConfig>(false);
    Add<SpriteAtlasConfig>(false);
    Add<BroTweenConfig>(false);
    Add<ButtonPresetsConfig>(false);
    Add<CustomTooltipConfiguration>(false);
    Add<BuildNumberConfig>(false);
    Add<HapticsCustomPresetsConfig>(false);
    Add<SoundsConfig>(false);
    Add<Features::Level::EffectsConfig>(false);
    Add<Features::Level::ShadowsConfig>(false);
    Add<Features::Level::ObjectSpawnConfig>(false);
    Add<Features::Level::CollectableCurrencyConfig>(false);
}

template <class T>
void ConfigProvider::Add(bool isRemote) {
    tables_.push_back({std::string(Engine::ShortTypeName<T>()), std::make_unique<T>(), isRemote});
    byType_[typeid(T)] = tables_.back().config.get();
}

ConfigProvider::ConfigProvider(const Engine::ContentFolder& content) {
    std::string own = content.TryReadText("tables/ConfigProvider.json").value_or("{}");
    useRemoteConfigs_ = Engine::FromJson<ConfigProviderData>(own).useRemoteConfigs;
    AddAll();
    for (Table& table : tables_) {
        std::string path = "tables/" + table.name + ".json";
        if (auto text = content.TryReadText(path)) {
            Replace(table, *text, path);
        } else {
            Engine::Log::Warning("[GAME DESIGN] There is no {}; {} keeps its defaults.", path, table.name);
        }
    }
}

ConfigProvider::~ConfigProvider() = default;

JsonConvertableConfig& ConfigProvider::Find(std::type_index type) const {
    auto found = byType_.find(type);
    if (found == byType_.end())
        throw std::logic_error("a configuration table is missing in ConfigProvider::AddAll");
    return *found->second;
}

bool ConfigProvider::Replace(Table& table, std::string_view text, std::string_view source) {
    try {
        table.config->ReplaceData(text);
        return true;
    } catch (...) {
        Engine::Log::Exception(
            "[GAME DESIGN] " + table.name + " keeps its data: " + std::string(source) + " does not fit",
            std::current_exception());
        return false;
    }
}

void ConfigProvider::SetConfigsFromRemoteSource(const RemoteTexts& texts) {
    for (Table& table : tables_) {
        if (!table.isRemote) continue;
        std::string text = texts(table.name);
        if (!text.empty() && text != "null") Replace(table, text, "the remote configuration's text");
    }
}

void ConfigProvider::Initialize() {
    for (Table& table : tables_) table.config->Initialize();
}

}  // namespace Infrastructure
