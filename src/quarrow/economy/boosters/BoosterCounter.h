// The badge of a booster's slot: how many there are, or what a tap does instead.
#pragma once

#include <cstdint>

namespace Infrastructure {
class Sign;
}

namespace Features::Boosters {

enum class BoosterStateType : int32_t;

void ShowCounter(Infrastructure::Sign& badge, BoosterStateType state, int count);

}  // namespace Features::Boosters
