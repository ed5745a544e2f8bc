#include "BriskPlayer.h"

#include "engine/ui/Joystick.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TapLock.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/save/CloudSaveState.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/social/account/PlayerProfileData.h"
#include "quarrow/social/leaderboards/LeaderboardService.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"
#include "stand_ins/player/Player.h"
#include "stand_ins/publisher_sdk/Publisher.h"

using namespace Engine;
using namespace Infrastructure;
using Features::Economy::CurrencyType;
using Features::Economy::Transaction;
using Features::Economy::TransactionType;
using Features::Economy::Wallet;
using Infrastructure::PurchaseSystem::OfferId;
using Infrastructure::PurchaseSystem::PurchaseManager;
namespace Reason = Features::Economy::Reason;

namespace {

constexpr size_t StepsTold = 40;
constexpr int Hour = 3600;
constexpr int StepsOfALevel = 400;      // without a win
constexpr int StepsInAHurry = 100;      // then it begins to read
constexpr int LongestStart = 15 * 60;   // frames until the game has loaded
constexpr int LongestSilence = 270;     // frames in which nothing takes a tap, and no popup comes or goes
constexpr int LongestRescue = 15 * 60;  // the same, when something in the game is broken
constexpr double TimeToSee = 0.5;
constexpr double TimeToAct = 0.3;  // from a tap to what it does
constexpr double HurriedSeconds = 8;

// What leads on to the next level, the straightest ways first.
constexpr std::string_view WaysOn[] = {
    "/StartLevel/Play/Button", "/Start", "/Collect", "/Save", "/Close", "/Tray/Button", "/button_play"};

// What a player wants to reach before the end of a level, a day, a race and a season, and in the morning.
constexpr std::string_view Lures[] = {"ResurrectPopup/Content/Tray/Buy", "Mission", "Competition",
                                      "SeasonPass", "/StartLevel/Play/Button"};

size_t WayOn(const std::string& name) {
    return std::ranges::find_if(WaysOn, [&](std::string_view way) { return name.ends_with(way); }) - WaysOn;
}

std::map<std::string, std::string> Complete(std::map<std::string, std::string> tables,
                                            BriskPlayer::Levels levels) {
    tables.emplace("PublisherSdk", R"({"hasAds": true, "hasStore": true})");
    if (levels == BriskPlayer::Levels::Shipped) return tables;
    // The fixture's level for ever, at times as a hard one.
    tables.emplace("SemiUniqueLevelSequenceConfig", R"({"rules": []})");
    tables.emplace("LevelSequenceConfig",
                   R"({"rules": [{"n": 1, "id": "test"}], "fallbackLevel": [{"n": 1, "id": "test"}],
        "randomLevelsRules": [{"n": 1, "id": "test"}, {"n": 2, "id": "test", "ld": "Hard"}],
        "randomLevelsDifficultySequence": ["Default", "Default", "Hard"]})");
    return tables;
}

}  // namespace

BriskPlayer::BriskPlayer(uint64_t seed, Levels levels, std::map<std::string, std::string> tables)
    : expectsErrors(!tables.empty()),
      levels_(levels),
      game_(seed, {.things = {{TestLevel::Kind::StrawberrySmile, 6}, {TestLevel::Kind::Bomb, 2}},
                   .tasks = {TestLevel::Kind::StrawberrySmile},
                   .seconds = 40,
                   .tables = Complete(std::move(tables), levels),
                   .hasShippedTables = true,
                   .hasShippedLevels = levels == Levels::Shipped}),
      random_(seed) {
    Watch();
}

BriskPlayer::Errors::Errors() {
    before = Log::SetSink([this](LogLevel level, std::string_view text) {
        // Who buys the same again while the store still settles the first payment gets both.
        const bool isBoughtTwice = text.ends_with("already purchased!");
        if (level == LogLevel::Error && first.empty() && !isBoughtTwice) first = text;
        before(level, text);
    });
}

BriskPlayer::Errors::~Errors() {
    Log::SetSink(std::move(before));
}

void BriskPlayer::Play(int levels) {
    for (int goal = LevelNumber() + levels; LevelNumber() < goal;) {
        int level = LevelNumber();
        Step();
        Check();
        stepsInLevel_ = LevelNumber() == level ? stepsInLevel_ + 1 : 0;
        if (stepsInLevel_ > StepsOfALevel) Find(fmt::format("level {} can't be got over", level));
    }
    CheckPurchases();
}

void BriskPlayer::GoToLevel(int number) {
    Say(fmt::format("level {}", number));
    game_.Do(fmt::format("level {}", number));
    // It is saved, or a kill would lead back.
    game_.Do("pause");
    game_.Do("resume");
    Run(60);
}

