// Hands out tooltips: those beside an element of the interface from their pool, those of tutorials by their
// key.
#pragma once

#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/toolkit/tooltips/CustomTooltip.h"
#include "quarrow/toolkit/tooltips/Tooltip.h"

namespace Infrastructure {

namespace Pool {
class PoolService;
}

class TooltipService final : public ISystemInitializable, public ISystemDeinitializable {
public:
    TooltipService(Instantiator& instantiator, Pool::PoolService& poolService)
        : instantiator_(instantiator), poolService_(poolService) {}

    void Initialize() override;
    void Deinitialize() override {}

    // Null when too many are out.
    Tooltip* TryGetTooltip(TooltipType type) { return tooltipPool_->TryGetItem(type); }
    // One of CustomTooltip.h by its key, still hidden. The caller destroys it.
    Engine::Task<Engine::Ref<CustomTooltip>> CreateCustomTooltipAsync(std::string key,
                                                                      Engine::SceneObject& parent,
                                                                      Engine::CancellationToken token) {
        return instantiator_.InstantiateAsync<CustomTooltip>(std::move(key), parent, {.isActive = false},
                                                             std::move(token));
    }
    Engine::Task<Engine::Ref<SimpleTutorialTooltip>> CreateSimpleTutorialTooltipAsync(
        Engine::SceneObject& parent, Engine::CancellationToken token) {
        return instantiator_.InstantiateAsync<SimpleTutorialTooltip>("SimpleTutorialTooltip", parent,
                                                                     {.isActive = false}, std::move(token));
    }

private:
    Instantiator& instantiator_;
    Pool::PoolService& poolService_;
    Engine::Ref<TooltipPool> tooltipPool_;
};

}  // namespace Infrastructure
