// How far the player has come, for features that depend on it: a booster unlocks with a level, the first
// levels take no life, advertisements begin later. The service of the levels implements it.
#pragma once

namespace Features::Economy {

class IPlayerLevel {
public:
    virtual ~IPlayerLevel() = default;

    virtual int CurrentLevelNumber() const = 0;
    virtual bool HasLoseOnCurrentLevel() const = 0;
};

}  // namespace Features::Economy