void BriskPlayer::PlayOver(BriskEdge edge) {
    edge_ = edge;
    random_ = Random(random_.Next() + static_cast<uint64_t>(edge));
    // The phone's clock and the server's are never quite the same.
    serverAhead_ = random_.Range(-3.0f, 3.0f);
    game_.Game().Server()->MoveClock(serverAhead_);
    game_.UntilScene("2_game");
    if (Chance(0.5f)) game_.Do("coins 5000");
    GoToLevel(random_.Range(18, 40));
    Play(random_.Range(1, 3));
    if (edge == BriskEdge::race && Chance(0.5f)) WinRace();
    if (edge == BriskEdge::season && Chance(0.5f)) Buy(OfferId::qw_season_pass_offer);
    for (int steps = random_.Range(0, 12); steps > 0; --steps) {
        Step();
        Check();
    }
    if (edge == BriskEdge::night) {
        SpendNight();
    } else {
        Approach(edge);
    }

    pace_ = Pace::Hurried;
    for (double end = Now() + HurriedSeconds; Now() < end;) {
        const double before = Now();
        Step();
        Check();
        if (Now() < before) end = Now() + HurriedSeconds / 2;  // the program was started anew
    }
    pace_ = Pace::Calm;
    CheckWhatBegins();
    CheckPurchases();
}

void BriskPlayer::Approach(BriskEdge edge) {
    Scope& services = *game_.Game().Services();
    const float left = random_.Range(0.0f, 5.0f);
    while (!HasStarted()) Run(1);
    if (edge == BriskEdge::level) {
        while (!IsPlaying()) {
            Step();
            Check();
        }
        Say(fmt::format("waits until {:.1f} s of the level are left", left));
        game_.Do("stick 0 0");
        const auto& time = game_.Service<Features::Level::LevelTimeManager>();
        for (int frames = 0; IsPlaying() && time.SecondsLeft() > left; ++frames) {
            Run(1);
            if (frames > 300 * 60) Find("the level's time stands still");
        }
        game_.Do("stick off");
        return;
    }
    const double rest =
        edge == BriskEdge::day
            ? services.Resolve<TimeCyclesService>().TryGetCycleItemReadable(TimeCycleType::Daily)->TimeRest()
        : edge == BriskEdge::race
            ? services.Resolve<Features::Competition::CompetitionManager>().GetTimeRest()
            : services.Resolve<Features::SeasonPass::SeasonPassManager>().GetTimeRest();
    const double seconds = std::max(rest - left, 0.0);
    Say(fmt::format("pause for {:.0f} s, until {:.1f} s before the end", seconds, rest - seconds));
    game_.Do("pause");
    game_.Do(fmt::format("clock {}", seconds));
    game_.Do("resume");
}

void BriskPlayer::SpendNight() {
    while (!HasStarted()) Run(1);
    Scope& services = *game_.Game().Services();
    const double ends[] = {
        services.Resolve<TimeCyclesService>().TryGetCycleItemReadable(TimeCycleType::Daily)->TimeRest(),
        services.Resolve<Features::Missions::MissionManager>().GetTimeRest(),
        services.Resolve<Features::Competition::CompetitionManager>().GetTimeRest(),
        services.Resolve<Features::SeasonPass::SeasonPassManager>().GetTimeRest()};
    const double evening = ends[random_.Range(0, 4)] - static_cast<double>(Hour * random_.Range(0.2f, 4.0f));
    if (evening > 0) Sleep(static_cast<int>(evening));
    GoToAnyPlace();
    Sleep(static_cast<int>(Hour * random_.Range(5.0f, 11.0f)));
    if (Chance(0.3f)) CheckMorning();
}

void BriskPlayer::GoToAnyPlace() {
    auto popups = [this]() -> PopupService& { return game_.Game().Services()->Resolve<PopupService>(); };
    const std::pair<const char*, std::function<bool()>> places[] = {
        {"menu",
         [&] {
             return game_.Game().Services()->Resolve<SceneLoadController>().IsMetaSceneActive() &&
                    popups().IsScreenFree();
         }},
        {"popup", [&] { return popups().IsAnyOpened(); }},
        {"level", [this] { return IsPlaying(); }},
        {"won level", [&] { return popups().IsPopupOpened("LevelCompletePopup"); }}};
    const auto& [name, isThere] = places[Chance(0.4f) ? 0 : random_.Range(0, 4)];
    for (int steps = 0; steps < StepsOfALevel && !isThere(); ++steps) {
        Step();
        Check();
    }
    Say(fmt::format("leaves the game in a {}", name));
}

