// Trusted time and what counts by it, with a time server that can be told to lie.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/net/LocalNetwork.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/lifecycle/AppInterruptObserver.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/AppTimeTracker.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/NtpMessage.h"
#include "quarrow/core/time/PauseService.h"
#include "quarrow/core/time/TimeCyclesConfig.h"
#include "quarrow/core/time/TimeCyclesService.h"

namespace Infrastructure {
namespace {

using Engine::DateTime;
using testing::ElementsAre;

std::string Answer(uint32_t seconds, uint32_t fraction, uint8_t first = 0x1C) {
    std::string bytes(48, '\0');
    bytes[0] = static_cast<char>(first);
    for (int i = 0; i < 4; ++i) {
        bytes[40 + i] = static_cast<char>(seconds >> (24 - 8 * i));
        bytes[44 + i] = static_cast<char>(fraction >> (24 - 8 * i));
    }
    return bytes;
}
std::string AnswerOf(DateTime time) {
    static const DateTime Epoch(1900, 1, 1);
    return Answer(static_cast<uint32_t>(time - Epoch), 0);
}

TEST(NtpMessage, ReadsTheTimeAndRefusesLiars) {
    constexpr uint32_t NewYear2024 = 3'913'056'000;
    EXPECT_EQ(NtpMessage::ReadTransmitTime(Answer(NewYear2024, 0x80000000), "host"),
              DateTime(2024, 1, 1).AddSeconds(0.5));
    EXPECT_EQ(NtpMessage::ReadTransmitTime(Answer(NewYear2024, 0, 0x24), "host"), DateTime(2024, 1, 1));
    EXPECT_EQ(NtpMessage::ReadTransmitTime(Answer(0, 0), "host"), DateTime(2036, 2, 7, 6, 28, 16));

    struct {
        const char* lie;
        std::string answer;
    } cases[] = {
        {"version 2", Answer(NewYear2024, 0, 0x14)},
        {"a broadcast", Answer(NewYear2024, 0, 0x1D)},
        {"not synchronised", Answer(NewYear2024, 0, 0xDC)},
        {"too long", Answer(NewYear2024, 0) + std::string(20, '\0')},
        {"too short", Answer(NewYear2024, 0).substr(0, 47)},
        {"empty", ""},
    };
    for (const auto& [lie, answer] : cases) {
        EXPECT_THROW(NtpMessage::ReadTransmitTime(answer, "host"), std::runtime_error) << lie;
    }
}

class TimeTest : public testing::Test {
protected:
    TimeTest() {
        configs.Get<DateTimeServiceConfig>().ReplaceData(
            R"({"datas": [{"networkTimeoutMs": 2000}], "nptServers": [{"address": "first"}, {"address": "second"}]})");
    }
    void Frame(float seconds = 0.125f) {
        deviceClock.Advance(seconds);
        trueTime = trueTime.AddSeconds(seconds);
        clock.BeginFrame(seconds);
        loop.Tick();
        loop.EndFrame();
    }
    void Await(Engine::Task<> task) {
        for (int i = 0; i < 1000 && !task.IsDone(); ++i) Frame();
        ASSERT_TRUE(task.IsDone());
        task.Result();
    }
    void Away(double seconds) {
        interrupts.OnPause(true);
        deviceClock.Advance(seconds);
        trueTime = trueTime.AddSeconds(seconds);
        clock.BeginFrame(static_cast<float>(seconds));
        interrupts.OnPause(false);
    }
    double Error() const { return service.TryGetServerTime().now - trueTime; }
    bool IsTrusted() const { return service.TryGetServerTime().isTrusted; }

