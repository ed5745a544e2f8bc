// Plays the level that is on the table, as a person does: looks round ten times a second, goes where most of
// what it is after lies close together, keeps away from bombs, and acts a fifth of a second late. It knows
// what one can see and steers the joystick; everything else is the game's own doing.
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
namespace Engine {
class Joystick;
}

namespace StandIns {

using Features::Level::CollectableItem;

class Player {
public:
    // `services` are those of the level scene, `seed` makes one player differ from another.
    Player(Engine::Scope& services, uint64_t seed);
    ~Player();

    void Tick(float seconds);

    int HoleSize() const { return size_; }
    // What it has gone for last, for those who watch it.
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
    const CollectableItem* ChooseTarget(const Hole& hole) const;
    void SeeBombs(const Hole& hole);

    Features::LevelConfiguration::LevelCreateManager& level_;
    const Features::Level::CharacterManager& character_;
    const Features::Level::LevelTaskManager& tasks_;
    const Features::Level::CharacterConfig& holes_;
    const Features::Level::CollectablesConfig& kinds_;
    Engine::Joystick& stick_;
    Ways ways_;
    Engine::Random random_;
    Engine::Subscription growing_;
    int size_ = 1;

    const CollectableItem* target_ = nullptr;
    float patience_ = 0;                               // seconds left for the target
    std::map<const CollectableItem*, float> givenUp_;  // until when
    std::deque<Engine::Vec2> intentions_;              // one for each look round, the oldest first
    Engine::Vec2 heading_{0};
    float time_ = 0, nextLook_ = 0;
};

struct PlayedLevel {
    bool isDecided = false;
    bool isWon = false;
    float seconds = 0;
    int holeSize = 0;
};
// Has a player play until the level is won, the hole dies, or it has taken so long. `runFrame` runs a frame of
// so many seconds.
PlayedLevel PlayLevel(Engine::Scope& services, uint64_t seed, float longest,
                      const std::function<void(float)>& runFrame);

}  // namespace StandIns
