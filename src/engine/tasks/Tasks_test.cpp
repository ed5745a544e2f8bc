#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/tasks/Completion.h"
#include "engine/tasks/TaskScope.h"

namespace Engine {
namespace {

class Tasks : public testing::Test {
protected:
    void Frame(float seconds = 0.1f) {
        clock.BeginFrame(seconds);
        loop.Tick();
        loop.EndFrame();
    }
    FrameClock clock;
    TaskLoop loop{clock};
    std::string heard;
};

struct Noisy {
    std::string& heard;
    ~Noisy() { heard += '~'; }
};

TEST_F(Tasks, RunInsideTheCallUpToTheFirstRealWait) {
    auto child = [&]() -> Task<int> {
        heard += 'c';
        co_return 4;
    };
    auto parent = [&]() -> Task<int> {
        heard += 'p';
        int value = co_await child();
        heard += std::to_string(value);
        co_await NextFrame();
        heard += 'n';
        co_return value + 1;
    };
    Task<int> task = parent();
    EXPECT_EQ(heard, "pc4");
    EXPECT_FALSE(task.IsDone());
    Frame();
    EXPECT_EQ(heard, "pc4n");
    EXPECT_EQ(task.Result(), 5);
}

TEST_F(Tasks, GameTimeStandsStillWhileMenusGoOn) {
    clock.SetTimeScale(0);
    auto game = [&]() -> Task<> {
        co_await Seconds(0.15f);
        heard += 'g';
    };
    auto menu = [&]() -> Task<> {
        co_await UnscaledSeconds(0.15f);
        heard += 'm';
    };
    Task<> a = game(), b = menu();
    Frame();
    Frame();
    EXPECT_EQ(heard, "m");
    clock.SetTimeScale(1);
    Frame();
    Frame();
    EXPECT_EQ(heard, "mg");
}

TEST_F(Tasks, AWaitDoesNotCountTheFrameInWhichItBegins) {
    auto work = [&]() -> Task<> {
        co_await UnscaledSeconds(5);
        heard += "over";
    };
    clock.BeginFrame(3600);  // back after an hour
    Task<> task = work();
    loop.Tick();
    Frame(4);
    EXPECT_EQ(heard, "");
    Frame(1);
    EXPECT_EQ(heard, "over");
}

TEST_F(Tasks, AWaitForSomethingCanHaveALimit) {
    bool isThere = false;
    auto work = [&](float longest) -> Task<> {
        co_await Until([&] { return isThere; }, longest);
        heard += isThere ? "there " : "late ";
    };
    Task<> hasty = work(2), patient = work(4);
    Frame(1);
    EXPECT_EQ(heard, "");
    Frame(1);
    EXPECT_EQ(heard, "late ");
    isThere = true;
    Frame(1);
    EXPECT_EQ(heard, "late there ");
}

TEST_F(Tasks, CancellationCarriesItsTokenAndRunsTheHandlers) {
    CancellationSource outer, other;
    CancellationSource linked({outer.Token(), other.Token()});
    auto work = [&](CancellationToken token) -> Task<> {
        std::exception_ptr cancelled;
        try {
            co_await Until([] { return false; }, token);
        } catch (const OperationCancelled& error) {
            heard += error.Token() == token ? 'y' : 'n';
            cancelled = std::current_exception();
        }
        co_await NextFrame();  // a roll-back may wait
        heard += 'r';
        std::rethrow_exception(cancelled);
    };
    Task<> task = work(linked.Token());
    other.Cancel();
    EXPECT_EQ(heard, "");
    Frame();
    EXPECT_EQ(heard, "y");
    Frame();
    EXPECT_EQ(heard, "yr");
    EXPECT_THROW(task.Result(), OperationCancelled);
}

TEST_F(Tasks, AnErrorPassesOnAsTheSameObject) {
    const std::exception* thrown = nullptr;
    auto fail = [&]() -> Task<> {
        co_await NextFrame();
        throw std::runtime_error("broken");
    };
    auto middle = [&]() -> Task<> {
        try {
            co_await fail();
        } catch (const std::exception& error) {
            thrown = &error;
            throw;
        }
    };
    Task<> task = middle();
    Frame();
    try {
        task.Result();
        FAIL();
    } catch (const std::exception& error) {
        EXPECT_EQ(&error, thrown);
    }
}

TEST_F(Tasks, DroppedWorkEndsWhereItWaitsAndFailuresAreReportedOnce) {
    LogRecorder log;
    {
        TaskScope scope;
        scope.Run([](std::string& heard) -> Task<> {
            Noisy local{heard};
            co_await NextFrame();
            heard += 'x';
        }(heard));
        scope.Run([]() -> Task<> {
            co_await NextFrame();
            throw std::runtime_error("nobody hears");
        }());
        scope.Clear();
        scope.Run([]() -> Task<> {
            throw std::runtime_error("at once");
            co_return;
        }());
    }
    Frame();
    EXPECT_EQ(heard, "~");
    std::string text = log.Take();
    EXPECT_NE(text.find("at once"), std::string::npos);
    EXPECT_EQ(text.find("nobody hears"), std::string::npos);
}

TEST_F(Tasks, AScopeMayEndFromInsideItsOwnTask) {
    auto scope = std::make_unique<TaskScope>();
    auto closing = [&](CancellationToken) -> Task<> {
        Noisy local{heard};
        co_await NextFrame();
        scope.reset();
        heard += 'a';
        co_await NextFrame();
        heard += 'b';
    };
    scope->Run(closing({}));
    Frame();
    EXPECT_EQ(heard, "a~");
    Frame();
    EXPECT_EQ(heard, "a~");
}

TEST_F(Tasks, CompletionWakesAllWaitersAndHeedsTheirTokens) {
    Completion<int> answer;
    CancellationSource impatient;
    auto wait = [&](CancellationToken token) -> Task<int> { co_return co_await answer.Wait(token); };
    Task<int> a = wait({}), b = wait(impatient.Token()), c = wait({});
    impatient.Cancel();
    Frame();
    EXPECT_THROW(b.Result(), OperationCancelled);
    EXPECT_TRUE(answer.SetResult(7));
    EXPECT_FALSE(answer.SetResult(8));
    EXPECT_EQ(a.Result(), 7);
    EXPECT_EQ(c.Result(), 7);
    EXPECT_EQ(wait({}).Result(), 7);
}

TEST_F(Tasks, TheGateLetsOneThroughAtATime) {
    AsyncGate gate;
    auto work = [&](char mark) -> Task<> {
        auto pass = co_await gate.Enter();
        heard += mark;
        co_await Frames(2);
        heard += mark;
    };
    Task<> a = work('a'), b = work('b'), c = work('c');
    for (int i = 0; i < 12; ++i) Frame();
    EXPECT_EQ(heard, "aabbcc");
}

TEST_F(Tasks, AllOfSeveral) {
    auto after = [&](int frames, char mark) -> Task<> {
        Noisy local{heard};
        co_await Frames(frames);
        heard += mark;
    };
    std::vector<Task<>> tasks;
    tasks.push_back(after(3, 'a'));
    tasks.push_back(after(1, 'b'));
    Task<> all = WhenAll(std::move(tasks));
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_TRUE(all.IsDone());
    EXPECT_EQ(heard, "b~a~");
}

}  // namespace
}  // namespace Engine
