// A time that the player was given, such as an hour of endless lives. It never lasts longer than that, even
// if the device's date was years ahead when it was given: it then counts from the moment at which the right
// date is known. Both dates lie in the save record.
//
//     GivenTime{state.begin, state.end}.Add(now, 3600);
#pragma once

#include <algorithm>

#include "engine/base/DateTime.h"

namespace Infrastructure {

struct GivenTime {
    Engine::DateTime& begin;
    Engine::DateTime& end;

    // Adds to what still lasts.
    void Add(Engine::DateTime now, double seconds) {
        if (end < now) begin = end = now;
        end = end.AddSeconds(seconds);
    }
    // To be called with trusted time, whenever it arrives: a device whose date is behind for a while must not cut
    // short what was paid for.
    void Correct(Engine::DateTime now) {
        if (begin <= now) return;
        end = end.AddSeconds(now - begin);
        begin = now;
    }
};

}  // namespace Infrastructure
