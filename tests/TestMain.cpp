// The start of every test program. What the game logs is kept, and printed only with the test that failed.
#include <gtest/gtest.h>

#include <csignal>
#include <cstdio>

#include "engine/base/Log.h"

namespace {

std::string& Lines() {
    static std::string lines;
    return lines;
}

void PrintLog() {
    std::fwrite(Lines().data(), 1, Lines().size(), stderr);
    Lines().clear();
}

class QuietUnlessFailed : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Lines().clear();
        before_ = Engine::Log::SetSink([](Engine::LogLevel, std::string_view text) {
            Lines().append("  log: ").append(text).append("\n");
        });
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        Engine::Log::SetSink(std::move(before_));
        if (test.result()->Failed()) PrintLog();
    }

    Engine::Log::Sink before_;
};

}  // namespace

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new QuietUnlessFailed);
    for (int signal : {SIGSEGV, SIGABRT}) {
        static struct sigaction before[NSIG];
        struct sigaction printFirst{};
        // The same fault comes again when this returns, and then ends the program in its usual way.
        printFirst.sa_handler = [](int signal) {
            sigaction(signal, &before[signal], nullptr);
            PrintLog();
        };
        sigaction(signal, &printFirst, &before[signal]);
    }
    return RUN_ALL_TESTS();
}
