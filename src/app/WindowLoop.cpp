#include "app/WindowLoop.h"

#include <chrono>

#include "app/Application.h"

namespace App {

void RunInWindow(Application& application) {
    using Clock = std::chrono::steady_clock;
    auto last = Clock::now();
    float seconds = 0;
    while (application.RunFrame(seconds)) {
        auto now = Clock::now();
        seconds = std::chrono::duration<float>(now - last).count();
        last = now;
    }
}

}  // namespace App
