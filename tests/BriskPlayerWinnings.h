// What a player has won, at one moment, and what may not happen until the next: an event keeps its points until its
// time is over, and pays all that was reached before another one begins.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/DateTime.h"

namespace Engine {
class Scope;
}

struct Winnings {
    struct Event {
        std::string_view name;  // as its analytics begin
        Engine::DateTime end;
        int points = 0;
        int due = 0;   // rewards that were reached and wait
        int paid = 0;  // rewards of its kind so far
    };

    int level = 0;
    std::vector<Event> events;  // first those to which each won level brings points

    // As the game's record has it; `countPaid` knows of each kind's rewards.
    static Winnings Of(Engine::Scope& services, const std::function<int(std::string_view kind)>& countPaid);
    // In words; empty when nothing was lost since.
    std::string FindLoss(const Winnings& before, Engine::DateTime now) const;
    // An event that is over and still goes on, in words. Not the one that may.
    std::string FindLeftover(Engine::DateTime now, std::string_view mayWait = {}) const;
    // A level was won since: the event that didn't notice, by its name.
    std::string FindUnmoved(const Winnings& before) const;
};
