// One kind of booster as it stands for the player now: its row of the table, how many there are, and whether
// it can be used. BoostersManager owns them all and keeps their state; see there.
#pragma once

#include "quarrow/core/time/GivenTime.h"
#include "quarrow/economy/boosters/BoosterConfig.h"
#include "quarrow/economy/boosters/BoostersState.h"

namespace Features::Boosters {

ENGINE_ENUM(BoosterStateType, int32_t, None = 0,
            Locked = 1,  // until a later level
            Ready = 2,
            Selected = 3,  // for the next level; only screens show it
            NeedBuy = 4,
            Infinite = 5,  // for a while none is used up
            Free = 6);     // on the level that unlocks it, until that is lost

class BoosterModel {
public:
    // The row is a copy: an update may replace the table while a level runs. `saved` stays in the record.
    BoosterModel(BoosterData configData, BoosterItemState& saved, bool isInGame)
        : configData_(std::move(configData)), saveState_(saved), isInGame_(isInGame) {}

    const BoosterData& Data() const { return configData_; }
    BoosterType Type() const { return configData_.type; }
    int CurrentCount() const { return saveState_.count; }
    Engine::DateTime InfiniteExpiresTime() const { return saveState_.infiniteExpiresTime; }
    BoosterStateType CurrentState() const { return currentState_; }
    bool IsSelectable() const {
        return currentState_ == BoosterStateType::Ready || currentState_ == BoosterStateType::Free;
    }

    std::string Name() const;
    std::string Description() const;
    std::string DescriptionTutorial() const;
    std::string LockLevelText() const;

    void Increase(int count) { saveState_.count += count; }
    // One was used: not counted while it is free.
    void Decrease();
    Infrastructure::GivenTime InfiniteTime() {
        return {saveState_.infiniteBeginsTime, saveState_.infiniteExpiresTime};
    }
    void SetState(BoosterStateType state) { currentState_ = state; }

private:
    std::string TextWithValue(std::string_view key) const;

    const BoosterData configData_;
    BoosterItemState& saveState_;
    const bool isInGame_;
    BoosterStateType currentState_{};
};

}  // namespace Features::Boosters
