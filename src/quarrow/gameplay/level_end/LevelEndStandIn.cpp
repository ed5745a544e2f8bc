/*
 * Ends a level in answer to events: completed tasks lead to OnWon, a death to OnDead. Both claim
 * the end through isOver_, quiet the level with CalmDown, show a banner with sound and haptics,
 * raise levelFinishEvent_ and start LeaveAsync, which waits and then loads the next scene. The
 * flag is not set back, so one object serves one level.
 */
#include "quarrow/gameplay/level_end/LevelEndStandIn.h"

#include "engine/scene/SceneObject.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/HapticService.h"
#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_end/LevelEndBanner.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"

namespace Features::Level {

using namespace Infrastructure;

// Seconds to see what has happened.
constexpr float JoyTime = 2.2f, RegretTime = 1.8f;

LevelEndStandIn::LevelEndStandIn(LevelService& levelService, LevelTaskManager& taskManager,
                                 LevelTimeManager& timeManager, const ConfigProvider& configProvider,
                                 const MainUIProvider& mainUIProvider, CameraService& cameraService,
                                 InputService& input, SceneLoadController& sceneLoadController,
                                 Events::CollectItemEvent& collectItemEvent,
                                 Events::AllTaskCompleteEvent& allTaskCompleteEvent,
                                 Events::DeathEvent& deathEvent, Events::LevelFinishEvent& levelFinishEvent)
    : levelService_(levelService),
      taskManager_(taskManager),
      timeManager_(timeManager),
      configProvider_(configProvider),
      mainUIProvider_(mainUIProvider),
      cameraService_(cameraService),
      input_(input),
      sceneLoadController_(sceneLoadController),
      collectItemEvent_(collectItemEvent),
      allTaskCompleteEvent_(allTaskCompleteEvent),
      deathEvent_(deathEvent),
      levelFinishEvent_(levelFinishEvent) {}

void LevelEndStandIn::Initialize() {
    subscriptions_ += allTaskCompleteEvent_.Subscribe([this] { OnWon(); });
    subscriptions_ += deathEvent_.Subscribe([this] { OnDead(); });
    // Input goes off as soon as a Damage item is collected, without waiting for OnDead. The end
    // itself is still left to deathEvent_.
    subscriptions_ += collectItemEvent_.Subscribe([this](const CollectableItem* item) {
        if (item->Group() == ItemGroup::Damage) input_.DisableInput();
    });
}

void LevelEndStandIn::Deinitialize() {
    // Subscriptions go first, so that no event can bring up a new banner once the old one is
    // destroyed.
    subscriptions_.Clear();
    if (banner_) banner_->Destroy();
}

void LevelEndStandIn::OnWon() {
    // std::exchange sets the flag and returns its old value: the first end passes, and a later
    // one, won or lost, stops here.
    if (std::exchange(isOver_, true)) return;
    const LevelData& level = levelService_.GetCurrentLevelData();
    // Copied before ScheduleIncrement, so the event reports the losses as they stood when the
    // level ended.
    int losses = levelService_.CurrentLevelLoseCount();
    CalmDown();
    banner_ = ShowWinBanner(mainUIProvider_.ScreenRoot(),
                            LocalizationService::I().Get(LocKeys::CompletePopup::Header), TaskPictures());
    AudioService::I()->PlaySfx(SfxType::LevelCompletePopupOpen, false);
    HapticService::I().Haptic(HapticType::Success);
    // The step onward is only scheduled here and applied by LeaveAsync after the wait. OnDead has
    // no such call, which is why a lost level is tried again.
    levelService_.ScheduleIncrement();
    levelFinishEvent_.ExecuteWithWin(levelService_.GetCurrentLevelId(), levelService_.CurrentLevelNumber(), 0,
                                     0, 0, 0, level.difficulty, losses);
    tasks_.Run(LeaveAsync(JoyTime));
}

void LevelEndStandIn::OnDead() {
    // The order of the two tests matters. A death after the last task returns at the first one and
    // leaves isOver_ alone, so OnWon can still claim the end. Swapped, that death would set the
    // flag and the win would be dropped.
    if (taskManager_.IsCompleted() || std::exchange(isOver_, true)) return;
    const LevelData& level = levelService_.GetCurrentLevelData();
    int losses = levelService_.CurrentLevelLoseCount();
    CalmDown();
    // The reason is read from the event object, since the handler is given none. Whatever is not
    // Bomb gets the header about time.
    bool isBomb = deathEvent_.reason == LoseReason::Bomb;
    banner_ = ShowLoseBanner(mainUIProvider_.ScreenRoot(),
                             LocalizationService::I().Get(isBomb ? LocKeys::ResurrectPopup::HeaderBomb
                                                                 : LocKeys::ResurrectPopup::HeaderTime));
    AudioService::I()->PlaySfx(SfxType::LooseOpen, false);
    HapticService::I().Haptic(HapticType::Failure);
    levelFinishEvent_.ExecuteWithFail(levelService_.GetCurrentLevelId(), levelService_.CurrentLevelNumber(),
                                      deathEvent_.reason, level.difficulty, losses);
    tasks_.Run(LeaveAsync(RegretTime));
}

void LevelEndStandIn::CalmDown() {
    timeManager_.StopTimer(false);
    cameraService_.HideRedVignette();
    input_.DisableInput();
}

Engine::Task<> LevelEndStandIn::LeaveAsync(float seconds) {
    // Unscaled, so a paused or slowed game clock doesn't hold up the way out.
    co_await Engine::UnscaledSeconds(seconds);
    // Has to finish before the scene loads, so that the next scene finds the progress already
    // moved on. After a loss it runs too, though OnDead has scheduled nothing.
    co_await levelService_.ApplyScheduledAsync({});
    sceneLoadController_.LoadNextScene();
}

std::vector<std::string> LevelEndStandIn::TaskPictures() const {
    const LevelData& level = levelService_.GetCurrentLevelData();
    std::vector<CollectableType> kinds;
    // The result is not looked at: if no tasks come back, `kinds` stays empty and the banner
    // simply gets no pictures.
    LevelConfiguration::LevelUtil::TryGetTasks(levelService_.GetCurrentLevelId(), level.taskJson, kinds);
    std::vector<std::string> pictures;
    for (CollectableType kind : kinds)
        pictures.push_back(configProvider_.Get<CollectablesConfig>().IconName(kind));
    return pictures;
}

}  // namespace Features::Level
