// How the level last played stands: in play, won or lost. Lives for the whole run and only reads; the level
// scene's LevelSessionStateController writes. An unfinished level comes before the menu.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace Infrastructure {
class ConfigProvider;
}

namespace Features::Level {

class LevelService;
class LevelSessionStateControlConfiguration;
struct LevelSessionState;
enum class SessionStateType : int32_t;

class LevelSessionStateService final : public Infrastructure::ISavable,
                                       public Infrastructure::INextSceneRule {
public:
    LevelSessionStateService(const LevelService& levelService,
                             const Infrastructure::ConfigProvider& configProvider);

    SessionStateType CurrentState() const;
    bool LevelSessionStateEnabled() const;
    // The current level was begun and neither won nor lost.
    bool IsGameLevelInProcess() const;
    // The last try of the current level was lost; never true of another one. Switched off, all that is known
    // is that a level was not won.
    bool IsGameLevelLost(int levelNumber) const;
    bool NeedLoadGameLevel() const { return LevelSessionStateEnabled() && IsGameLevelInProcess(); }

    void Load(Infrastructure::Progress& progress) override { progress_ = &progress; }
    void Save(Infrastructure::Progress&) override {}
    bool WantsGameScene() const override { return NeedLoadGameLevel(); }

private:
    const LevelSessionState& State() const;

    const LevelService& levelService_;
    const LevelSessionStateControlConfiguration& config_;
    const Infrastructure::Progress* progress_ = nullptr;
};

}  // namespace Features::Level
