#pragma once

#include <functional>

namespace Bake {

// Runs `work(i)` for every i below `count` on up to four cores; the first error ends it and is thrown here.
void ForEach(size_t count, const std::function<void(size_t)>& work);

}  // namespace Bake
