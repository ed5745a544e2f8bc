// Moves every playing tween once a frame, on scaled or unscaled time. An object of the boot scene carries it
// for the whole run; features reach it through BroTween and their handles.
#pragma once

#include <memory>
#include <vector>

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/lifecycle/Singletons.h"
#include "quarrow/toolkit/tweens/BroTweenBase.h"

namespace Engine {
class Random;
}

namespace Infrastructure {

class BroPoolRegistry;
class BroTweenConfig;
class ConfigProvider;

class BroTweenService final : public SingletonComponent<BroTweenService>,
                              public ISystemInitializable,
                              public ISystemDeinitializable,
                              public ISystemTickable {
public:
    BroTweenService();
    ~BroTweenService() override;
    void Construct(ConfigProvider& configs, Engine::Random& random);

    void Initialize() override;
    // Drops what plays, without a callback.
    void Deinitialize() override;
    void Tick() override;

    // Starts a tween; false when it is playing already. Through a handle: when that is still valid.
    bool TryPlay(BroTweenBase& tween);
    bool TryPlay(const BroTweenSafe& tween) { return tween.IsValid() && TryPlay(*tween.Get()); }
    // The next tick first jumps every playing tween to its end, with its callback, except those that live
    // between scenes.
    void CompleteBetweenScenes() { isCompleteBetweenScenes_ = true; }

    const BroTweenConfig& Config() const { return *config_; }
    Engine::Random& Random() const { return *random_; }
    // Throws before Initialize. Tweens made after Deinitialize never play.
    BroPoolRegistry& Pools() const;

private:
    using Clock = BroTweenBase::Clock;
    void CompleteItems(std::vector<BroTweenBase*>& items);
    void TickItems(Clock clock, float dt);

    const BroTweenConfig* config_ = nullptr;
    Engine::Random* random_ = nullptr;
    std::unique_ptr<BroPoolRegistry> pools_;
    std::vector<BroTweenBase*> playing_[BroTweenBase::ClockCount];
    bool isCompleteBetweenScenes_ = false;
    bool isInit_ = false;
};

}  // namespace Infrastructure
