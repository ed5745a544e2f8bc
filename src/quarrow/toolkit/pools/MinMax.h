#pragma once

namespace Infrastructure {

// A pair of bounds.
template <class T>
struct MinMax {
    T min{};
    T max{};
};

}  // namespace Infrastructure
