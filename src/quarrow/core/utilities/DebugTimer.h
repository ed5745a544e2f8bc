// Logs how long each part of a piece of work takes. Nothing in the game uses it: add it while you measure.
//
//     DebugTimer timer("Shop");    timer.Start();
//     ReadOffers();                timer.AppendAndRestart("offers");
//     BuildCells();                timer.AppendAndRestart("cells");
//     timer.PrintAndClear();       // one entry of the log with a line for each part
#pragma once

#include <string>
#include <string_view>

namespace Infrastructure {

class DebugTimer {
public:
    explicit DebugTimer(std::string tag) : tag_(std::move(tag)) {}

    void Start();
    // A part that took a second or more is marked.
    void AppendAndRestart(std::string_view part);
    void PrintAndClear();

private:
    void Append(std::string_view part, double seconds, bool canWarn);

    std::string tag_;
    std::string msg_;
    double start_ = 0, partStart_ = 0;  // seconds of a steady clock
};

}  // namespace Infrastructure
