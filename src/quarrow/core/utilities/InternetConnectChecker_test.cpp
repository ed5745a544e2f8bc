#include "quarrow/core/utilities/InternetConnectChecker.h"

#include <gtest/gtest.h>

#include "engine/net/LocalNetwork.h"
#include "engine/tasks/TaskLoop.h"

namespace Infrastructure {
namespace {

class InternetConnectCheckerTest : public testing::Test {
protected:
    // "yes", "no", or "cancelled" when no answer came in time.
    std::string Await(Engine::Task<bool> task) {
        for (int i = 0; i < 1000 && !task.IsDone(); ++i) {
            clock.BeginFrame(0.1f);
            loop.Tick();
        }
        try {
            return task.Result() ? "yes" : "no";
        } catch (const Engine::OperationCancelled&) {
            return "cancelled";
        }
    }
    Engine::FrameClock clock;
    Engine::TaskLoop loop{clock};
    Engine::LocalAnswer answer;
    int requests = 0;
    Engine::LocalNetwork network{[this](const Engine::HttpRequest&) {
        ++requests;
        return answer;
    }};
    InternetConnectChecker checker{network};
};

TEST_F(InternetConnectCheckerTest, TellsAnswersFromSilence) {
    for (auto [status, expected] : {std::pair(204, "yes"), {302, "yes"}, {404, "no"}, {500, "no"}}) {
        answer.status = status;
        EXPECT_EQ(Await(checker.Have({})), expected) << status;
    }
    answer.dropped = true;
    EXPECT_EQ(Await(checker.Have({})), "no");
    answer = {{.status = 204}, 10};
    EXPECT_EQ(Await(checker.Have({})), "cancelled");
    EXPECT_TRUE(checker.IsReady());
    network.SetReachable(false);
    EXPECT_EQ(Await(checker.Have({})), "no");
    EXPECT_EQ(requests, 6);
}

TEST_F(InternetConnectCheckerTest, OneWaitsForTheOther) {
    answer = {{.status = 204}, 1};
    Engine::CancellationSource leaving;
    auto first = checker.Have({});
    auto second = checker.Have(leaving.Token());
    auto third = checker.Have({});
    EXPECT_EQ(requests, 1);
    leaving.Cancel();
    EXPECT_EQ(Await(std::move(second)), "cancelled");
    EXPECT_EQ(Await(std::move(third)), "yes");
    EXPECT_EQ(Await(std::move(first)), "yes");
    EXPECT_EQ(requests, 2);
}

}  // namespace
}  // namespace Infrastructure
