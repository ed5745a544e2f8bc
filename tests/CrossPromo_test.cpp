// Recommendations of the publisher's other games. No screen of the game has their box yet, so a test places
// one.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "quarrow/economy/ads/CrossPromo.h"
#include "quarrow/economy/ads/CrossPromoService.h"
#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"

namespace {

using namespace Infrastructure;

TEST(CrossPromo, ShowsOneGameAfterTheOtherAndATapLeadsThere) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Run(2);
    const std::string picture = (std::filesystem::temp_directory_path() / "promo.png").string();
    game.Do("shot " + picture);
    std::ostringstream pixels;
    pixels << std::ifstream(picture, std::ios::binary).rdbuf();
    game.Publish("../promo/one.png", pixels.str());
    game.Publish("../promo/feed.json", R"({"lines": [
        {"external_id": "../../save", "app_title": "Burglar", "creative_url": "https://promo.quarrow.test/one.png"},
        {"external_id": "noodles", "app_title": "Noodles", "creative_url": "https://promo.quarrow.test/one.png",
         "result_url": "https://noodles.test/"},
        {"external_id": "kites", "app_title": "Kites", "creative_url": "https://promo.quarrow.test/one.png",
         "result_url": "file:///etc", "app_store_id": "test.kites"},
        {"external_id": "lost", "app_title": "No picture", "creative_url": "file:///etc/hostname"}]})");
    game.Restart();
    game.UntilScene("2_game");
    game.Run(3);
    ASSERT_TRUE(game.Service<CrossPromoService>().IsAvailable());
    auto& box = game.Service<Instantiator>().Instantiate<CrossPromo>(
        BuildCrossPromo, game.Service<MainUIProvider>().PopupRoot());
    game.Do("native");
    for (const char* title : {"Noodles", "Kites", "Noodles"}) {
        box.Show();
        game.Run(0.3f);
        game.Do(std::string("tap ") + title);
        game.Run(1);
    }
    const std::string pictures = Engine::ContentFolder::BesideProgram().Root() + "/../popups";
    std::filesystem::create_directories(pictures);
    game.Do("shot " + pictures + "/CrossPromo.png");
    EXPECT_EQ(
        Engine::ToJson(game.Do("native")),
        R"(["openPage https://noodles.test/","openStorePage test.kites","openPage https://noodles.test/"])");
}

}  // namespace
