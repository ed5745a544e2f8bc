#include "engine/tasks/Beside.h"

#include <thread>

namespace Engine {

void StartThread(std::function<void()> run) {
    std::thread(std::move(run)).detach();
}

}  // namespace Engine