void BriskPlayer::CheckMorning() {
    constexpr int LongestLook = 6 * 60;
    Say("looks at the screen");
    Run(LongestLook);
    Scope& services = *game_.Game().Services();
    if (!services.Resolve<SceneLoadController>().IsMetaSceneActive() ||
        !services.Resolve<PopupService>().IsScreenFree() ||
        !services.Resolve<DateTimeService>().TryGetServerTime().isTrusted)
        return;
    if (std::string leftover = winnings_->FindLeftover(game_.Game().Server()->UtcNow(), "competition");
        !leftover.empty())
        Find("in the open menu " + leftover);
}

// With more points than anybody else can have.
void BriskPlayer::WinRace() {
    const auto& race = game_.Game().Services()->Resolve<Features::Competition::CompetitionManager>();
    if (!race.Is(Features::Competition::CStateType::InProgress) || race.GetTimeRest() < 60) return;
    Say("leads the race");
    game_.Do("server up");
    Run(3 * 60);  // it has logged in
    auto& boards = game_.Game().Services()->Resolve<Features::Social::LeaderboardService>();
    hasWonRace_ = game_.Await(boards.TryWriteRecordAsync("competition", 1'000'000, {}));
}

void BriskPlayer::CheckWhatBegins() {
    game_.Do("server up");
    game_.Do("store success");
    game_.Do("ads ready");
    Play(1);
    std::string leftover;
    for (int steps = 0; steps < StepsOfALevel; ++steps) {
        leftover = winnings_->FindLeftover(game_.Game().Server()->UtcNow());
        if (leftover.empty()) break;
        Step();
        Check();
    }
    if (!leftover.empty()) Find(leftover);
    Play(1);  // one may have been won already, before all had begun
    const Winnings before = *winnings_;
    Play(1);
    if (std::string kind = winnings_->FindUnmoved(before); !kind.empty())
        Find("a won level brought nothing to the " + kind);

    const auto isPrize = [](const auto& reward) {
        return reward.first.starts_with("competition") && reward.first.ends_with("server");
    };
    if (hasWonRace_ && std::ranges::none_of(rewards_, isPrize)) Find("the race's first prize never came");
    const auto profile =
        game_.Game().Services()->Resolve<Features::PlayerProfile::PlayerProfileController>().Profile();
    if (profile.frameId == "frame-gold" && !profile.goldProfileAvailable)
        Find("the golden frame outlasts the pass");
}

void BriskPlayer::Step() {
    const float haste = pace_ == Pace::Hurried ? 4 : pace_ == Pace::Usual ? 1 : 0;
    if (Chance(0.012f * haste)) return Leave(Chance(0.7f));
    if (Chance(0.02f * haste)) return PutAway();
    if (Chance(0.03f * haste)) return ChangeWorld();
    if (pace_ == Pace::Hurried && Chance(0.05f))
        return Buy(std::array{OfferId::qw_season_pass_offer, OfferId::qw_coins_gold_1,
                              OfferId::qw_best_deal_2}[static_cast<size_t>(random_.Range(0, 3))]);
    if (IsPlaying() && Chance(0.7f)) return PlayOn();
    Tap();
    if (IsSetOnIt()) Run(60);
    Linger(Chance(0.5f) ? 12 : 90);
}

void BriskPlayer::Tap() {
    if (lastTap_ && Chance(0.25f)) return TapAt(*lastTap_, "the same place");
    if (Chance(0.05f)) return Swipe();
    if (Chance(0.05f)) {
        Vec2 screen = game_.Game().GetUi().Screen();
        return TapAt({random_.Range(0.0f, screen.x), random_.Range(0.0f, screen.y)}, "anywhere");
    }
    std::vector<Target> targets = Seen();
    if (targets.empty()) return Run(random_.Range(1, 30));
    const Target& target = Choose(targets);
    TapAt(target.place, target.name);
}

void BriskPlayer::TapAt(Vec2 place, const std::string& name) {
    float height = game_.Game().GetUi().Screen().y;
    Say(fmt::format("tap {:.0f} {:.0f}  # {}", place.x, height - place.y, name));
    lastTouch_ = Now();
    game_.Do(fmt::format("tap {} {}", place.x, height - place.y));
    lastTap_ = place;
    if (name.find("/Advertisement/") != std::string::npos) viewChanged_ = Now();  // what it covered is back
}

void BriskPlayer::Swipe() {
    Vec2 screen = game_.Game().GetUi().Screen();
    Vec2 from(random_.Range(0.0f, screen.x), random_.Range(0.0f, screen.y));
    Vec2 to = from + Vec2(random_.Range(-150.0f, 150.0f), random_.Range(-150.0f, 150.0f));
    std::string drag = fmt::format("drag {:.0f} {:.0f} {:.0f} {:.0f} {:.1f}", from.x, from.y, to.x, to.y,
                                   random_.Range(0.1f, 0.8f));
    Say(drag);
    lastTouch_ = Now();
    game_.Do(drag);
}

