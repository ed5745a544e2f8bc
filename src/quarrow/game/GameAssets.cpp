#include "quarrow/game/GameAssets.h"

#include "engine/assets/ContentFolder.h"
#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/economy/ads/CheatBannerOffsetPopup.h"
#include "quarrow/economy/ads/TarnixInterstitialCirclePopup.h"
#include "quarrow/economy/boosters/BoosterBuyPopup.h"
#include "quarrow/economy/lives/LifePopups.h"
#include "quarrow/economy/rewards/CurrencyRewardDisplayService.h"
#include "quarrow/economy/rewards/RewardApplyPopup.h"
#include "quarrow/gameplay/level_service/LevelAssets.h"
#include "quarrow/gameplay/super_speed/SuperSpeedInfoPopup.h"
#include "quarrow/journey/before_level/PreBoostersPopup.h"
#include "quarrow/journey/lost/QuitLevelPopup.h"
#include "quarrow/journey/lost/ResurrectPopup.h"
#include "quarrow/journey/menu/TeamScreen.h"
#include "quarrow/journey/recommendations/NoAdsRecommendationPopup.h"
#include "quarrow/journey/settings/SettingsPopup.h"
#include "quarrow/journey/tutorials/CollectablePopupTutorial.h"
#include "quarrow/journey/tutorials/ItemTutorialPopup.h"
#include "quarrow/journey/tutorials/PlayerProfileTutorialPopups.h"
#include "quarrow/journey/tutorials/TooltipTutorials.h"
#include "quarrow/journey/won/JellyHolePopup.h"
#include "quarrow/journey/won/LevelCompletePopup.h"
#include "quarrow/live_events/competition/CompetitionInfoPopup.h"
#include "quarrow/live_events/competition/CompetitionStatePopup.h"
#include "quarrow/live_events/competition/CompetitionWidget.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopup.h"
#include "quarrow/live_events/lava_quest/LavaQuestPopups.h"
#include "quarrow/live_events/lava_quest/LavaQuestUIController.h"
#include "quarrow/live_events/missions/MissionInfoPopup.h"
#include "quarrow/live_events/missions/MissionStatePopup.h"
#include "quarrow/live_events/missions/MissionWidget.h"
#include "quarrow/live_events/reward_track/RewardTrackStatePopup.h"
#include "quarrow/live_events/season_pass/SeasonPassBonusBankRewardPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassInfoPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassPurchasePopup.h"
#include "quarrow/live_events/season_pass/SeasonPassStartEndPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassStatePopup.h"
#include "quarrow/live_events/season_pass/SeasonPassWidget.h"
#include "quarrow/shop/ShopPopup.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferPopup.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferUiController.h"
#include "quarrow/shop/no_ads/NoAdsPurchasePopup.h"
#include "quarrow/shop/super_discount/SuperDiscountPopup.h"
#include "quarrow/social/cloud_save/CloudSavePopup.h"
#include "quarrow/social/profile/PlayerProfileEditPopup.h"
#include "quarrow/social/profile/PlayerProfilePopup.h"
#include "quarrow/toolkit/assets/AssetKeys.h"
#include "quarrow/toolkit/tooltips/CustomTooltip.h"

