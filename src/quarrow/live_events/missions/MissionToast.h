// Slides in from the top of the menu when a mission is done: its bar fills up and becomes a tick.
#pragma once

#include "engine/tasks/Task.h"
#include "quarrow/toolkit/pools/ComponentPool.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class Text;
}
namespace Infrastructure {
class Bar;
class Icon;
class Sign;
namespace Pool {
class ParticlesPool;
}
}  // namespace Infrastructure

namespace Features::Missions {

struct MissionCompletedEvent;
struct MissionToastNotifierAnimations;

class MissionToast final : public Infrastructure::Pool::PoolableObject {
public:
    struct Pieces {
        Engine::SceneObject& moving;
        Infrastructure::Icon& missionIcon;
        Engine::Text& descriptionText;
        Engine::Text& countText;
        Infrastructure::Bar& progressSlider;
        Infrastructure::Sign& checkMark;
    };
    explicit MissionToast(const Pieces& pieces) : pieces_(pieces) {}

    // Ends when it has gone. `pointIcon` is the picture of what the mission gives; the tick throws sparks.
    Engine::Task<> ShowAsync(MissionCompletedEvent completed, std::string pointIcon,
                             const MissionToastNotifierAnimations& animations,
                             Infrastructure::Pool::ParticlesPool& particles);

private:
    void OnPoolRelease() override;

    Pieces pieces_;
    Infrastructure::BroTweenSafe play_;
};

class MissionToastPool final : public Infrastructure::Pool::ComponentPoolSingle<MissionToast> {
public:
    MissionToastPool();

private:
    void OnBeforeInitialize() override;
};

}  // namespace Features::Missions