const BriskPlayer::Target& BriskPlayer::Choose(const std::vector<Target>& targets) {
    std::vector<const Target*> forward;
    for (const Target& target : targets) {
        if (pace_ == Pace::Hurried &&
            target.name.find(Lures[static_cast<size_t>(*edge_)]) != std::string::npos && Chance(0.3f))
            return target;
        const bool isForTheLevel =
            target.name.find("/PreBoostersPopup/Content/Tray/Group/") != std::string::npos;
        if (isForTheLevel && Chance(0.25f)) return target;
        if (WayOn(target.name) < std::size(WaysOn)) forward.push_back(&target);
    }
    if (!forward.empty() && Chance(IsSetOnIt() ? 0.8f : 0.5f)) {
        if (IsSetOnIt())
            return **std::ranges::min_element(forward, {}, [](auto* way) { return WayOn(way->name); });
        return *forward[static_cast<size_t>(random_.Range(0, static_cast<int>(forward.size())))];
    }
    return targets[static_cast<size_t>(random_.Range(0, static_cast<int>(targets.size())))];
}

// A control that is switched off hands its taps on to the next listener above.
Selectable* BriskPlayer::ControlAt(Vec2 place) {
    for (SceneObject* object = game_.Game().GetUi().HitTest(place); object; object = object->Parent()) {
        if (auto* control = object->Find<Selectable>(); control && control->Enabled()) return control;
    }
    return nullptr;
}

std::vector<BriskPlayer::Target> BriskPlayer::Seen() {
    std::vector<Target> seen;
    Rect screen({0, 0}, game_.Game().GetUi().Screen());
    for (SceneObject* root : game_.Game().GetWorld().Roots()) {
        for (auto* control : root->FindAllBelow<Selectable>()) {
            if (!control->Enabled() || !control->IsInteractable()) continue;
            Vec2 place = control->Object().Rectangle().WorldRect().Center();
            if (!screen.Contains(place)) continue;
            if (ControlAt(place) == control) seen.push_back({control, control->Object().Path(), place});
        }
    }
    return seen;
}

void BriskPlayer::PlayOn() {
    if (levels_ == Levels::Shipped && Chance(IsSetOnIt() ? 0.5f : 0.85f))
        return Steer(Chance(0.5f) ? random_.Range(0.1f, 3.0f) : random_.Range(3.0f, 30.0f));
    float turn = random_.Range(0.0f, 6.28f);
    Say("steers");
    game_.Do(fmt::format("stick {} {}", std::cos(turn), std::sin(turn)));
    Linger(60);
    if (Chance(0.9f)) game_.Do("stick off");
    if (!IsPlaying()) return;
    if (pace_ == Pace::Hurried && Chance(0.5f)) return Feed();
    if (Chance(0.4f)) {
        int left = Chance(0.7f) ? 0 : 2;
        Say(fmt::format("eats all but {}", left));
        game_.EatTasks(left);
    } else if (Chance(0.25f)) {
        Say("eats a bomb");
        for (auto* item : game_.Service<Features::LevelConfiguration::LevelCreateManager>().GetItems()) {
            if (item->Type() != TestLevel::Kind::Bomb || item->IsCollected()) continue;
            game_.Service<Features::Events::CollectItemEvent>().Execute(item);
            break;
        }
    } else if (Chance(0.1f)) {
        Say("lets the time run out");
        for (int seconds = 0; seconds < 300 && IsPlaying(); ++seconds) Run(60);
    }
}

void BriskPlayer::Feed() {
    using Features::Level::CollectableItem;
    std::map<Features::Level::CollectableType, CollectableItem*> kinds;
    for (SceneObject* root : game_.Game().GetWorld().Roots()) {
        for (auto* item : root->FindAllBelow<CollectableItem>())
            if (item->IsActive() && !item->IsCollected()) kinds[item->Type()] = item;
    }
    if (kinds.empty()) return;
    const auto [type, item] = *std::next(kinds.begin(), random_.Range(0, static_cast<int>(kinds.size())));
    Say(fmt::format("lets a {} fall in", EnumName(type)));
    item->SetPositionAndRotation(
        game_.Service<Features::Level::CharacterManager>().GetPosition() + Vec3(0, 1, 0), NoRotation);
    Linger(30);
}

void BriskPlayer::Buy(OfferId offer) {
    while (!HasStarted()) Run(1);
    Say(fmt::format("buys {}", EnumName(offer)));
    lastTouch_ = 0;  // willingly
    game_.Game().Services()->Resolve<PurchaseManager>().InitiatePurchase(
        offer, PurchaseSystem::OpeningMethod::Yourself, "hurry");
    Linger(12);
}

