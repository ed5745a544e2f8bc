#include "quarrow/gameplay/hole/LevelUpManager.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/hole/LevelUpConfig.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using Events::ActionType;
using Events::Source;

LevelUpManager::LevelUpManager(const Infrastructure::ConfigProvider& configProvider,
                               CharacterManager& characterManager, Events::CollectItemEvent& collectItemEvent,
                               Events::LevelProgressChangeEvent& levelProgressChangeEvent,
                               Events::LevelProgressChangeRequestEvent& levelProgressChangeRequestEvent,
                               Events::ExperienceAddRequest& experienceAddRequest)
    : collectables_(configProvider.Get<CollectablesConfig>()),
      characterManager_(characterManager),
      collectItemEvent_(collectItemEvent),
      levelProgressChangeEvent_(levelProgressChangeEvent),
      levelProgressChangeRequestEvent_(levelProgressChangeRequestEvent),
      experienceAddRequest_(experienceAddRequest),
      state_(configProvider.Get<LevelUpConfig>().GetPoints()) {}

void LevelUpManager::RestoreSessionState(const LevelSessionData& sessionData) {
    prevSessionExperience_ = sessionData.experience;
    lastReportedLevel_ = sessionData.lastReportedLevel;
}

void LevelUpManager::SaveSessionState(LevelSessionData& sessionData) {
    sessionData.experience = state_.CurrentExp();
    sessionData.lastReportedLevel = lastReportedLevel_;
}

void LevelUpManager::Initialize() {
    if (isInit_) return;
    isInit_ = true;
    state_.Initialize();
    // Before the others subscribe: the hole and the camera know their size from the same snapshot.
    if (prevSessionExperience_ > 0) state_.Add(prevSessionExperience_);
    subscriptions_ += state_.OnLevelUp.Subscribe([this] { OnLevelUp(); });
    subscriptions_ += levelProgressChangeRequestEvent_.Subscribe(
        [this](const Events::LevelProgressArgs& args) { OnChangeRequested(args); });
    subscriptions_ += collectItemEvent_.Subscribe([this](CollectableItem* item) { OnItemCollected(*item); });
    subscriptions_ += experienceAddRequest_.Subscribe(
        [this](const Events::ExperienceArgs& args) { AddPoints(args.addValue); });
}

void LevelUpManager::Deinitialize() {
    subscriptions_.Clear();
    isInit_ = false;
}

void LevelUpManager::AddPoints(int value) {
    state_.Add(value);
    characterManager_.SetProgressSlider(state_.GetCurrentProgress(), true);
    Infrastructure::Vibrate(Infrastructure::HapticType::CExtraLight);
}

void LevelUpManager::OnLevelUp() {
    int diff = state_.Level() - lastReportedLevel_;
    levelProgressChangeEvent_.Request({Source::ExpLevelUp, ActionType::Add, state_.Level(), diff});
    lastReportedLevel_ = state_.Level();
}

void LevelUpManager::OnItemCollected(const CollectableItem& item) {
    if (item.Group() != ItemGroup::Collectable) return;
    const CollectablesData* row = collectables_.TryGet(item.Type());
    if (row && row->cost > 0) AddPoints(row->cost);
}

void LevelUpManager::OnChangeRequested(const Events::LevelProgressArgs& args) {
    if (args.type == ActionType::Add) state_.Add(state_.GetNextLevelExperience());
    if (args.type != ActionType::Set) return;
    state_.Reset();
    lastReportedLevel_ = 1;
    characterManager_.SetProgressSlider(state_.GetCurrentProgress(), true);
    levelProgressChangeEvent_.Request({Source::ExpLevelUp, ActionType::Set, 1, 1});
}

}  // namespace Features::Level
