// The boosters at the foot of a level's screen, a hole for each. InGameBoosterController fills the panel when
// a level begins; a running booster drives its own slot.
#pragma once

#include <map>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/words/BoosterType.h"

namespace Engine {
class Button;
}
namespace Infrastructure {
class Hole;
class InputService;
class Sign;
}  // namespace Infrastructure

namespace Features::Boosters {

class BoosterModel;
struct BoosterData;

class InGameBoosterSlotView final : public Engine::Component {
public:
    struct Pieces {
        Infrastructure::Hole& booster;
        Engine::Button& button;
        Infrastructure::Sign& counter;
        Infrastructure::Sign& freeFlag;
    };
    explicit InGameBoosterSlotView(const Pieces& pieces) : pieces_(pieces) {}

    // Once the picture has sunk in after a tap, in real time. A locked one only shakes.
    Engine::Event<> OnClick;

    void RefreshState(const BoosterModel& model);
    // The picture trembles, and taps do nothing.
    void SetRunning(bool isRunning);
    bool IsRunning() const;
    // How much of the running time is left.
    void SetProgress(float share);

    void OnCreated() override;
    void OnDestroyed() override { StopAnimations(); }

private:
    void ButtonClick();
    void StopAnimations();

    Pieces pieces_;
    bool isLocked_ = false;
    Infrastructure::BroTweenSafe tapTween_, shakeLoop_;
    Engine::Subscription taps_;
};

class BoostersPanelHud final : public Engine::Component {
public:
    // Shows a slot for each row, with a frame in a hard level. A finger that stays on one steers.
    void Initialize(const std::vector<BoosterData>& boosters, std::optional<Style::Tone> frame,
                    Infrastructure::InputService& input);
    void Deinitialize();

    // The type must have a row.
    InGameBoosterSlotView& GetSlotView(BoosterType type) const { return *boosterViews_.at(type); }

private:
    std::map<BoosterType, InGameBoosterSlotView*> boosterViews_;
};

BoostersPanelHud& BuildBoostersPanelHud(Engine::SceneObject& hud);

}  // namespace Features::Boosters
