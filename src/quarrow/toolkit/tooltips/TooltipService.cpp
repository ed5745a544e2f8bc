/*
 * Fetches the tooltip pool, so Initialize must run before TryGetTooltip uses it.
 */
#include "quarrow/toolkit/tooltips/TooltipService.h"

#include "quarrow/toolkit/pools/PoolService.h"

namespace Infrastructure {

void TooltipService::Initialize() {
    tooltipPool_ = poolService_.Get<TooltipPool>();
}

}  // namespace Infrastructure