    Engine::LogRecorder log;
    Engine::FrameClock clock;
    Engine::TaskLoop loop{clock};
    Engine::ManualClock deviceClock{DateTime(2026, 1, 5, 12)};
    DateTime trueTime{2026, 1, 7, 9};  // the player's device is two days behind
    int questions = 0;
    std::function<std::string()> answer = [this] { return AnswerOf(trueTime); };
    Engine::LocalNetwork network{{}, [this](std::string_view) {
                                     ++questions;
                                     return answer();
                                 }};
    ConfigProvider configs{Engine::ContentFolder("")};
    AppInterruptObserver interrupts;
    DateTimeService service{configs, deviceClock, clock, network, interrupts};
};

TEST_F(TimeTest, RunsOnTheServersTimeWhateverTheDeviceSays) {
    int changes = 0;
    auto heard = service.OnChange.Subscribe([&](TimeChangeReason) { ++changes; });
    EXPECT_FALSE(IsTrusted());
    Await(service.InitializeAsync({}));
    Frame(10);
    EXPECT_TRUE(IsTrusted());
    EXPECT_NEAR(Error(), 0, 1);  // the answers have whole seconds
    EXPECT_EQ(changes, 1);
    Await(service.TimeResyncAsync({}));
    EXPECT_EQ(questions, 1);

    // A clock that was moved while the game runs is noticed, and changes nothing.
    Frame(60);
    deviceClock.Advance(-120);
    EXPECT_NEAR(Error(), 0, 1);
    Await(service.TimeResyncAsync({}));
    EXPECT_EQ(questions, 2);
    EXPECT_EQ(changes, 2);
    EXPECT_NEAR(Error(), 0, 1);
}

// Each server may be asked once in 64 seconds, and there are two.
TEST_F(TimeTest, ComesSoonAfterALongSilence) {
    Await(service.InitializeAsync({}));
    for (int silence = 120; silence < 190; silence += 7) {
        answer = [] { return ""; };
        Away(100);
        for (int i = 0; i < silence * 8; ++i) Frame();
        EXPECT_FALSE(IsTrusted());
        answer = [this] { return AnswerOf(trueTime); };
        double seconds = 0;
        for (; !IsTrusted() && seconds < 64; seconds += 0.125) Frame();
        EXPECT_LT(seconds, 40) << "after " << silence << " s";
    }
}

// A phone whose date is behind would cut short what is right.
TEST_F(TimeTest, LimitsADateByTheRightTimeAlone) {
    const DateTime late(2030, 1, 1), latest(2026, 1, 8);
    DateTime saved = late;
    service.Limit(saved, latest);
    EXPECT_EQ(saved, late);
    Await(service.InitializeAsync({}));
    service.Limit(saved, latest);
    EXPECT_EQ(saved, latest);
}

TEST_F(TimeTest, ALongAbsenceNeedsANewAnswer) {
    interrupts.OnFocus(true);  // as every window's first
    Await(service.InitializeAsync({}));
    interrupts.OnFocus(true);
    Away(4);
    EXPECT_TRUE(IsTrusted());
    EXPECT_NEAR(Error(), 0, 1);
    Away(100);
    EXPECT_FALSE(IsTrusted());
    EXPECT_NEAR(Error(), 0, 1) << "the device is as wrong as it was";
    for (int i = 0; i < 2; ++i) Frame();
    EXPECT_TRUE(IsTrusted());
    EXPECT_NEAR(Error(), 0, 1);
}

// The answer that is under way then seems to have taken a day.
TEST_F(TimeTest, ADateThatIsSetDuringAQuestionIsAskedForAnew) {
    Await(service.InitializeAsync({}));
    network.SetFarEnd({.delaySeconds = 0.5});
    Away(10);
    for (int i = 0; i < 2; ++i) Frame();
    interrupts.OnPause(true);
    deviceClock.Advance(86400);
    interrupts.OnPause(false);
    for (int i = 0; i < 8; ++i) Frame();
    EXPECT_TRUE(IsTrusted());
    EXPECT_NEAR(Error(), 0, 1);
}

TEST_F(TimeTest, TriesTheNextServerAndAsksNoneTooOften) {
    answer = [this] { return questions == 1 ? "nonsense" : AnswerOf(trueTime); };
    Await(service.InitializeAsync({}));
    EXPECT_EQ(questions, 2);
    EXPECT_TRUE(IsTrusted());
    EXPECT_TRUE(log.Contains("[DateTimeService]. ERROR: Received message is not a valid size"));

    Away(10);
    Await(service.TimeResyncAsync({}));
    EXPECT_EQ(questions, 2);
    EXPECT_FALSE(IsTrusted());
}

// As on a phone that has just been switched on, or taken out of a tunnel.
TEST_F(TimeTest, ComesSoonWhereTheNetworkKnowsNoNamesAtFirst) {
    bool areNamesKnown = false;
    network.SetLosses([&](std::string_view host) {
        return areNamesKnown || host == "127.0.0.1" ? Engine::Loss::None : Engine::Loss::Request;
    });
    const double before = clock.UnscaledTime();
    Await(service.InitializeAsync({}));
    EXPECT_LT(clock.UnscaledTime() - before, 1) << "the start goes on";
    for (int i = 0; i < 40; ++i) Frame();
    areNamesKnown = true;
    for (int i = 0; i < 40; ++i) Frame();
    EXPECT_TRUE(IsTrusted());
}

TEST_F(TimeTest, ServersThatWereOutOfReachForLongAreAskedAgain) {
    answer = [] { return ""; };
    Await(service.InitializeAsync({}));
    for (int scene = 0; scene < 4; ++scene) {
        Frame(100);
        Await(service.TimeResyncAsync({}));
    }
    EXPECT_FALSE(IsTrusted());
    answer = [this] { return AnswerOf(trueTime); };
    Frame(100);
    Await(service.TimeResyncAsync({}));
    EXPECT_TRUE(IsTrusted());
}

TEST_F(TimeTest, SilenceNeverHoldsTheStartForLong) {
    answer = [] { return ""; };
    double before = clock.UnscaledTime();
    Await(service.InitializeAsync({}));
    EXPECT_LT(clock.UnscaledTime() - before, 3.3);
    EXPECT_TRUE(log.Contains("NTP receive timeout."));
    EXPECT_EQ(service.TryGetServerTime().now, deviceClock.UtcNow());
    Await(service.TimeResyncAsync({}));
    EXPECT_EQ(questions, 2);

    network.SetReachable(false);
    Frame(100);
    Await(service.TimeResyncAsync({}));
    EXPECT_EQ(questions, 2);
}

TEST_F(TimeTest, TheGamesPaceOutlivesAPause) {
    PauseService pause(clock);
    service.SetDefaultTimeScale(0.5f);
    EXPECT_EQ(clock.TimeScale(), 0.5f);
    pause.Pause(this);
    service.SetDefaultTimeScale(1);
    EXPECT_EQ(clock.TimeScale(), 0);
    pause.Resume(this);
    EXPECT_EQ(clock.TimeScale(), 1);
}

TEST_F(TimeTest, CountsWhatThePlayerSees) {
    Progress progress;
    progress.appState.totalFocusedSeconds = 100;
    AppTimeTracker tracker(clock, interrupts);
    tracker.Initialize();
    tracker.Load(progress);
    clock.BeginFrame(10.7f);
    interrupts.OnFocus(false);
    clock.BeginFrame(60);
    interrupts.OnFocus(true);
    clock.BeginFrame(5.5f);
    tracker.Save(progress);
    EXPECT_EQ(progress.appState.totalFocusedSeconds, 115);
    EXPECT_EQ(progress.appState.totalActiveSeconds, 76);
    EXPECT_EQ(tracker.GetCurrentFocusedSessionSeconds(), 5);
}

class TimeCyclesTest : public TimeTest {
protected:
    TimeCyclesTest() {
        configs.Get<TimeCyclesConfig>().ReplaceData(
            R"({"datas": [{"cycleType": "Daily", "targetHour": 3}, {"cycleType": "Monthly"}, {"cycleType": "Daily"}]})");
        cycles.Load(progress);
    }
    void Start() {
        Await(service.InitializeAsync({}));
        cycles.Initialize();
        Tick(0.125f);
    }
    void Tick(float seconds) {
        Frame(seconds);
        cycles.Tick();
    }

