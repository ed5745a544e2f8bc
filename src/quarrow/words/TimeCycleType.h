// The rhythms in which parts of the game begin anew. Saved progress and tables hold the numbers.
#pragma once

#include "engine/base/Enum.h"

namespace Infrastructure {

ENGINE_ENUM(TimeCycleType, int32_t, Daily = 0, Weekly = 1, Monthly = 2, SuperDiscountWeekly = 100,
            FreePaidOfferWeekly = 101);

}  // namespace Infrastructure