void BriskPlayer::Steer(float seconds) {
    constexpr float Frame = 1 / 60.0f;
    Say(fmt::format("plays for {:.1f} s", seconds));
    StandIns::Player player(SceneScope::Running().back()->Services(), random_.Next(),
                            StandIns::Manner::Person(0.5f));
    for (; seconds > 0 && IsPlaying(); seconds -= Frame) {
        player.Tick(Frame);
        game_.Game().RunFrame(Frame);
    }
    if (seconds > 0 && Chance(0.5f)) Swipe();
}

void BriskPlayer::PutAway() {
    const auto& lives = game_.Game().Services()->Resolve<Features::Economy::LifeController>();
    // The server keeps the letter with a prize for a month.
    const int choice = random_.Range(0, pace_ == Pace::Hurried ? 6 : hasWonRace_ ? 8 : 9);
    const int seconds =
        std::array{1,    1,         7,         100,           lives.GetUpdateData().secondsLeft + 10,
                   Hour, 10 * Hour, 70 * Hour, 40 * 24 * Hour}[static_cast<size_t>(choice)];
    Sleep(seconds);
}

void BriskPlayer::Sleep(int seconds) {
    Say(fmt::format("pause for {} s", seconds));
    game_.Do("pause");
    ledger_.coins = {game_.Game().Services()->Resolve<Wallet>().GetCount(CurrencyType::Coins)};
    game_.Do(fmt::format("clock {}", seconds));
    // What is paid for is safe for a day without the server. In so long a time it was there, and the game looks
    // for it once a minute.
    const bool isBack = seconds > Hour && std::exchange(isOffline_, false);
    if (isBack) game_.Do("server up");
    game_.Do("resume");
    if (isBack) Run(70 * 60);
}

void BriskPlayer::ChangeWorld() {
    auto any = [this](std::initializer_list<const char*> moods) {
        return *(moods.begin() + random_.Range(0, static_cast<int>(moods.size())));
    };
    const std::string change = any({"store deliver", "store ", "store ", "ads ", "server "});
    std::string mood;
    if (change == "store ") {
        game_.Game().Publisher().store.HaveWhims(random_.Next());
        mood = any(
            {"success", "cancel", "pending", "error", "network", "late", "twice", "unconfirmed", "silent"});
    } else if (change == "ads ") {
        mood = any({"ready", "none", "closed", "rewarded", "rewarded"});
    } else if (change == "server ") {
        mood = any({"delay 0.3", "delay 0.3", "delay 3", "down", "refuse", "up"});
    }
    Say(change + mood);
    game_.Do(change + mood);
    if (change == "server ") isOffline_ = mood == "down" || mood == "refuse";
}

bool BriskPlayer::HasCopy() {
    Scope* services = game_.Game().Services();
    return services && services->Resolve<SaveStorage>().IsInitialized() &&
           services->Resolve<SaveStorage>()
               .GetProgress()
               .cloudSaveState.Open<Features::Social::CloudSaveState>()
               .isDownloaded;
}

void BriskPlayer::Reinstall() {
    Say("installs the game anew");
    watching_.Clear();
    game_.Reinstall(true);
    game_.Do("server up");
    isOffline_ = false;
    for (int i = 0; i < LongestStart && !HasCopy(); ++i) game_.Do("frames 1");
    winnings_.reset();
    rewards_.clear();
    Watch();
    ledger_.coins.push_back(0);  // killed before its first save, it begins anew
}

void BriskPlayer::Leave(bool isKilled) {
    if (isKilled && !edge_ && Chance(0.2f) && HasCopy()) return Reinstall();
    // Mostly by the phone, which needs the room for something else.
    const bool isPaused = isKilled && Chance(0.5f);
    if (isPaused) {
        Say("pause");
        game_.Do("pause");
    }
    const int things = CountThings();
    Say(isKilled ? "is killed" : "quits");
    ledger_.coins.push_back(game_.Game().Services()->Resolve<Wallet>().GetCount(CurrencyType::Coins));
    std::vector<int> coins = isKilled ? ledger_.coins : std::vector{ledger_.coins.back()};
    watching_.Clear();
    game_.Restart(isKilled);
    isOffline_ = false;
    if (serverAhead_ != 0) game_.Game().Server()->MoveClock(serverAhead_);
    Watch();
    int now = ledger_.balances[static_cast<int>(CurrencyType::Coins)];
    // What was spent since the last save may come back; what was earned is always saved.
    if (std::ranges::count(coins, now) == 0 || now < coins.back())
        Find(fmt::format("{} coins after a restart, {} before it", now, coins.back()));
    if (!isPaused || things < 0 || expectsErrors) return;
    game_.UntilScene("2_game");
    // A level whose list was eaten is won by now.
    if (CountThings() >= 0 && CountThings() != things)
        Find(fmt::format("{} things on the table after a restart, {} before it", CountThings(), things));
}