    Progress progress;
    TimeCyclesService cycles{configs, service, interrupts, clock};
    std::vector<TimeCycleType> resets;
    Engine::Subscription heard =
        cycles.OnCycleReset.Subscribe([this](TimeCycleType type) { resets.push_back(type); });
};

TEST_F(TimeCyclesTest, TheFirstStartBeginsEachCycleOnce) {
    Start();
    EXPECT_THAT(resets, ElementsAre(TimeCycleType::Daily, TimeCycleType::Monthly));
    const auto& saved = progress.appState.timeCycle.states;
    ASSERT_EQ(saved.size(), 2u);
    EXPECT_EQ(saved[0].nextResetDate, DateTime(2026, 1, 8, 3));
    EXPECT_EQ(saved[1].nextResetDate, DateTime(2026, 2, 1));
}

// Frames of any length, and time servers that differ by seconds and are asked right at midnight.
TEST_F(TimeCyclesTest, EachCycleBeginsOnceAndNeverEarly) {
    configs.Get<TimeCyclesConfig>().ReplaceData(
        R"({"datas": [{"cycleType": "Daily"}, {"cycleType": "Monthly"}, {"cycleType": "Weekly", "targetDayOfWeek": 1},
                      {"cycleType": "SuperDiscountWeekly", "targetDayOfWeek": 5}]})");
    Start();
    resets.clear();
    std::mt19937 random(1);
    auto any = [&random](float least, float most) {
        return std::uniform_real_distribution(least, most)(random);
    };
    answer = [&] { return AnswerOf(trueTime.AddSeconds(any(-3, 3))); };
    std::map<TimeCycleType, DateTime> due;
    auto remember = [&](TimeCycleType type) {
        due[type] = cycles.TryGetCycleItemReadable(type)->NextResetDate();
    };
    for (TimeCycleType type : {TimeCycleType::Daily, TimeCycleType::Monthly, TimeCycleType::Weekly,
                               TimeCycleType::SuperDiscountWeekly})
        remember(type);
    auto begun = cycles.OnCycleReset.Subscribe([&](TimeCycleType type) {
        const double late = service.TryGetServerTime().now - due[type];
        EXPECT_TRUE(late >= 0 && late < 7) << Engine::EnumName(type) << " " << late;
        remember(type);
    });
    ITimeCycleReadable& day = *cycles.TryGetCycleItemReadable(TimeCycleType::Daily);
    auto ticks = day.OnSecondTick.Subscribe([](double left) { EXPECT_GE(left, 0); });
    for (int midnight = 1; midnight <= 28; ++midnight) {
        while (day.TimeRest() > 100) Tick(static_cast<float>(day.TimeRest()) - 90);
        for (float seconds = 0; seconds < 180; seconds += 0.1f) {
            Tick(any(0.001f, 0.2f));
            deviceClock.Advance(2 * any(-1, 1));  // so that the right time is asked for
            if (any(0, 1) < 0.05f) service.TimeResync();
        }
        EXPECT_EQ(std::ranges::count(resets, TimeCycleType::Daily), midnight);
    }
    EXPECT_EQ(std::ranges::count(resets, TimeCycleType::Weekly), 4);
    EXPECT_EQ(std::ranges::count(resets, TimeCycleType::SuperDiscountWeekly), 4);
    EXPECT_EQ(std::ranges::count(resets, TimeCycleType::Monthly), 1);
    EXPECT_GT(questions, 50);
}

