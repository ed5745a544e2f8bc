#include "engine/assets/ContentFolder.h"
#include "quarrow/economy/PlayerLevel.h"
#include "quarrow/gameplay/camera/CameraManager.h"
#include "quarrow/gameplay/effects/ShadowsService.h"
#include "quarrow/gameplay/extra_collectables/CollectableCurrencyService.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableUIService.h"
#include "quarrow/gameplay/extra_items/ExtraItemsSpawner.h"
#include "quarrow/gameplay/flying_texts/LevelFlyingTextManager.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/hole/LevelUpManager.h"
#include "quarrow/gameplay/items/CollectableItemDeactivator.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_creation/ItemCollectManager.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_service/LevelAssets.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/level_service/LevelSource.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/gameplay/session/LevelSessionStateController.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/gameplay/table/LevelTableSkins.h"
#include "quarrow/gameplay/target_markers/TargetMarkerService.h"
#include "quarrow/gameplay/target_markers/TargetMarkers.h"
#include "quarrow/gameplay/tasks/FlyingTaskIconManager.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/toolkit/assets/RemoteContent.h"
#include "quarrow/toolkit/features/FeatureList.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace Infrastructure {

using namespace Features::Economy;
using namespace Features::Level;
using namespace Features::LevelConfiguration;

void AddLevel(FeatureList& game) {
    game.Service<ItemTemplates>(During::Level);
    game.Pool<TargetMarkerPool>();
    game.Pool<TargetIconPointerPool>();
    game.Service<LevelSessionStateService, INextSceneRule>();
    game.Service<LevelService, ILevelSource, IPlayerLevel>();
    game.Service<LevelTableModelMap>(During::Level);
    game.Service<LevelTableSkinConfiguration>(During::Level);
    game.Service<LevelSessionStateController>(During::Level);
    game.Service<ExtraCollectableUIService>(During::Level);
    game.Service<LevelCreateManager, ILevelSessionSavable>(During::Level);
    game.Service<ExtraItemsSpawner, ILevelSessionSavable>(During::Level);
    game.Service<CharacterManager, ILevelSessionSavable>(During::Level);
    game.Service<LevelUpManager, ILevelSessionSavable>(During::Level);
    game.Service<ItemCollectManager>(During::Level);
    game.Service<CollectableItemDeactivator>(During::Level);
    game.Service<LevelTaskManager, ILevelSessionSavable>(During::Level);
    game.Service<LevelFlyingTextManager>(During::Level);
    game.Service<LevelTimeManager, ILevelSessionSavable>(During::Level);
    game.Service<FlyingTaskIconManager>(During::Level);
    game.Service<CollectableCurrencyService, ILevelSessionSavable>(During::Level);
    game.Service<CameraManager, ILevelSessionSavable>(During::Level);
    game.Service<ShadowsService, ILevelSessionSavable>(During::Level);
    game.Service<TargetMarkerService>(During::Level);
    game.Assets([](AssetCatalogue& assets, Engine::Scope& services) {
        AddLevelAssets(assets, services.Resolve<Engine::ContentFolder>(), &services.Resolve<RemoteContent>());
    });
}

}  // namespace Infrastructure