namespace Infrastructure {
namespace {

// Popups and whatever else is made by its key: the class that the layout function returns, unless a key is
// given.
void AddTemplates(AssetCatalogue& assets) {
    assets.Add(BuildSettingsPopup);
    assets.Add(BuildCheatBannerOffsetPopup);
    assets.Add(BuildTarnixInterstitialCirclePopup);
    assets.Add(Features::Level::BuildJellyHolePopup);
    assets.Add(Features::Level::BuildLevelCompletePopup);
    assets.Add(Features::Level::BuildResurrectPopup);
    assets.Add(Features::Level::BuildFirstBombResurrectPopup);
    assets.Add(Features::Boosters::BuildBoosterBuyPopup);
    assets.Add(Features::Boosters::BuildPreBoostersPopup);
    assets.Add(Features::SuperSpeed::BuildSuperSpeedInfoPopup);
    assets.Add(Features::RewardTrack::BuildRewardTrackStatePopup);
    assets.Add(Features::LavaQuest::BuildLavaQuestEventPopup);
    assets.Add(Features::LavaQuest::BuildLavaQuestStartPopup);
    assets.Add(Features::LavaQuest::BuildLavaQuestPlayersPopup);
    assets.Add(Features::LavaQuest::BuildLavaQuestInfoPopup);
    assets.Add(Features::LavaQuest::BuildLavaQuestWidget);
    assets.Add(Features::SeasonPass::BuildSeasonPassStatePopup);
    assets.Add(Features::SeasonPass::BuildSeasonPassInfoPopup);
    assets.Add(Features::SeasonPass::BuildSeasonPassPurchasePopup);
    assets.Add(Features::SeasonPass::BuildSeasonPassStartEndPopup);
    assets.Add(Features::SeasonPass::BuildSeasonPassBonusBankRewardPopup);
    assets.Add(Features::SeasonPass::BuildSeasonPassWidget);
    assets.Add(Features::Missions::BuildMissionStatePopup);
    assets.Add(Features::Missions::BuildMissionInfoPopup);
    assets.Add(Features::Missions::BuildMissionWidget);
    assets.Add(Features::Economy::BuildBuyLifePopup);
    assets.Add(Features::Level::BuildQuitLevelPopup);
    assets.Add(Features::Economy::BuildRewardApplyPopup);
    assets.Add(Features::Economy::BuildCurrencyRewardDisplayPopup);
    assets.Add(Features::MainMenu::BuildTeamScreen);
    assets.Add(Features::ShopUi::BuildShopPopup);
    assets.Add(Features::FreePaidOffer::BuildFreePaidOfferPopup);
    assets.Add(Features::FreePaidOffer::BuildFreePaidOfferWidget);
    assets.Add(Features::NoAdsUi::BuildNoAdsPurchasePopup);
    assets.Add("NoAdsWidget", Features::NoAdsUi::BuildNoAdsWidget);
    assets.Add(Features::SuperDiscountUi::BuildSuperDiscountPopup);
    assets.Add(Features::Recommendations::BuildNoAdsRecommendationPopup);
    assets.Add("SuperDiscountWidget", Features::SuperDiscountUi::BuildSuperDiscountWidget);
    assets.Add(Features::Competition::BuildCompetitionBeginPopup);
    assets.Add(Features::Competition::BuildCompetitionInfoPopup);
    assets.Add(Features::Competition::BuildCompetitionStatePopup);
    assets.Add(Features::Competition::BuildCompetitionFinishPopup);
    assets.Add(Features::Competition::BuildCompetitionWidget);
    assets.Add(Features::Social::BuildCloudSavePopup);
    assets.Add(Features::PlayerProfile::BuildPlayerProfilePopup);
    assets.Add(Features::PlayerProfile::BuildPlayerProfileEditPopup);
    assets.Add(Features::Tutorials::BuildCollectableTutorialPopup);
    assets.Add(Features::Tutorials::BuildItemTutorialPopup);
    assets.Add(Features::Tutorials::BuildPlayerProfileNamePopup);
    assets.Add(Features::Tutorials::BuildPlayerProfileAvatarPopup);
    assets.Add(BuildSimpleTutorialTooltip);
}

// All pictures are baked into one atlas, which stays in memory.
void AddAtlases(AssetCatalogue& assets, const Engine::SpriteAtlas& pictures) {
    std::shared_ptr<const Engine::SpriteAtlas> atlas(&pictures, [](auto*) {});
    for (const char* key : {AssetKeys::AtlasMainUI, AssetKeys::AtlasCollectableIcons,
                            AssetKeys::AtlasPopupSuperSale, AssetKeys::AtlasFreePaidOffer}) {
        assets.Add<Engine::SpriteAtlas>(
            key, [atlas]() -> Engine::Task<std::shared_ptr<const Engine::SpriteAtlas>> { co_return atlas; });
    }
}

}  // namespace

std::unique_ptr<AssetCatalogue> MakeGameAssets(Engine::Scope& services) {
    auto assets = std::make_unique<AssetCatalogue>();
    AddTemplates(*assets);
    AddAtlases(*assets, services.Resolve<Engine::SpriteAtlas>());
    Features::Level::AddLevelAssets(*assets, services.Resolve<Engine::ContentFolder>());
    Features::Tutorials::AddTutorialTooltips(*assets);
    return assets;
}

}  // namespace Infrastructure
