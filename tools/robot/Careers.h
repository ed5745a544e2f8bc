// Four people of different skill go from level 11 to level 110, as players do: with what a win streak brings them,
// without boosters, and giving up each lost game. Each goes so often, and is a little more or less clumsy in every
// game. Tells at how many levels they lost, and how often in a row.
#pragma once

namespace Robot {

void TellCareers(int rounds);

}  // namespace Robot
