#include "quarrow/journey/tutorials/TutorialService.h"

#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/tutorials/BoosterTutorials.h"
#include "quarrow/journey/tutorials/CollectablePopupTutorial.h"
#include "quarrow/journey/tutorials/LavaQuestStartTutorial.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/journey/tutorials/MissionsTutorial.h"
#include "quarrow/journey/tutorials/PlayerProfileTutorial.h"
#include "quarrow/journey/tutorials/RewardTrackUnlockTutorial.h"
#include "quarrow/journey/tutorials/SuperSpeedWidgetTutorial.h"
#include "quarrow/journey/tutorials/TooltipTutorials.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/journey/tutorials/TutorialState.h"
#include "quarrow/journey/tutorials/WinStreakUnlockTutorial.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Tutorials {

using Boosters::BoosterType;

// The ids are those of stored files: never change them.
void TutorialService::RegisterTutorials() {
    using enum TutorialTrigger;
    Register<MoveTooltipTutorial>(TutorialGroup::Move, GameSceneLoad, "MoveTooltipTutorial");
    Register<EatTooltipTutorial>(TutorialGroup::Eat, GameSceneLoad, "EatTooltipTutorial");
    Register<FinishLevelTooltipTutorial>(TutorialGroup::FinishLevel, GameSceneLoad,
                                         "FinishLevelTooltipTutorial");
    for (BoosterType type : {BoosterType::SizeBooster, BoosterType::ObjectFinder, BoosterType::TimeFreeze,
                             BoosterType::SuperMagnet}) {
        Register<BoosterPopupTutorial>(TutorialGroup::InGameBoosterUnlock, MetaSceneLoad,
                                       Engine::EnumName(type) + "PopupTutorial", type);
        Register<BoosterInGameTutorial>(TutorialGroup::InGameBoosterUse, GameSceneLoad,
                                        Engine::EnumName(type) + "InGameTutorial", type);
    }
    for (BoosterType type : {BoosterType::BoostBottle, BoosterType::BonusClock}) {
        Register<PreBoosterTutorial>(TutorialGroup::PreBooster, PreBoosterPopupBeginOpen,
                                     Engine::EnumName(type) + "Tutorial", type);
    }
    Register<CollectablePopupTutorial>(TutorialGroup::Collectable, GameSceneLoad, "CollectableBombTutorial");
    Register<WinStreakUnlockTutorial>(TutorialGroup::WinStreakUnlock, PreBoosterPopupBeginOpen,
                                      "WinStreakUnlockTutorial");
    Register<RewardTrackUnlockTutorial>(TutorialGroup::RewardTrackUnlock, MetaSceneLoad,
                                        "RewardTrackUnlockTutorial");
    Register<LavaQuestStartTutorial>(TutorialGroup::LavaQuest, LavaQuestEventPopupBeginOpen,
                                     "LavaQuestStartTutorial");
    Register<SuperSpeedWidgetTutorial>(TutorialGroup::SuperSpeed, PreBoosterPopupBeginOpen,
                                       "SuperSpeedWidgetTutorial");
    Register<SuperSpeedTooltipTutorial>(TutorialGroup::SuperSpeed, GameSceneLoad,
                                        "SuperSpeedTooltipTutorial");
    Register<PlayerProfileTutorial>(TutorialGroup::PlayerProfile, MetaSceneLoad, "PlayerProfileTutorial");
    Register<MissionsTutorial>(TutorialGroup::Missions, MetaSceneLoad, "MissionsTutorial");
}

TutorialService::TutorialService(Infrastructure::Instantiator& instantiator,
                                 Infrastructure::SceneLoadController& sceneLoadController,
                                 const TutorialGame& game, TutorialTriggerEvent& tutorialTriggerEvent)
    : instantiator_(instantiator),
      sceneLoadController_(sceneLoadController),
      game_(game),
      tutorialTriggerEvent_(tutorialTriggerEvent) {
    instantiator.InjectObject(game.mainUI.Part<MaskTutorialPanel>());
}

TutorialService::~TutorialService() {
    StopTutorials();
}

template <class T, class... Args>
void TutorialService::Register(TutorialGroup group, TutorialTrigger trigger, std::string id,
                               const Args&... args) {
    if (!game_.configuration.IsGroupEnabled(group)) return;
    try {
        tutorials_.push_back({id, trigger, instantiator_.InstantiateClass<T>(args...)});
    } catch (const std::exception& error) {
        Engine::Log::Error("[Tutorials] {} can't be made and is left out: {}", id, error.what());
    }
}

void TutorialService::Initialize() {
    if (!tutorials_.empty()) return;
    RegisterTutorials();
    subscriptions_ +=
        tutorialTriggerEvent_.Subscribe([this](TutorialTrigger trigger) { HandleTutorialTrigger(trigger); });
    subscriptions_ += sceneLoadController_.OnProcessBegin.Subscribe(
        [this](const std::string&, Infrastructure::SceneLoadMode) { StopTutorials(); });
}

void TutorialService::Deinitialize() {
    subscriptions_.Clear();
    StopTutorials();
    tutorials_.clear();
}

void TutorialService::Load(Infrastructure::Progress& progress) {
    state_ = &progress.tutorialState.Open<TutorialState>();
}

void TutorialService::HandleTutorialTrigger(TutorialTrigger trigger) {
    if (running_ && running_->tutorial->IsWaiting() && FindNext(trigger)) StopTutorials();
    if (!running_) TryStartNextTutorial(trigger);
}

bool TutorialService::IsDue(const Registered& item, TutorialTrigger trigger) const {
    return item.trigger == trigger && !IsCompleted(item.id) && item.tutorial->CanBeStarted();
}

const TutorialService::Registered* TutorialService::FindNext(TutorialTrigger trigger) const {
    auto next =
        std::ranges::find_if(tutorials_, [&](const Registered& item) { return IsDue(item, trigger); });
    return next == tutorials_.end() ? nullptr : &*next;
}

bool TutorialService::NeedLockLevelStart(int levelNumber) const {
    return game_.configuration.NeedLockLevelStart(levelNumber) ||
           std::ranges::any_of(tutorials_, [this](const Registered& item) {
               return item.tutorial->IsOfOneLevel() && IsDue(item, TutorialTrigger::MetaSceneLoad);
           });
}

void TutorialService::TryStartNextTutorial(TutorialTrigger trigger) {
    if (const Registered* next = FindNext(trigger)) StartTutorial(*next);
}

void TutorialService::StartTutorial(const Registered& next) {
    running_ = &next;
    completion_ = next.tutorial->OnEnd.Subscribe([this](bool isCompleted) {
        completion_.Dispose();
        const Registered& done = *std::exchange(running_, nullptr);
        if (!isCompleted) return;
        MarkCompleted(done.id);
        TryStartNextTutorial(done.trigger);
    });
    if (next.tutorial->IsMissable()) MarkCompleted(next.id);
    next.tutorial->Start();
}

bool TutorialService::IsCompleted(const std::string& id) const {
    return std::ranges::count(state_->completedTutorials, id) > 0;
}

void TutorialService::MarkCompleted(const std::string& id) {
    if (!IsCompleted(id)) state_->completedTutorials.push_back(id);
}

void TutorialService::StopTutorials() {
    completion_.Dispose();
    if (const Registered* stopped = std::exchange(running_, nullptr)) stopped->tutorial->Stop();
}

void TutorialService::ReportState(Engine::JsonWriter& json) const {
    if (running_) json.Name("tutorial").Value(running_->id);
}

}  // namespace Features::Tutorials
