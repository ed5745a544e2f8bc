// Every popup of the game, opened in the running game as it is: one that is added to the asset list is
// covered from that day. Their pictures stand in the folder popups beside the test program, to be looked at.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <regex>
#include <set>

#include "GameFixture.h"
#include "engine/base/Log.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Selectable.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/wallet/CurrencyConfig.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"
#include "quarrow/toolkit/assets/SpriteAtlasService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/CostlyButton.h"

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

// Follows what comes into view, to find what goes again and comes a second time: two animations then show the
// same part.
class Entrance {
public:
    void Look(const Engine::SceneObject& part) {
        const auto* group = part.Find<Engine::CanvasGroup>();
        const bool isHidden = !part.IsActive() || (group && group->Alpha() <= 0);
        const float shown = isHidden ? 0 : part.GetTransform().LocalScale().x;
        Sight& sight = parts_[&part];
        if (shown > sight.most) sight.most = sight.leastSince = shown;
        sight.leastSince = std::min(sight.leastSince, shown);
        if (sight.leastSince < sight.most * 0.85f && shown > sight.leastSince + 0.1f)
            twice_.insert(part.Path());
        for (const Engine::SceneObject* child : part.Children()) Look(*child);
    }
    const std::set<std::string>& SeenTwice() const { return twice_; }

private:
    struct Sight {
        float most = 0, leastSince = 0;
    };
    std::map<const Engine::SceneObject*, Sight> parts_;
    std::set<std::string> twice_;
};

// The menu of a player on that level, once all that opens by itself has been closed.
void OpenMenu(GameFixture& game, int level) {
    game.UntilScene("1_meta");
    game.Do(fmt::format("level {}", level));
    game.Run(1);
    game.UntilScene("1_meta");
    for (int i = 0; i < 8; ++i) {
        game.Run(4);
        game.Service<PopupService>().CloseActivePopups();
    }
}
constexpr const char* MenuFromTheStart = R"({"datas": [{"unlockLevelNumber": 1}]})";

