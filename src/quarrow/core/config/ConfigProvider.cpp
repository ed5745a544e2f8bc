#include "quarrow/core/config/ConfigProvider.h"

#include <stdexcept>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "engine/json/Json.h"
#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/FeatureUnlockConfiguration.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/localization/LocalizationConfig.h"
#include "quarrow/core/senses/HapticsCustomPresetsConfig.h"
#include "quarrow/core/senses/SoundsConfig.h"
#include "quarrow/core/time/DateTimeServiceConfig.h"
#include "quarrow/core/time/TimeCyclesConfig.h"
#include "quarrow/economy/ads/AdsConfig.h"
#include "quarrow/economy/boosters/BoosterConfig.h"
#include "quarrow/economy/currency_hud/CurrencyModel.h"
#include "quarrow/economy/lives/LifeConfiguration.h"
#include "quarrow/economy/rewards/RewardAnimationsConfig.h"
#include "quarrow/economy/rewards/RewardContainersConfig.h"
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
#include "quarrow/gameplay/level_data/DifficultySkinConfiguration.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"
#include "quarrow/gameplay/session/LevelSessionStateControlConfiguration.h"
#include "quarrow/gameplay/super_speed/SuperSpeedConfig.h"
#include "quarrow/journey/lost/LostItems.h"
#include "quarrow/journey/lost/ResurrectConfig.h"
#include "quarrow/journey/menu/BottomPanelConfiguration.h"
#include "quarrow/journey/menu/MainMenuUnlockInfoService.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/journey/won/LevelCompleteConfig.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/lava_quest/LavaQuestConfig.h"
#include "quarrow/live_events/missions/MissionConfig.h"
#include "quarrow/live_events/reward_track/RewardTrackConfig.h"
#include "quarrow/live_events/season_pass/SeasonPassConfig.h"
#include "quarrow/live_events/win_streak/WinStreakConfig.h"
#include "quarrow/shop/InAppConfig.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferConfig.h"
#include "quarrow/shop/no_ads/NoAdsConfig.h"
#include "quarrow/social/account/SocialConfig.h"
#include "quarrow/social/profile/PlayerProfileConfiguration.h"
#include "quarrow/toolkit/assets/SpriteAtlasConfig.h"
#include "quarrow/toolkit/buttons/ButtonPresets.h"
#include "quarrow/toolkit/tooltips/CustomTooltip.h"
#include "quarrow/toolkit/tweens/BroTweenConfig.h"
#include "quarrow/toolkit/widgets/WidgetsConfig.h"

namespace Infrastructure {
namespace {

struct ConfigProviderData {
    bool useRemoteConfigs = true;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("useRemoteConfigs", &ConfigProviderData::useRemoteConfigs));
    }
};

// What does not fit is logged, and the old data stays.
void Replace(std::string_view name, std::string_view source, const std::function<void()>& replace) {
    try {
        replace();
    } catch (...) {
        Engine::Log::Exception(fmt::format("[GAME DESIGN] {} keeps its data: {} does not fit", name, source),
                               std::current_exception());
    }
}

// An empty text, or a null.
bool IsNothing(std::string_view json) {
    size_t first = json.find_first_not_of(" \t\r\n");
    return first == json.npos || json.substr(first).starts_with("null");
}

}  // namespace