void BriskPlayer::Watch() {
    for (int i = 0; i < LongestStart; ++i) {
        Scope* services = game_.Game().Services();
        if (services && services->Resolve<SaveStorage>().IsInitialized()) break;
        game_.Do("frames 1");
    }
    Scope& services = *game_.Game().Services();
    program_ = SceneScope::Running().front();
    auto& wallet = services.Resolve<Wallet>();
    ledger_ = {};
    for (CurrencyType type : {CurrencyType::Coins, CurrencyType::Life})
        ledger_.balances[static_cast<int>(type)] = wallet.GetCount(type);
    ledger_.coins = {wallet.GetCount(CurrencyType::Coins)};
    watching_ += wallet.OnChange.Subscribe([this](const Transaction& transaction) { Book(transaction); });
    watching_ +=
        services.Resolve<PopupService>().OnChangeState.Subscribe([this](PopupBase&, PopupState state) {
            openings_ += state == PopupState::BeginOpen;
            if (state == PopupState::BeginOpen || state == PopupState::Closed) viewChanged_ = Now();
        });
    watching_ += game_.Game().Publisher().OnAnalytics.Subscribe([this](const std::string& event) {
        if (event.find("iap_attempt") != std::string::npos) CheckWill("the store was asked for money");
        BookReward(event);
    });
    Follow();
    viewChanged_ = 0;
    watching_ += services.Resolve<SceneLoadController>().OnProcessFinish.Subscribe(
        [this](const std::string&, SceneLoadMode) {
            ledger_.livesLost = 0;
            ledger_.isNewScene = true;
        });
}

void BriskPlayer::WatchLevel(Scope& services) {
    if (!services.TryResolve<Features::Events::CollectItemEvent>()) return;
    ledger_.level = {};
    watching_ += services.Resolve<Features::Events::CollectItemEvent>().Subscribe([this](const auto* item) {
        const auto& things = game_.Service<Features::LevelConfiguration::LevelCreateManager>().GetItems();
        ledger_.level.bites += static_cast<int>(std::ranges::count(things, item));
        const double now = game_.Game().Clock().Time();
        // The bite kills first, and is told of then.
        if (item->Type() == TestLevel::Kind::Bomb && ledger_.level.died == now) ledger_.level.isBomb = true;
        if (item->Type() == TestLevel::Kind::BonusClock) ledger_.level.clockEaten = now;
    });
    watching_ += services.Resolve<Features::Level::LevelTaskManager>().OnListEaten.Subscribe(
        [this] { ledger_.level.listEaten = game_.Game().Server()->UtcNow(); });
    watching_ += services.Resolve<Features::Events::SecondChanceEvent>().Subscribe([this](bool isDying) {
        (isDying ? ledger_.level.died : ledger_.level.revived) = game_.Game().Clock().Time();
    });
}

void BriskPlayer::CheckDeath() {
    LevelMoments& level = ledger_.level;
    const double death = std::exchange(level.died, Never);
    if (death == Never) return;
    const bool isBomb = std::exchange(level.isBomb, false);
    if (isBomb && death - level.revived < 0.5)
        trouble_ = fmt::format("a bomb killed {:.2f} s after a second chance", death - level.revived);
    if (!isBomb && death > level.clockEaten && death < level.clockEaten + 5)
        trouble_ = fmt::format("the time was up {:.2f} s after a clock was eaten", death - level.clockEaten);
}

// -1 without a level that would go on after a restart.
int BriskPlayer::CountThings() {
    const auto& session = game_.Game().Services()->Resolve<Features::Level::LevelSessionStateService>();
    const auto* table = SceneScope::Running()
                            .back()
                            ->Services()
                            .TryResolve<Features::LevelConfiguration::LevelCreateManager>();
    if (!table || !session.IsGameLevelInProcess()) return -1;
    return static_cast<int>(table->GetItems().size()) - ledger_.level.bites;
}

void BriskPlayer::CheckLives(Scope& services) {
    const auto& lives = services.Resolve<Features::Economy::LifeController>();
    const auto [isFull, secondsLeft] = lives.GetUpdateData();
    const DateTime now = game_.Game().MovableClock()->UtcNow();
    auto& [count, due, frames, wait] = ledger_.nextLife;
    if (isFull || std::exchange(count, lives.LifeAmount()) != lives.LifeAmount()) frames = wait = 0;
    // It is reckoned, and looked for, once a second, and the server's clock may put it off.
    if (++frames < 90) due = now.AddSeconds(secondsLeft + 2 * std::abs(serverAhead_));
    if (now > due && ++wait > 90) trouble_ = fmt::format("the next life was due {:.0f} s ago", now - due);
}

