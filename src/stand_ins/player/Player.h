// Plays the level that is on the table, as a person does: looks round ten times a second, goes where most of
// what it is after lies close together, keeps away from bombs, and acts a moment late. It steers the
// joystick; everything else is the game's own doing. A master knows the whole table, people only what the
// screen shows, and they are more or less quick, steady and sure.
#pragma once

#include <deque>
#include <functional>
#include <map>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "engine/container/Scope.h"
#include "stand_ins/player/Ways.h"

namespace Features::Level {
class CharacterManager;
class CollectableItem;
class CollectablesConfig;
class CharacterConfig;
class LevelTaskManager;
}  // namespace Features::Level
namespace Features::LevelConfiguration {
class LevelCreateManager;
}
namespace Features::SuperSpeed {
class SuperSpeedController;
}
namespace Engine {
class Joystick;
}

namespace StandIns {

using Features::Level::CollectableItem;

struct Manner {
    int looksLate = 2;      // tenths of a second between seeing and acting
    float slip = 0.12f;     // radians that the finger is off, at most
    float bombRoom = 0.9f;  // what is left between the hole's rim and a bomb
    float doubt = 0;        // by which share a choice may be misjudged
    float thinking = 0;     // seconds before it goes for something new, at most
    bool seesScreenOnly = false;

    // One of the people who play, from the most skilful, 0, to the clumsiest, 1.
    static Manner Person(float clumsiness) {
        return {.looksLate = static_cast<int>(std::lround(2 + 2 * clumsiness)),
                .slip = 0.1f + 0.6f * clumsiness,
                .bombRoom = 0.7f,
                .doubt = 0.2f + 0.6f * clumsiness,
                .thinking = 0.8f * clumsiness,
                .seesScreenOnly = true};
    }
};

class Player {
public:
    // `services` are those of the level scene, `seed` makes one player differ from another.
    Player(Engine::Scope& services, uint64_t seed, const Manner& manner = {});
    ~Player();

    void Tick(float seconds);

    int HoleSize() const;
    // What it has gone for last, for tools that show it.
    const CollectableItem* Target() const { return target_; }

private:
    struct Hole {
        Engine::Vec2 place;
        float radius;
        float speed;
    };

    void LookRound();
    Hole SeeHole() const;
    bool IsWanted(const CollectableItem& item) const;
    float WorthOf(const CollectableItem& item) const;
    bool Fits(const CollectableItem& item) const;
    bool IsAnyTaskWanted() const;
    bool IsGivenUp(const CollectableItem& item) const;
    bool Sees(Engine::Vec2 place, const Hole& hole) const;
    // The best of what it sees, if there is any.
    const CollectableItem* ChooseTarget(const Hole& hole, bool onlyTasks);
    // Where things may be that the screen doesn't show.
    const CollectableItem* GoElsewhere();
    void SeeBombs(const Hole& hole);

    Features::LevelConfiguration::LevelCreateManager& level_;
    const Features::Level::CharacterManager& character_;
    const Features::Level::LevelTaskManager& tasks_;
    const Features::Level::CharacterConfig& holes_;
    const Features::Level::CollectablesConfig& kinds_;
    const Features::SuperSpeed::SuperSpeedController& superSpeed_;
    Engine::Joystick& stick_;
    const Manner manner_;
    Ways ways_;
    Engine::Random random_;

    const CollectableItem* target_ = nullptr;
    float patience_ = 0;                               // seconds left for the target
    std::map<const CollectableItem*, float> givenUp_;  // until when
    std::deque<Engine::Vec2> intentions_;              // one for each look round, the oldest first
    Engine::Vec2 heading_{0};
    float time_ = 0, nextLook_ = 0, thinkingUntil_ = 0;
};

struct PlayedLevel {
    bool isDecided = false;
    bool isWon = false;
    float seconds = 0;
    int holeSize = 0;
};
// Has a player play until the level is won, the hole dies, or it has taken so long. `runFrame` runs a frame
// of so many seconds.
PlayedLevel PlayLevel(Engine::Scope& services, uint64_t seed, float longest,
                      const std::function<void(float)>& runFrame, const Manner& manner = {});

}  // namespace StandIns
