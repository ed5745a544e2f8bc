// A level made by code, until the designed ones are served.
#pragma once

#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/gameplay/level_creation/LevelSource.h"

namespace Features::LevelConfiguration {

class TrialLevel final : public ILevelSource, public Infrastructure::INextSceneRule {
public:
    TrialLevel();

    // There is no menu to go to yet.
    bool WantsGameScene() const override { return true; }
    bool LocksMenu() const override { return true; }
    const LevelData& GetCurrentLevelData() const override { return data_; }
    int CurrentLevelNumber() const override { return 1; }
    int CurrentLevelLoseCount() const override { return 0; }
    bool IsSequenceOff() const override { return false; }
    std::string FallbackLevelId() const override { return data_.id; }
    Engine::Task<> ApplyFallbackLevelAsync(Engine::CancellationToken) override { co_return; }
    TableDataAsset LoadTable(const std::string& name) const override;

private:
    LevelData data_;
};

}  // namespace Features::LevelConfiguration