TEST(EveryPopup, OpensAndClosesInTheRunningGame) {
    // High enough for every feature to have something to show.
    GameFixture game(1, {.tables = {{"PublisherSdk", R"({"hasStore": true})"},
                                    {"MainMenuUnlockConfig", MenuFromTheStart}}});
    OpenMenu(game, 30);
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
        Entrance entrance;
        for (int frame = 0; frame < 60; ++frame) {
            game.Do("frames 1");
            if (popup) entrance.Look(popup->Object());
        }
        EXPECT_THAT(entrance.SeenTwice(), testing::IsEmpty());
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

// Taps every button that opens a popup, and those in that popup, once and then twice on the same place.
class DoubleTapper {
public:
    // `home` leads back to where it begins.
    DoubleTapper(GameFixture& game, std::string home) : game_(game), home_(std::move(home)) {}

    // How many such places there were.
    size_t TryAll() {
        TryFrom({});
        Reach({});
        return tried_.size();
    }

private:
    using Way = std::vector<Engine::Vec2>;  // places to tap, one after another

    void Tap(Engine::Vec2 place) {
        game_.Do(fmt::format("tap {} {}", place.x, game_.Game().GetUi().Screen().y - place.y));
    }
    void Reach(const Way& way) {
        // Nothing is bought or watched to its end.
        game_.Do("store cancel");
        game_.Do("ads closed");
        game_.Service<PopupService>().CloseActivePopups();
        game_.Run(0.1f);
        game_.Do(home_);
        game_.Run(0.5f);
        for (Engine::Vec2 place : way) {
            Tap(place);
            game_.Run(1.5f);
        }
    }
    std::string Top() {
        const Engine::JsonValue state = game_.Do("state");
        const Engine::JsonNode popups = Engine::JsonNode(state)["popups"];
        return popups.Size() == 0 ? "" : std::string(popups[popups.Size() - 1].AsText());
    }
    // What two taps have led to, or one when there is no time between them.
    std::string After(const Way& way, Engine::Vec2 place, float secondsBetween) {
        Reach(way);
        game_.Do("events");
        Tap(place);
        if (secondsBetween > 0) {
            game_.Run(secondsBetween);
            Tap(place);
        }
        game_.Run(1.5f);
        const Engine::JsonValue state = game_.Do("state"), events = game_.Do("events");
        std::string outcome;
        for (const char* what : {"scene", "popups", "balances", "boosters"})
            outcome += Engine::JsonNode(state)[what].ToJson() + " ";
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (event.Has("name") && event["name"].AsText() == "iap_attempt")
                outcome += "buys " + event["tag"].AsText();
        }
        return outcome;
    }
    // In the middle of each button, at its top and at its foot: they rarely lie exactly over each other.
    std::map<std::string, Engine::Vec2> Places() {
        std::map<std::string, Engine::Vec2> places;
        for (Engine::SceneObject* root : game_.Game().GetWorld().Roots()) {
            for (Engine::Button* button : root->FindAllBelow<Engine::Button>()) {
                if (!button->IsActiveAndEnabled() || !button->IsInteractable() ||
                    (button->Find<CostlyButton>() && button->Object().FindAbove<PopupBase>()))
                    continue;
                const Engine::Rect face = button->GetRectTransform().WorldRect();
                for (int percent : {15, 50, 85}) {
                    const Engine::Vec2 place =
                        face.min + face.size * Engine::Vec2(0.5f, static_cast<float>(percent) / 100);
                    const Engine::SceneObject* hit = game_.Game().GetUi().HitTest(place);
                    if (hit && hit->FindAbove<Engine::Button>() == button)
                        places[fmt::format("{} at {} %", button->Object().Path(), percent)] = place;
                }
            }
        }
        return places;
    }
    void TryFrom(const Way& way) {
        Reach(way);
        const std::string before = Top();
        for (const auto& [name, place] : Places()) {
            const std::string once = After(way, place, 0);
            const std::string opened = Top();
            if (opened.empty() || opened == before || !tried_.insert(name).second) continue;
            if (After(way, place, 0) != once) continue;  // a gift, which comes only once
            for (float seconds : {0.1f, 0.25f, 0.4f})
                EXPECT_EQ(After(way, place, seconds), once) << name << ", " << seconds << " s apart";
            if (way.size() == 2) continue;
            Way further = way;
            further.push_back(place);
            TryFrom(further);
        }
    }

    GameFixture& game_;
    std::string home_;
    std::set<std::string> tried_;
};

TEST(EveryPopup, ASecondTapOnOnePlaceDoesNothingMore) {
    // No boosters in stock: their slots sell some.
    std::string boosters = Engine::ContentFolder::BesideProgram().ReadText("tables/BoosterConfig.json");
    boosters = std::regex_replace(boosters, std::regex("\"startCount\": \\d+"), "\"startCount\": 0");
    boosters = std::regex_replace(boosters, std::regex("\"unlockLevel\": \\d+"), "\"unlockLevel\": 1");
    GameFixture game(1, {.seconds = 3600,
                         .tables = {{"PublisherSdk", R"({"hasAds": true, "hasStore": true})"},
                                    {"BoosterConfig", boosters},
                                    {"MainMenuUnlockConfig", MenuFromTheStart}}});
    OpenMenu(game, 30);
    EXPECT_GT(DoubleTapper(game, "tap button_play").TryAll(), 50u);
    OpenMenu(game, 2);
    game.Do("tap StartLevel/Play/Button");
    game.Do("until popup PreBoostersPopup");
    game.Do("tap Start");
    game.UntilScene("2_game");
    game.Run(1);
    game.Do("stick 0 0");
    EXPECT_GT(DoubleTapper(game, "stick off").TryAll(), 10u);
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
