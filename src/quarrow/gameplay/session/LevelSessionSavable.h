// Takes part in the snapshot of a level in play, in the order in which the level scene registers its
// services. What a service reads it keeps, and applies when it initialises.
#pragma once

namespace Features::Level {

struct LevelSessionData;

class ILevelSessionSavable {
public:
    virtual ~ILevelSessionSavable() = default;
    virtual void RestoreSessionState(const LevelSessionData& sessionData) = 0;
    virtual void SaveSessionState(LevelSessionData& sessionData) = 0;
};

}  // namespace Features::Level
