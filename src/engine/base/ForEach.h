// Work that is done sooner by several cores at once, while the caller waits for all of it:
//
//     ForEach(files.size(), [&](size_t i) { pictures[i] = Decode(files[i]); });
#pragma once

#include <functional>

namespace Engine {

// Runs `work(i)` for every i below `count` on up to four cores; the first error ends it and is thrown here.
void ForEach(size_t count, const std::function<void(size_t)>& work);

}  // namespace Engine