// Each step of an event pays once.
void BriskPlayer::BookReward(const std::string& event) {
    if (expectsErrors) return;
    const JsonValue told = JsonValue::Parse(event);
    const JsonNode call(told);
    const std::string name = call.Has("name") ? call["name"].AsText() : "";
    if (!name.ends_with("_claimed") && !name.ends_with("_purchased") && !name.ends_with("_received") &&
        !name.ends_with("_collected"))
        return;
    for (const Winnings::Event& of : CountWinnings().events) {
        if (!name.starts_with(of.name)) continue;
        std::string reward = fmt::format("{} {} of {}", name, call["number2"].AsInt(), of.end.ToIso8601());
        for (const char* track : {"premium", "server"})
            if (call["extra1"].AsText().find(track) != std::string::npos) reward += std::string(", ") + track;
        Say("is given " + reward);
        if (++rewards_[reward] > 1) trouble_ = "given twice: " + reward;
    }
}

int BriskPlayer::CountRewards(std::string_view kind) const {
    return static_cast<int>(std::ranges::count_if(
        rewards_, [kind](const auto& reward) { return reward.first.starts_with(kind); }));
}

Winnings BriskPlayer::CountWinnings() {
    return Winnings::Of(*game_.Game().Services(),
                        [this](std::string_view kind) { return CountRewards(kind); });
}

void BriskPlayer::Follow() {
    if (expectsErrors || !HasStarted()) return;
    Scope* services = game_.Game().Services();
    if (std::exchange(ledger_.isNewScene, false)) WatchLevel(SceneScope::Running().back()->Services());
    CheckDeath();
    CheckLives(*services);
    Winnings now = CountWinnings();
    if (winnings_ && trouble_.empty()) trouble_ = now.FindLoss(*winnings_, game_.Game().Server()->UtcNow());
    if (winnings_ && trouble_.empty() && now.level > winnings_->level) CheckWin(now);
    winnings_ = std::move(now);
}

void BriskPlayer::CheckWin(const Winnings& now) {
    // So long may it take until the end is noticed.
    constexpr double Accuracy = 5;
    if (!game_.Game().Services()->Resolve<DateTimeService>().TryGetServerTime().isTrusted) return;
    const DateTime won = ledger_.level.listEaten.value_or(game_.Game().Server()->UtcNow());
    const DateTime time = won.AddSeconds(-Accuracy);
    if (std::string leftover = now.FindLeftover(time, "competition"); !leftover.empty())
        trouble_ = "a level was won for nothing: " + leftover;
}

void BriskPlayer::Book(const Transaction& transaction) {
    if (transaction.result != Features::Economy::TransactionResult::Success) return;
    int& balance = ledger_.balances[static_cast<int>(transaction.currency)];
    bool isPrice = transaction.action == TransactionType::Subtract;
    if (transaction.action == TransactionType::Set) balance = transaction.amount;
    if (transaction.action == TransactionType::Add)
        balance =
            static_cast<int>(std::min<int64_t>(int64_t{balance} + transaction.amount, transaction.total));
    if (isPrice) balance -= transaction.amount;
    if (transaction.currency == CurrencyType::Coins) ledger_.coins.push_back(balance);

    if (isPrice) CheckWill("paid for " + transaction.reason);
    // Each price has a popup of its own that asked for it.
    if (isPrice && transaction.reason == Reason::Out::LifeOut) {
        if (++ledger_.livesLost > 1) trouble_ = "a level took two lives";
    } else if (isPrice) {
        auto [last, isFirst] = ledger_.openings.emplace(transaction.reason, -1);
        if (last->second == openings_) trouble_ = "paid twice: " + transaction.reason;
        last->second = openings_;
    }
    if (transaction.reason == Reason::In::LevelComplete) {
        if (ledger_.livesLost > 0) trouble_ = "a level that took a life was won";
        int level = LevelNumber();
        if (level == ledger_.rewardedLevel) trouble_ = fmt::format("level {} paid twice", level);
        ledger_.rewardedLevel = level;
    }
}

void BriskPlayer::CheckWill(const std::string& what) {
    if (lastTouch_ - viewChanged_ < TimeToSee && lastTouch_ >= viewChanged_ && Now() - lastTouch_ < TimeToAct)
        trouble_ =
            fmt::format("{} by a tap {:.2f} s after the view had changed", what, lastTouch_ - viewChanged_);
}

