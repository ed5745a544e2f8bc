#include "quarrow/core/time/PauseService.h"

#include "engine/base/FrameClock.h"
#include "quarrow/core/time/DateTimeService.h"

namespace Infrastructure {

bool PauseService::Pause(const void* initiator) {
    bool isFirst = initiators_.empty();
    if (isFirst) clock_.SetTimeScale(0);
    initiators_.insert(initiator);
    return isFirst;
}

bool PauseService::Resume(const void* initiator) {
    if (initiators_.empty()) return false;
    initiators_.erase(initiator);
    if (!initiators_.empty()) return false;
    clock_.SetTimeScale(DateTimeService::DefaultTimeScale());
    return true;
}

}  // namespace Infrastructure
