#include "quarrow/live_events/reward_track/RewardTrackCollectController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableUIService.h"
#include "quarrow/gameplay/extra_items/ObjectSpawnConfig.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::RewardTrack {

using Level::CollectableItem;
using Level::RewardTrackLevelSessionState;

RewardTrackCollectController::RewardTrackCollectController(
    const Infrastructure::ConfigProvider& configProvider, RewardTrackStateController& track,
    const LevelConfiguration::LevelCreateManager& levelCreateManager, Level::ItemTemplates& templates,
    Level::ExtraCollectableUIService& extraCollectableUI, Engine::Random& random,
    Events::CollectItemEvent& collectItemEvent)
    : config_(configProvider.Get<RewardTrackConfig>()),
      track_(track),
      levelCreateManager_(levelCreateManager),
      templates_(templates),
      extraCollectableUI_(extraCollectableUI),
      random_(random),
      collectItemEvent_(collectItemEvent) {}

RewardTrackCollectController::~RewardTrackCollectController() = default;

void RewardTrackCollectController::RestoreSessionState(const Level::LevelSessionData& sessionData) {
    if (sessionData.rewardTrack)
        prevSessionData_ = std::make_unique<RewardTrackLevelSessionState>(*sessionData.rewardTrack);
}

void RewardTrackCollectController::SaveSessionState(Level::LevelSessionData& sessionData) {
    if (totalCount_ == 0) return;
    auto& saved = sessionData.rewardTrack.emplace(collectedCountRaw_, targetItemType_);
    for (const CollectableItem* item : specialItems_) {
        if (item->IsActive() && !item->IsCollected()) saved.spawnData.push_back(item->GetDataExtended());
    }
}

void RewardTrackCollectController::Initialize() {
    if (!track_.IsCollecting()) return;
    targetItemType_ = track_.GetCurrentTargetConfig().item;
    if (prevSessionData_) {
        targetItemType_ = prevSessionData_->targetItemType;
        collectedCountRaw_ = prevSessionData_->collectedCountRaw;
    }
    for (const CollectableData& data : prevSessionData_ ? prevSessionData_->spawnData : ScatterAnew()) {
        if (CollectableItem* item = templates_.AddExtra(data, levelCreateManager_.GetLevelRoot()))
            specialItems_.push_back(item);
    }
    totalCount_ = collectedCountRaw_ + static_cast<int>(specialItems_.size());
    if (totalCount_ == 0) return;
    extraCollectableUI_.AddSlot(targetItemType_, collectedCountRaw_, totalCount_);
    collecting_ = collectItemEvent_.Subscribe([this](CollectableItem* item) {
        if (item->Group() == Level::ItemGroup::Special) Collect(*item);
    });
}

std::vector<LevelConfiguration::CollectableData> RewardTrackCollectController::ScatterAnew() const {
    const RewardTrackFeatureData& rules = config_.Feature();
    return Level::Scatter({.collectableType = targetItemType_,
                           .count = rules.spawnCount,
                           .yPosition = rules.spawnYPos,
                           .minScale = rules.minScale,
                           .maxScale = rules.maxScale},
                          levelCreateManager_.GetTable(), random_);
}

void RewardTrackCollectController::Collect(const CollectableItem& item) {
    ++collectedCountRaw_;
    extraCollectableUI_.FloatToUi(item.Type(), collectedCountRaw_, totalCount_);
}

int RewardTrackCollectController::GetMultipliedCollectedItems(int multiplier) {
    if (!track_.IsEnabledByConfig() || !track_.IsUnlocked()) return 0;
    const int gain = multiplier * collectedCountRaw_;
    track_.ApplyCollectedCount(targetItemType_, gain);
    return gain;
}

}  // namespace Features::RewardTrack