void ConfigProvider::AddAll() {
    // Replaced from the remote configuration, in this order.
    Add<SystemSettingsConfig>(true);
    Add<AdsConfig>(true);
    Add<LocalizationConfig>(true);
    Add<Features::Level::LevelUpConfig>(true);
    Add<Features::Level::FlyingTextConfig>(true);
    Add<Features::LevelSequence::LevelSequenceConfig>(true);
    Add<Features::Level::CollectablesConfig>(true);
    Add<Features::Level::ResurrectConfig>(true);
    Add<Features::Economy::RewardContainersConfig>(true);
    Add<PurchaseSystem::InAppConfig>(true);
    Add<Features::NoAdsUi::NoAdsConfig>(true);
    Add<Features::LevelConfiguration::LevelConfig>(true);
    Add<Features::Boosters::BoosterConfig>(true);
    Add<Features::Level::CharacterConfig>(true);
    Add<Features::Level::CameraConfig>(true);
    Add<Features::WinStreak::WinStreakConfig>(true);
    Add<DateTimeServiceConfig>(true);
    Add<TimeCyclesConfig>(true);
    Add<Features::RewardTrack::RewardTrackConfig>(true);
    Add<Features::LavaQuest::LavaQuestConfig>(true);
    Add<Features::FreePaidOffer::FreePaidOfferConfig>(true);
    Add<Features::Level::LevelSessionStateControlConfiguration>(true);
    Add<Features::MainMenu::MainMenuUnlockConfig>(true);
    Add<Features::SuperSpeed::SuperSpeedConfig>(true);
    Add<Features::Tutorials::TutorialConfiguration>(true);
    Add<Features::Level::LevelCompleteConfig>(true);
    Add<Features::Level::ExtraItemsUIConfig>(true);
    Add<Features::PlayerProfile::PlayerProfileConfiguration>(true);
    Add<Features::MainMenu::WidgetsConfig>(true);
    Add<Features::Social::SocialConfig>(true);
    Add<Features::Competition::CompetitionConfig>(true);
    Add<Features::Economy::CurrencyConfig>(true);
    Add<Features::Economy::LifeUiConfiguration>(true);
    Add<Features::MainMenu::BottomPanelConfiguration>(true);
    Add<Features::SeasonPass::SeasonPassConfig>(true);
    Add<Features::Missions::MissionConfig>(true);
    Add<Features::Level::DifficultySkinConfiguration>(true);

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
    Add<Features::Level::LostItemSettings>(false);
    Add<Features::Economy::LifeConfiguration>(false);
    Add<Features::Economy::CurrencyModelAnimConfig>(false);
    Add<Features::Economy::RewardAnimationsConfig>(false);
    Add<FeatureUnlockConfiguration>(false);
}

template <class T>
void ConfigProvider::Add(bool isRemote) {
    tables_.push_back({std::string(Engine::ShortTypeName<T>()), std::make_unique<T>(), isRemote});
    byType_[typeid(T)] = tables_.back().config.get();
}

ConfigProvider::ConfigProvider(const Engine::ContentFolder& content) {
    AddAll();
    for (Table& table : tables_) {
        std::string path = "tables/" + table.name + ".json";
        if (auto text = content.TryReadText(path)) {
            Replace(table.name, path, [&] { table.config->ReplaceData(*text); });
        } else {
            Engine::Log::Warning("[GAME DESIGN] There is no {}; {} keeps its defaults.", path, table.name);
        }
    }
    if (auto text = content.TryReadText("tables/ConfigProvider.json")) {
        Replace("ConfigProvider", "tables/ConfigProvider.json",
                [&] { useRemoteConfigs_ = Engine::FromJson<ConfigProviderData>(*text).useRemoteConfigs; });
    }
}

ConfigProvider::~ConfigProvider() = default;

JsonConvertableConfig& ConfigProvider::Find(std::type_index type) const {
    auto found = byType_.find(type);
    if (found == byType_.end())
        throw std::logic_error("a configuration table is missing in ConfigProvider::AddAll");
    return *found->second;
}

void ConfigProvider::SetConfigsFromRemoteSource(const RemoteTexts& texts) {
    for (Table& table : tables_) {
        if (!table.isRemote) continue;
        std::string text = texts(table.name);
        if (IsNothing(text)) continue;
        Replace(table.name, "the remote configuration's text", [&] { table.config->ReplaceData(text); });
    }
}

void ConfigProvider::Initialize() {
    for (Table& table : tables_) table.config->Initialize();
}

}  // namespace Infrastructure
