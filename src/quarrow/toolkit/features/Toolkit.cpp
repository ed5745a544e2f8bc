#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/toolkit/assets/AssetDownload.h"
#include "quarrow/toolkit/assets/AssetKeys.h"
#include "quarrow/toolkit/assets/RemoteContent.h"
#include "quarrow/toolkit/assets/SpriteAtlasService.h"
#include "quarrow/toolkit/features/FeatureList.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/main_ui/Overlay3dCameraService.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupOpenedListener.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/toolkit/tooltips/CustomTooltip.h"
#include "quarrow/toolkit/tooltips/Tooltip.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Infrastructure {

using namespace Features::MainMenu;
using namespace Pool;

namespace {

// All pictures are baked into one atlas, which stays in memory.
void AddAtlases(AssetCatalogue& assets, Engine::Scope& services) {
    std::shared_ptr<const Engine::SpriteAtlas> atlas(&services.Resolve<Engine::SpriteAtlas>(), [](auto*) {});
    for (const char* key : {AssetKeys::AtlasMainUI, AssetKeys::AtlasCollectableIcons,
                            AssetKeys::AtlasPopupSuperSale, AssetKeys::AtlasFreePaidOffer}) {
        assets.Add<Engine::SpriteAtlas>(
            key, [atlas]() -> Engine::Task<std::shared_ptr<const Engine::SpriteAtlas>> { co_return atlas; });
    }
}

}  // namespace

void AddToolkit(FeatureList& game) {
    game.Assets(AddAtlases);
    game.Template(BuildSimpleTutorialTooltip);
    game.Pool<FloatingTextPool>();
    game.Pool<FloatingIconPool>();
    game.Pool<ParticlesPool>();
    game.Pool<TooltipPool>();
    game.Service<InputUiService>();
    game.Service<LoadScreenController>();
    game.Service<Overlay3dCameraService>();
    game.Service<SceneLoadController>();
    game.Service<RemoteContent>();
    game.Service<AssetDownloadReporter>();
    game.Service<AddressableAssetDownloadServiceLabeled>();
    game.Service<TooltipService>();
    game.Service<PopupService>();
    game.Service<FreeScreen>();
    game.Service<SpriteAtlasService>();
    game.Service<WidgetManager>();
    game.Service<PopupOpenedListener>(During::Level);
}

}  // namespace Infrastructure