void BriskPlayer::Check() {
    auto isAnswering = [](const Target& target) { return !TapLock::Covers(target.control->Object()); };
    double view = viewChanged_;
    for (int silence = 0; std::ranges::none_of(Seen(), isAnswering) && !IsPlaying(); silence += 10) {
        const auto* purchases = game_.Game().Services()->TryResolve<PurchaseManager>();
        const bool isStoreAwaited = purchases && purchases->IsWaiting();
        if (std::exchange(view, viewChanged_) != viewChanged_ || isStoreAwaited) silence = 0;
        if (silence > (expectsErrors ? LongestRescue : LongestSilence))
            Find("nothing on the screen takes a tap");
        Run(10);
    }
    // Another saved game was chosen, or this one got what was paid for in the other.
    if (!program_) {
        watching_.Clear();
        Watch();
    }
    if (!trouble_.empty()) Find(trouble_);
    if (!errors_.first.empty() && !expectsErrors) Find("an error was logged: " + errors_.first);
    const auto& wallet = game_.Game().Services()->Resolve<Wallet>();
    for (auto [type, balance] : ledger_.balances) {
        int held = wallet.GetCount(static_cast<CurrencyType>(type));
        if (held != balance)
            Find(fmt::format("{} {} in the wallet, {} were booked", held,
                             EnumName(static_cast<CurrencyType>(type)), balance));
    }
}

void BriskPlayer::CheckPurchases() {
    using namespace PurchaseSystem;
    StandIns::StandInStore& store = game_.Game().Publisher().store;
    game_.Do("server up");
    game_.Do("store success");
    auto offers = [this] { return game_.Game().Services()->TryResolve<PurchaseOfferContainer>(); };
    if (!offers()) return;  // a test has taken the shop away
    for (int seconds = 0; store.IsAnythingWaiting() && seconds < 60; ++seconds) {
        // Whose game it is has to be settled first.
        if (game_.Game().Services()->Resolve<PopupService>().IsPopupOpened("CloudSavePopup"))
            game_.Do("tap KeepHere");
        game_.Do("store deliver");
        Run(60);
    }
    for (const auto& [product, paid] : store.Paid()) {
        const OfferId id = *EnumFromName<OfferId>(product);
        auto given = std::ranges::count(offers()->State().purchasedInAppDataList, id,
                                        &PurchasedInAppData::inAppOfferId);
        const InAppData* offer = offers()->FindPurchasable(id);
        if (id == OfferId::qw_season_pass_offer) {
            // It is forgotten with its season, and a second one waits for the next.
            if (!edge_ || store.IsAnythingWaiting()) continue;
            given = CountRewards("season_pass_purchased");
        } else if (!offer || offer->productType != TNProductType::Consumable) {
            continue;  // what is owned for good comes once
        }
        if (given != paid) Find(fmt::format("{} was paid {} times and given {} times", product, paid, given));
    }
}

bool BriskPlayer::IsSetOnIt() const {
    return stepsInLevel_ > StepsInAHurry;
}

bool BriskPlayer::HasStarted() {
    Scope* services = game_.Game().Services();
    return services && !services->Resolve<SceneLoadController>().GetActiveSceneName().empty();
}

bool BriskPlayer::IsPlaying() {
    UiSystem& ui = game_.Game().GetUi();
    const SceneObject* touched = ui.HitTest(ui.Screen() / 2.0f);
    return touched && touched->FindAbove<Joystick>();
}

double BriskPlayer::Now() {
    return game_.Game().Clock().UnscaledTime();
}

int BriskPlayer::LevelNumber() {
    return game_.Game().Services()->Resolve<Features::Level::LevelService>().CurrentLevelNumber();
}

void BriskPlayer::Run(int frames) {
    for (; frames > 0; --frames) {
        game_.Do("frames 1");
        Follow();
    }
}

void BriskPlayer::Linger(float mostFrames) {
    Run(static_cast<int>(random_.Range(0.0f, pace_ == Pace::Hurried ? mostFrames / 10 : mostFrames)));
}

void BriskPlayer::Say(std::string step) {
    step = fmt::format("{:.2f} level {}: {}", game_.Game().Clock().UnscaledTime(), LevelNumber(), step);
    if (onStep) onStep(step);
    steps_.push_back(std::move(step));
    if (steps_.size() > StepsTold) steps_.pop_front();
}

void BriskPlayer::Find(const std::string& what) {
    JsonValue state = game_.Do("state");
    auto textOf = [&](const char* name) { return state[name].IsNull() ? "none" : state[name].AsText(); };
    std::string story = fmt::format(
        "{}; scene {}, tutorial {}, load screen {}, popups", what, textOf("scene"), textOf("tutorial"),
        game_.Game().Services()->Resolve<LoadScreenUI>().IsOpened() ? "up" : "down");
    for (size_t i = 0; i < state["popups"].Size(); ++i)
        story += " " + std::string(state["popups"][i].AsText());
    story += "\n";
    for (const std::string& step : steps_) story += "    " + step + "\n";
    throw Finding(story);
}
