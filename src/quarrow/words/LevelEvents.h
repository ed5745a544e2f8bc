// The moments of a level, one command a moment. Raisers and listeners know the event, never each other;
// listeners run at once, in the order in which they subscribed, which is the order in which the level's
// services start.
//
// Some carry their value; the others have fields, which are set before the event is raised.
#pragma once

#include <string>

#include "engine/base/Event.h"
#include "quarrow/words/LevelWords.h"

namespace Features::Level {
class CollectableItem;
enum class CollectableType : int32_t;
}  // namespace Features::Level

namespace Features::Events {

// The level scene is ready; the player has touched nothing yet.
class LevelLoadedEvent : public Engine::ReactiveCommand<> {};

// The first touch of a level.
class LevelStartedEvent : public Engine::ReactiveCommand<> {
public:
    const std::string& LevelId() const { return levelId_; }
    int LevelNumber() const { return levelNumber_; }
    int WinStreakLevel() const { return winStreakLevel_; }

    void Execute(std::string levelId, int levelNumber, int winStreakLevel) {
        levelId_ = std::move(levelId);
        levelNumber_ = levelNumber;
        winStreakLevel_ = winStreakLevel;
        ReactiveCommand::Execute();
    }

private:
    std::string levelId_;
    int levelNumber_ = 0;
    int winStreakLevel_ = 0;
};

// The hole has swallowed a thing of any role.
class CollectItemEvent : public Engine::ReactiveCommand<Level::CollectableItem*> {};

// The hole is dead: its effect has played, or the time is up.
class DeathEvent : public Engine::ReactiveCommand<> {
public:
    Level::LoseReason reason{};

    void ExecuteWithBomb() { Execute(Level::LoseReason::Bomb); }
    void ExecuteWithTime() { Execute(Level::LoseReason::Timer); }

private:
    void Execute(Level::LoseReason why) {
        reason = why;
        ReactiveCommand::Execute();
    }
};

// The hole is as good as dead: true from the bite, or from the end of the time, until it lives again.
class SecondChanceEvent : public Engine::ReactiveCommand<bool> {};

// Nothing is left on the list, and the player has seen it. Whether that wins the level is the LevelOutcome's
// to say.
class AllTaskCompleteEvent : public Engine::ReactiveCommand<> {};

// The last thing of a kind on the list is eaten.
class TaskCompleteTutorialEvent : public Engine::ReactiveCommand<Level::CollectableType> {};

// The end of a level, won, lost or left.
class LevelFinishEvent : public Engine::ReactiveCommand<> {
public:
    Level::LoseReason reason{};
    bool isWin = false;
    int specialItemsCount = 0;
    int specialItemsCountMultiplied = 0;
    int winStreakMultiplier = 0;        // for a win only
    int levelDifficultyMultiplier = 0;  // for a win only
    std::string levelId;
    int levelNumber = 0;
    Level::LevelDifficulty difficulty{};
    int loseCount = 0;  // how often the level had been lost before

    void ExecuteWithWin(std::string id, int number, int specialItems, int specialItemsMultiplied,
                        int streakMultiplier, int difficultyMultiplier,
                        Level::LevelDifficulty levelDifficulty, int losses) {
        isWin = true;
        specialItemsCount = specialItems;
        specialItemsCountMultiplied = specialItemsMultiplied;
        winStreakMultiplier = streakMultiplier;
        levelDifficultyMultiplier = difficultyMultiplier;
        Finish(std::move(id), number, Level::LoseReason::None, levelDifficulty, losses);
    }
    void ExecuteWithFail(std::string id, int number, Level::LoseReason why,
                         Level::LevelDifficulty levelDifficulty, int losses) {
        isWin = false;
        specialItemsCount = specialItemsCountMultiplied = 0;
        Finish(std::move(id), number, why, levelDifficulty, losses);
    }

private:
    void Finish(std::string id, int number, Level::LoseReason why, Level::LevelDifficulty levelDifficulty,
                int losses) {
        levelId = std::move(id);
        levelNumber = number;
        reason = why;
        difficulty = levelDifficulty;
        loseCount = losses;
        ReactiveCommand::Execute();
    }
};

ENGINE_ENUM(Source, int32_t, None = 0, ExpLevelUp = 1, SizeBooster = 2, BoostBottle = 3);
ENGINE_ENUM(ActionType, int32_t, Add = 0, Remove = 1, Set = 2);

struct ExperienceArgs {
    Source source{};
    int addValue = 0;
};

struct LevelProgressArgs {
    Source source{};
    ActionType type{};
    int levelByCurrentXp = 0;  // 0 when the change does not come from experience
    int diff = 0;              // size levels to add, to remove, or to set

    // What a level becomes by this change.
    int ChangedLevel(int level) const {
        return type == ActionType::Set ? diff : level + (type == ActionType::Add ? diff : -diff);
    }
};

// Asks for experience for the hole.
class ExperienceAddRequest : public Engine::ReactiveCommand<ExperienceArgs> {
public:
    void RequestAdd(Source source, int addValue) { Execute({source, addValue}); }
};

// The hole's size level changes.
class LevelProgressChangeEvent : public Engine::ReactiveCommand<LevelProgressArgs> {
public:
    void Request(const LevelProgressArgs& args) { Execute(args); }
};

// Asks for a change of the size level from outside the level.
class LevelProgressChangeRequestEvent : public Engine::ReactiveCommand<LevelProgressArgs> {
public:
    void Request(const LevelProgressArgs& args) { Execute(args); }
};

// Asks the level to let the player go, as the settings do.
class LeaveLevelRequest : public Engine::ReactiveCommand<> {};

// Asks the menu to start the next level, as its play button does.
class StartLevelRequest : public Engine::ReactiveCommand<> {};

}  // namespace Features::Events
