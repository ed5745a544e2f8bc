#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/graphics/GraphicsQualityHandler.h"
#include "quarrow/core/graphics/ShadowsController.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/core/time/AppTimeTracker.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/PauseService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/core/utilities/InternetConnectChecker.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/toolkit/features/FeatureList.h"
#include "quarrow/words/LevelEvents.h"
#include "quarrow/words/TutorialTrigger.h"

namespace Infrastructure {

using namespace Features::Events;
using namespace Features::Tutorials;

void AddGround(FeatureList& game) {
    game.Service<ConfigProvider>();
    game.Service<SdkService>();
    game.Service<BuildInformationService>();
    game.Service<AnalyticSender>();
    game.Service<ShadowsController>();
    game.Service<GraphicsQualityHandler>();
    game.Service<PauseService>();
    game.Service<InternetConnectChecker>();
    game.Service<DateTimeService>();
    game.Service<AppTimeTracker>();
    game.Service<TimeCyclesService>();
    game.Service<SaveStorage>();
    game.Service<ProgressSaver>();
    game.Service<SoftResetEvent>();
    game.Service<TaskCompleteTutorialEvent>();
    game.Service<TutorialTriggerEvent>();
    game.Service<LevelStartedEvent>();
    game.Service<LevelLoadedEvent>();
    game.Service<LevelFinishEvent>();
    game.Service<DeathEvent>();
    game.Service<LeaveLevelRequest>();
    game.Service<LevelProgressChangeEvent>();
    game.Service<LevelProgressChangeRequestEvent>();
    game.Service<StartLevelRequest>(During::Menu);
    game.Service<CollectItemEvent>(During::Level);
    game.Service<SecondChanceEvent>(During::Level);
    game.Service<AllTaskCompleteEvent>(During::Level);
    game.Service<ExperienceAddRequest>(During::Level);
}

}  // namespace Infrastructure
