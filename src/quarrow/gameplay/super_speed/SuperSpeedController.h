// Whether the hole moves at its super speed, the reward for a run of won levels. A stand-in that never grants
// it; it can be switched on to try.
#pragma once

namespace Features::SuperSpeed {

class SuperSpeedController {
public:
    bool IsSuperSpeedActive() const { return isActive_; }
    void CheatMax() { isActive_ = true; }
    void CheatReset() { isActive_ = false; }

private:
    bool isActive_ = false;
};

}  // namespace Features::SuperSpeed
