// Every popup of the game, opened in the running game as it is: one that is added to the asset list is
// covered from that day. Their pictures stand in the folder popups beside the test program, to be looked at.
#include <gtest/gtest.h>

#include <filesystem>

#include "GameFixture.h"
#include "engine/base/Log.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Selectable.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/wallet/CurrencyConfig.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"
#include "quarrow/toolkit/assets/SpriteAtlasService.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace {

using namespace Infrastructure;

Engine::Ref<PopupBase> GetPopup(PopupService& popups, const std::string& key) {
    try {
        return popups.GetAsync<PopupBase>(key).Result();
    } catch (const AssetResolveException& error) {
        if (error.nested_ptr()) throw;
        return nullptr;  // another kind of object
    }
}

// Spots of buttons where something else catches the tap: a label, a bubble or a picture, which speak only, or
// the margin of a neighbour.
std::string DeadSpots(Engine::UiSystem& ui, const Engine::SceneObject& screen) {
    std::string found;
    for (Engine::Button* button : screen.FindAllBelow<Engine::Button>()) {
        if (!button->IsActiveAndEnabled()) continue;
        const Engine::Rect face = button->GetRectTransform().WorldRect();
        const auto* window = button->Object().FindAbove<Engine::RectMask>();
        for (int i = 0; i < 25; ++i) {
            const Engine::Vec2 at = face.min + face.size * (Engine::Vec2(i % 5, i / 5) * 0.2f + 0.1f);
            if (window && !window->VisibleRect().Contains(at)) continue;
            const Engine::SceneObject* hit = ui.HitTest(at);
            if (!hit || hit->Path().starts_with(button->Object().Path())) continue;
            const auto* onTop = hit->FindAbove<Engine::Button>();
            if (onTop && onTop->GetRectTransform().WorldRect().Contains(at)) continue;
            found += fmt::format("{}: {}\n", button->Object().Path(), hit->Path());
            break;
        }
    }
    return found;
}

TEST(EveryPopup, OpensAndClosesInTheRunningGame) {
    GameFixture game;
    game.UntilScene("2_game");
    const std::string pictures = Engine::ContentFolder::BesideProgram().Root() + "/../popups/";
    std::filesystem::create_directories(pictures);
    auto& popups = game.Service<PopupService>();
    int opened = 0;
    for (const std::string& key : game.Service<AssetCatalogue>().KeysOf<ObjectTemplate>()) {
        SCOPED_TRACE(key);
        Engine::LogRecorder log;
        Engine::Ref<PopupBase> popup = GetPopup(popups, key);
        if (!popup) continue;
        ++opened;
        popup->Open();
        game.Run(1);
        EXPECT_TRUE(popup && popup->IsOpened());
        game.Do("shot " + pictures + key + ".png");
        if (popup) EXPECT_EQ(DeadSpots(game.Game().GetUi(), popup->Object()), "");
        if (popup) popup->Close();
        game.Run(1);
        EXPECT_FALSE(popups.IsAnyOpened());
        game.Game().GetWorld().CheckTree();
        EXPECT_EQ(log.Take(), "");
    }
    EXPECT_GT(opened, 0);
}

TEST(EveryCurrency, HasItsPicture) {
    GameFixture game;
    game.UntilScene("2_game");
    auto& pictures = game.Service<SpriteAtlasService>();
    using namespace Features::Economy;
    const auto& currencies = game.Service<ConfigProvider>().Get<CurrencyConfig>();
    for (CurrencyType currency : Engine::EnumValues<CurrencyType>()) {
        if (currency != CurrencyType::None)
            EXPECT_NE(GetCurrencyIcon(pictures, currencies, currency), nullptr);
    }
    EXPECT_EQ(pictures.Get("no such picture"), nullptr);
}

}  // namespace