TEST_F(TimeCyclesTest, ADayThatEndedMeanwhileIsToldOfOnReturn) {
    Start();
    resets.clear();
    Away(3600);
    cycles.Tick();  // the long frame
    EXPECT_TRUE(resets.empty());
    Away(20 * 3600);
    cycles.Tick();
    Tick(0.125f);
    EXPECT_THAT(resets, ElementsAre(TimeCycleType::Daily));
}

TEST_F(TimeCyclesTest, ADateFromAClockThatWasWrongHealsWithTheRightTime) {
    for (double ahead : {86400.0, 1600 * 86400.0}) {
        SCOPED_TRACE(ahead);
        service.Deinitialize();
        cycles.Deinitialize();
        progress.appState.timeCycle = {};
        deviceClock.Advance(trueTime.AddSeconds(ahead) - deviceClock.UtcNow());
        answer = [] { return ""; };
        Start();
        for (int i = 0; i < 100; ++i) Tick(0.125f);  // until the servers have been asked
        EXPECT_THAT(resets, ElementsAre(TimeCycleType::Daily, TimeCycleType::Monthly));
        resets.clear();
        answer = [this] { return AnswerOf(trueTime); };
        Frame(100);
        Await(service.TimeResyncAsync({}));
        Tick(0.125f);
        EXPECT_TRUE(resets.empty()) << "the day that runs has begun before";
        EXPECT_EQ(cycles.TryGetCycleItemReadable(TimeCycleType::Daily)->NextResetDate(),
                  DateTime(2026, 1, 8, 3));
        EXPECT_EQ(cycles.TryGetCycleItemReadable(TimeCycleType::Monthly)->NextResetDate(),
                  DateTime(2026, 2, 1));
    }
}

