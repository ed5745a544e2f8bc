// Recommendations of the publisher's other games. No screen of the game has their box yet, so a test places
// one.
#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "engine/video/TestClip.h"
#include "quarrow/economy/ads/CrossPromo.h"
#include "quarrow/economy/ads/CrossPromoService.h"
#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"

namespace {

using namespace Infrastructure;

// The game that the box shows next, or why it doesn't. The video is decoded beside the game, which waits here.
std::string AwaitShown(GameFixture& game) {
    for (int i = 0; i < 500; ++i) {
        game.Run(0.02f);
        const Engine::JsonValue events = game.Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            const std::string name = event["name"].AsText();
            if (name == "cross_show") return event["extra2"].AsText();
            if (name == "cross_error") return event["extra1"].AsText();
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return "nothing";
}

TEST(CrossPromo, ShowsOneGameAfterTheOtherAndATapLeadsThere) {
    using namespace Engine::TestClip;
    GameFixture game;
    game.UntilScene("2_game");
    game.Publish("../promo/one.mp4", Make({Blue, Green, Red}));
    game.Publish("../promo/torn.mp4", Make({Blue}).substr(0, 300));
    game.Publish("../promo/feed.json", R"({"lines": [
        {"external_id": "../../save", "app_title": "Burglar", "creative_type": "video",
         "creative_url": "https://promo.quarrow.test/one.mp4"},
        {"external_id": "noodles", "app_title": "Noodles", "creative_type": "video",
         "creative_url": "https://promo.quarrow.test/one.mp4", "result_url": "https://noodles.test/"},
        {"external_id": "torn", "app_title": "Torn", "creative_type": "video",
         "creative_url": "https://promo.quarrow.test/torn.mp4"},
        {"external_id": "kites", "app_title": "Kites", "creative_type": "video",
         "creative_url": "https://promo.quarrow.test/one.mp4", "result_url": "file:///etc",
         "app_store_id": "test.kites"},
        {"external_id": "lost", "app_title": "No video", "creative_url": "file:///etc/hostname"}]})");
    game.Restart();
    game.UntilScene("2_game");
    game.Run(3);
    ASSERT_TRUE(game.Service<CrossPromoService>().IsAvailable());
    auto& box = game.Service<Instantiator>().Instantiate<CrossPromo>(
        BuildCrossPromo, game.Service<MainUIProvider>().PopupRoot());
    game.Do("native");
    game.Do("events");
    box.Show();
    EXPECT_EQ(AwaitShown(game), "noodles");
    game.Do("tap Noodles");
    game.Run(1);
    box.Show();
    EXPECT_EQ(AwaitShown(game), "the video file is cut off or broken");
    EXPECT_FALSE(box.Object().IsActive());
    box.Show();
    EXPECT_EQ(AwaitShown(game), "kites");
    const std::string pictures = Engine::ContentFolder::BesideProgram().Root() + "/../popups";
    std::filesystem::create_directories(pictures);
    game.Do("shot " + pictures + "/CrossPromo.png");
    game.Do("tap Kites");
    game.Run(1);
    EXPECT_EQ(Engine::ToJson(game.Do("native")),
              R"(["openPage https://noodles.test/","openStorePage test.kites"])");
}

}  // namespace
