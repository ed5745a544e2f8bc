#include "app/WindowLoop.h"

#include <chrono>
#include <csignal>
#include <thread>

#include "app/Application.h"

namespace App {

void RunInWindow(Application& application) {
    // A closed terminal ends the game as the system does: everything is saved first.
    std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    using Clock = std::chrono::steady_clock;
    auto last = Clock::now();
    float seconds = 0;
    while (application.RunFrame(seconds)) {
        // A little early, so that a display that waits for its own next picture sets the pace; two clocks
        // that drift apart would miss one every few seconds.
        std::chrono::duration<double> wait(1.0 / application.FrameRate() - 0.001);
        std::this_thread::sleep_until(last + std::chrono::duration_cast<Clock::duration>(wait));
        auto now = Clock::now();
        seconds = std::chrono::duration<float>(now - last).count();
        last = now;
    }
}

}  // namespace App
