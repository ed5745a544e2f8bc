// A booster to choose before a level: tapped, it is chosen or not, bought, or tells why it can't be.
#pragma once

#include "engine/scene/SceneObject.h"
#include "quarrow/core/utilities/Timer.h"

namespace Infrastructure {
class CustomButton;
class Icon;
class Sign;
class Slot;
}  // namespace Infrastructure

namespace Features::Boosters {

class BoosterModel;
struct BoosterData;

class PreBoosterSlotView final : public Engine::Component {
public:
    struct Pieces {
        Infrastructure::Slot& slot;
        Infrastructure::CustomButton& button;
        Infrastructure::Icon& lock;
        Infrastructure::Sign& counter;
        Infrastructure::Sign& freeFlag;
        Infrastructure::Sign& note;  // the level that unlocks it, or the time for which it is free
    };
    explicit PreBoosterSlotView(const Pieces& pieces) : pieces_(pieces) {}

    void RefreshState(const BoosterModel& model, bool isSelected, float infiniteSecondsLeft);
    Infrastructure::CustomButton& Button() const { return pieces_.button; }

    void Update() override;

private:
    void ShowTime();

    Pieces pieces_;
    Infrastructure::Timer timer_;
    int shownSeconds_ = -1;
};

PreBoosterSlotView& AddPreBoosterSlot(Engine::SceneObject& parent, const BoosterData& row);

}  // namespace Features::Boosters
