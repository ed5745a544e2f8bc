// A pair of bounds, for the rows of tables.
// Nothing in the game uses this yet: it waits for such a row.
#pragma once

namespace Infrastructure {

// A pair of bounds.
template <class T>
struct MinMax {
    T min{};
    T max{};
};

}  // namespace Infrastructure
