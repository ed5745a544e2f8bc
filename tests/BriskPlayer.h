// A player in a hurry: taps all that it sees at any moment, often twice, and on what is just leaving; puts
// the phone away, is killed and comes back. New to the game, which has its shipped tables and tutorials, and either
// its shipped levels or small ones, which are over sooner. At times its store, advertisements and server fail, come
// late or don't answer.
//
//     BriskPlayer player(seed);
//     player.Play(20);    // levels; throws Finding with the last steps
//
//     player.PlayOver(BriskEdge::day);    // a round that begins in the day's last seconds
//     player.PlayOver(BriskEdge::night);  // or one in which the phone sleeps over the end of something
//
// After every step something on the screen must answer a tap, nothing may be paid or given up by a tap on what has
// only just appeared, and the wallet must hold what was earned less what was spent, each price paid once; in the end
// each payment in the store has brought its goods once. What was won stays, also when the game is killed, until its
// event is over and has paid (BriskPlayerWinnings.h). With the shipped tables no error is logged. The same seed takes
// the same steps.
#pragma once

#include <deque>
#include <functional>
#include <string>

#include "BriskPlayerWinnings.h"
#include "GameFixture.h"
#include "engine/base/Enum.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "quarrow/words/OfferWords.h"

namespace Engine {
class Selectable;
}
namespace Features::Economy {
struct Transaction;
}

// What ends while the player is in the greatest hurry, or just before: in the night the game lies where it was left.
ENGINE_ENUM(BriskEdge, uint8_t, level, day, race, season, night);

struct Finding : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class BriskPlayer {
public:
    enum class Levels : uint8_t { Small, Shipped };
    // With further configuration tables by class name.
    explicit BriskPlayer(uint64_t seed, Levels levels = Levels::Small,
                         std::map<std::string, std::string> tables = {});

    void Play(int levels);
    void GoToLevel(int number);
    void PlayOver(BriskEdge edge);
    // With other tables than the shipped ones, or with something broken on purpose.
    bool expectsErrors;
    // Told before each step, for a log that a crash leaves behind.
    std::function<void(const std::string& step)> onStep;

private:
    // Something to tap, and where.
    struct Target {
        Engine::Selectable* control;
        std::string name;
        Engine::Vec2 place;
    };
    // In game time.
    static constexpr double Never = -100;
    struct LevelMoments {
        double died = Never, revived = Never, clockEaten = Never;
        bool isBomb = false;
        int bites = 0;
        std::optional<Engine::DateTime> listEaten;  // then the level was won, whenever that is shown
    };
    // What the wallet was seen to do since the program started.
    struct Ledger {
        std::map<int, int> balances;          // by currency
        std::map<std::string, int> openings;  // popups that had opened when this was last paid for
        std::vector<int> coins;               // each balance since the last save
        int rewardedLevel = 0;
        int livesLost = 0;  // in this level
        bool isNewScene = true;
        LevelMoments level;
        struct {
            int count = 0;
            Engine::DateTime due;
            int frames = 0, wait = 0;  // since the last one, and since it was due
        } nextLife;
    };

    // The first error in the log.
    struct Errors {
        Errors();
        ~Errors();
        std::string first;
        Engine::Log::Sink before;
    };

    void Step();
    void Tap();
    void TapAt(Engine::Vec2 place, const std::string& name);
    // A finger that scrolls, or still steers.
    void Swipe();
    void PlayOn();
    // A thing of any kind falls into the hole.
    void Feed();
    void Buy(Infrastructure::PurchaseSystem::OfferId offer);
    // As a person does who looks where to go.
    void Steer(float seconds);
    void PutAway();
    void Sleep(int seconds);
    // Another mood of the store, of the next advertisement or of the server.
    void ChangeWorld();
    void Leave(bool isKilled);
    // All that lay on the phone is gone; the game comes back from the cloud.
    void Reinstall();
    // The cloud gets one as soon as it is settled whose game this is.
    bool HasCopy();

    // Until a few seconds before the end.
    void Approach(BriskEdge edge);
    void WinRace();
    // From the evening before the end of a day, an event, a race or a season until the next morning.
    void SpendNight();
    // Plays on until the menu, a popup, a level or a won level is open.
    void GoToAnyPlace();
    // A menu that is only looked at shows what runs today.
    void CheckMorning();

    // Once all is quiet again, what was to begin has begun, and a level counts everywhere.
    void CheckWhatBegins();

    Engine::Selectable* ControlAt(Engine::Vec2 place);
    std::vector<Target> Seen();
    const Target& Choose(const std::vector<Target>& targets);
    // Its first scene is there.
    bool HasStarted();
    // Whether a finger on the table moves the hole.
    bool IsPlaying();
    int LevelNumber();
    double Now();
    // After many taps without a win it begins to read, and goes the straight way.
    bool IsSetOnIt() const;

    void Say(std::string step);
    void Run(int frames);
    // Up to so many frames; far fewer in a hurry.
    void Linger(float mostFrames);
    // The program has just started: from now on its wallet is watched.
    void Watch();
    void WatchLevel(Engine::Scope& services);
    void Book(const Features::Economy::Transaction& transaction);
    void BookReward(const std::string& event);
    void CheckDeath();
    void CheckLives(Engine::Scope& services);
    int CountThings();
    int CountRewards(std::string_view kind) const;
    Winnings CountWinnings();
    // What has changed since the last frame.
    void Follow();
    // A level that was just won must count for what runs now.
    void CheckWin(const Winnings& now);
    // Something is paid, given up or bought: the player must have seen what it tapped.
    void CheckWill(const std::string& what);
    void Check();
    void CheckPurchases();
    [[noreturn]] void Find(const std::string& what);
    bool Chance(float share) { return random_.Range(0.0f, 1.0f) < share; }

    const Levels levels_;
    Errors errors_;
    GameFixture game_;
    Engine::Random random_;
    Engine::Subscriptions watching_;
    Engine::Ref<Infrastructure::SceneScope> program_;  // gone once the game has started itself anew
    Ledger ledger_;
    std::deque<std::string> steps_;
    std::string trouble_;                 // found while the game was running
    std::optional<Winnings> winnings_;    // in the last frame
    std::map<std::string, int> rewards_;  // of events, by what analytics hear of them
    bool hasWonRace_ = false;
    std::optional<BriskEdge> edge_;
    // Before, at and after the end of something.
    enum class Pace : uint8_t { Usual, Hurried, Calm } pace_{};
    double serverAhead_ = 0;  // seconds by which the server's clock is ahead of the phone's
    std::optional<Engine::Vec2> lastTap_;
    double lastTouch_ = 0;    // seconds, as below
    double viewChanged_ = 0;  // a popup began to open, or was closed
    bool isOffline_ = false;
    int stepsInLevel_ = 0;
    int openings_ = 0;  // of popups
};
