#include "app/WindowLoop.h"

#include <chrono>
#include <thread>

#include "app/Application.h"

namespace App {

void RunInWindow(Application& application) {
    using Clock = std::chrono::steady_clock;
    auto last = Clock::now();
    float seconds = 0;
    while (application.RunFrame(seconds)) {
        // A display that waits for its own next picture leaves little to wait here.
        std::this_thread::sleep_until(last +
                                      std::chrono::duration_cast<Clock::duration>(
                                          std::chrono::duration<double>(1.0 / application.FrameRate())));
        auto now = Clock::now();
        seconds = std::chrono::duration<float>(now - last).count();
        last = now;
    }
}

}  // namespace App
