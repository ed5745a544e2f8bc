// The moments at which tutorials may start. The code that brings one about executes the event and needs to
// know no tutorial: TutorialService does the rest.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Features::Tutorials {

ENGINE_ENUM(TutorialTrigger, int32_t, MetaSceneLoad = 0, PreBoosterPopupBeginOpen = 1,
            LavaQuestEventPopupBeginOpen = 2, GameSceneLoad = 3);

class TutorialTriggerEvent : public Engine::ReactiveCommand<TutorialTrigger> {};

}  // namespace Features::Tutorials
