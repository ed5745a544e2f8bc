// Four people of different skill go from level 11 to level 110 as players do: with what a win streak brings them,
// without boosters, and giving up each lost game. In every game each is a little more or less clumsy.
#pragma once

namespace Robot {

// Each goes so many times. Tells at how many levels they lost, and how often in a row.
void TellCareers(int rounds);

}  // namespace Robot