// The week that runs was promised to the player, but not the one after it.
TEST_F(TimeCyclesTest, AWeekThatTheTableHasMovedKeepsItsEnd) {
    auto start = [this](int day) {
        cycles.Deinitialize();
        configs.Get<TimeCyclesConfig>().ReplaceData(
            fmt::format(R"({{"datas": [{{"cycleType": "Weekly", "targetDayOfWeek": {}}}]}})", day));
        Start();
        return cycles.TryGetCycleItemReadable(TimeCycleType::Weekly)->NextResetDate();
    };
    const DateTime friday(2026, 1, 9);
    EXPECT_EQ(start(5), friday);
    EXPECT_EQ(start(4), friday);
    progress.appState.timeCycle.states.at(0).nextResetDate = friday.AddDays(7);  // by a clock that was ahead
    EXPECT_EQ(start(4), friday.AddDays(-1));
}

TEST(TimeCycles, NextResetDate) {
    using enum TimeCycleType;
    constexpr auto Monday = Engine::DayOfWeek::Monday;
    struct {
        DateTime now;
        TimeCycleType type;
        int hour;
        bool isIncludeCheckTime;
        DateTime next;
    } cases[] = {
        {{2024, 5, 10, 3}, Daily, 3, false, {2024, 5, 11, 3}},
        {{2024, 5, 10, 2, 59, 59}, Daily, 3, false, {2024, 5, 10, 3}},
        {{2024, 5, 13}, Weekly, 0, false, {2024, 5, 20}},
        {{2024, 5, 13}, Weekly, 0, true, {2024, 5, 13}},
        {{2024, 5, 13, 1}, SuperDiscountWeekly, 0, true, {2024, 5, 20}},
        {{2024, 1, 31, 12}, Monthly, 0, false, {2024, 2, 1}},
        {{2024, 2, 1}, Monthly, 0, false, {2024, 3, 1}},
        {{2024, 12, 1, 5}, Monthly, 0, false, {2025, 1, 1}},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(TimeCyclesService::GetNextResetDate(c.now, c.type, c.hour, 0, Monday, c.isIncludeCheckTime),
                  c.next)
            << c.now.ToIso8601() << " " << Engine::EnumName(c.type);
    }
    EXPECT_THROW(TimeCyclesService::GetNextResetDate({}, static_cast<TimeCycleType>(7), 0, 0, Monday, false),
                 std::out_of_range);
}

}  // namespace
}  // namespace Infrastructure
