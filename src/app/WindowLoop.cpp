#include "app/WindowLoop.h"

#include <chrono>
#include <csignal>
#include <ctime>
#include <thread>
#include <utility>

#include "app/Application.h"

namespace App {

namespace {

// Counts the hours in which the machine sleeps, too; steady_clock stands still then.
double SecondsSinceBoot() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

}  // namespace

void RunInWindow(Application& application) {
    // A closed terminal ends the game as the system does: everything is saved first.
    std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    double last = SecondsSinceBoot();
    float seconds = 0;
    while (application.RunFrame(seconds)) {
        // A little early, so that a display that waits for its own next picture sets the pace; two clocks
        // that drift apart would miss one every few seconds.
        const double next = last + 1.0 / application.FrameRate() - 0.001;
        std::this_thread::sleep_for(std::chrono::duration<double>(next - SecondsSinceBoot()));
        const double now = SecondsSinceBoot();
        seconds = static_cast<float>(now - std::exchange(last, now));
    }
}

}  // namespace App
