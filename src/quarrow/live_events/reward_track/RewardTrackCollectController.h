// The treats of the reward track in a level: scatters them over the table, counts those that are eaten, and
// hands them in when the level is won. A level that goes on after the game was closed has those that were
// left.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"

namespace Engine {
class Random;
}
namespace Infrastructure {
class ConfigProvider;
}
namespace Features::Events {
class CollectItemEvent;
}
namespace Features::Level {
class CollectableItem;
class ExtraCollectableUIService;
class ItemTemplates;
struct RewardTrackLevelSessionState;
}  // namespace Features::Level
namespace Features::LevelConfiguration {
class LevelCreateManager;
}

namespace Features::RewardTrack {

class RewardTrackConfig;
class RewardTrackStateController;

class RewardTrackCollectController final : public Infrastructure::ISystemInitializable,
                                           public Infrastructure::ISystemDeinitializable,
                                           public Level::ILevelSessionSavable {
public:
    RewardTrackCollectController(const Infrastructure::ConfigProvider& configProvider,
                                 RewardTrackStateController& track,
                                 const LevelConfiguration::LevelCreateManager& levelCreateManager,
                                 Level::ItemTemplates& templates,
                                 Level::ExtraCollectableUIService& extraCollectableUI, Engine::Random& random,
                                 Events::CollectItemEvent& collectItemEvent);
    ~RewardTrackCollectController() override;

    int CollectedCount() const { return collectedCountRaw_; }
    Level::CollectableType TargetItemType() const { return targetItemType_; }
    // The level is won: each treat counts that often. Answers how many were counted.
    int GetMultipliedCollectedItems(int multiplier);

    void Initialize() override;
    void Deinitialize() override { collecting_.Dispose(); }
    void RestoreSessionState(const Level::LevelSessionData& sessionData) override;
    void SaveSessionState(Level::LevelSessionData& sessionData) override;

private:
    using CollectableData = LevelConfiguration::CollectableData;

    std::vector<CollectableData> ScatterAnew() const;
    void Collect(const Level::CollectableItem& item);

    const RewardTrackConfig& config_;
    RewardTrackStateController& track_;
    const LevelConfiguration::LevelCreateManager& levelCreateManager_;
    Level::ItemTemplates& templates_;
    Level::ExtraCollectableUIService& extraCollectableUI_;
    Engine::Random& random_;
    Events::CollectItemEvent& collectItemEvent_;

    std::vector<Level::CollectableItem*> specialItems_;  // eaten ones too
    Level::CollectableType targetItemType_{};
    int collectedCountRaw_ = 0;
    int totalCount_ = 0;
    std::unique_ptr<Level::RewardTrackLevelSessionState> prevSessionData_;
    Engine::Subscription collecting_;
};

}  // namespace Features::RewardTrack
