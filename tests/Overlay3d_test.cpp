#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ModelLibrary.h"
#include "engine/render/ModelRenderer.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/main_ui/Overlay3dCameraService.h"

namespace {

using namespace Engine;

// How many pixels of two pictures differ, and where their middle lies, from the lower left.
struct Difference {
    int count = 0;
    Vec2 middle{0};
    Difference(const Picture& a, const Picture& b) {
        for (int y = 0; y < a.height; ++y) {
            for (int x = 0; x < a.width; ++x) {
                size_t at = static_cast<size_t>(y * a.width + x) * 4;
                if (std::equal(&a.rgba[at], &a.rgba[at + 4], &b.rgba[at])) continue;
                ++count;
                middle += Vec2(x, a.height - 1 - y);
            }
        }
        middle /= std::max(count, 1);
    }
};

TEST(Overlay3d, ShowsAModelOverTheScreenWhileItIsHeld) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Run(3);
    auto& overlay = game.Service<Infrastructure::Overlay3dCameraService>();
    auto& ui = game.Service<Infrastructure::MainUIProvider>();
    SceneObject& coin = game.Game().GetWorld().AddRoot("Coin");
    coin.Add<ModelRenderer>(overlay.World(), *game.Service<ModelLibrary>().Find("Coin"));
    const RectTransform& place = ui.FxFlyToUiStartArea().Rectangle();
    Picture before = game.Game().TakePicture();

    overlay.Acquire(&game);
    overlay.Acquire(&coin);
    coin.GetTransform().SetPosition(overlay.RectTransformToWorldPointOverlay3DCamera(place, {0, 0}, 4));
    game.Game().RunFrame(0);
    Difference shown(game.Game().TakePicture(), before);
    EXPECT_GT(shown.count, 200);
    // The model stands on the point.
    Vec2 offset = shown.middle - place.WorldRect().Center();
    EXPECT_NEAR(offset.x, 0, 3);
    EXPECT_NEAR(offset.y, 25, 10);

    overlay.Release(&coin);
    overlay.Release(&game);
    game.Game().RunFrame(0);
    EXPECT_EQ(Difference(game.Game().TakePicture(), before).count, 0);
}

}  // namespace
