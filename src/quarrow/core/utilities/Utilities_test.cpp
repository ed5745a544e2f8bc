#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "engine/json/Json.h"
#include "engine/net/Encoding.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsScene.h"
#include "engine/scene/World.h"
#include "quarrow/core/utilities/ClassSizeCalculator.h"
#include "quarrow/core/utilities/GameplayUtils.h"
#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/core/utilities/SerializableDateTime.h"
#include "quarrow/core/utilities/StringExtensions.h"
#include "quarrow/core/utilities/StringUtils.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/core/utilities/Timer.h"
#include "quarrow/core/utilities/Utils.h"

namespace Infrastructure {
namespace {

using Engine::DateTime;
using Engine::DayOfWeek;
using Engine::Random;
using Engine::Vec3;

// A block with any length before any bytes.
std::string Package(uint32_t length, std::string_view bytes) {
    std::string block;
    for (int i = 0; i < 4; ++i) block += static_cast<char>(length >> (8 * i));
    return Engine::ToBase64(block.append(bytes));
}

TEST(StringUtils, KeepsTheFormThatLevelsAndSavesAreStoredIn) {
    EXPECT_TRUE(StringUtils::CompressString("abc").starts_with("AwAAAB+L"));
    std::string level = "{\"name\":\"\xC3\xA9\"}";
    for (int i = 0; i < 12; ++i) level += level;
    for (const std::string& text : {std::string(), std::string("abc"), level}) {
        EXPECT_EQ(StringUtils::DecompressString(StringUtils::CompressString(text)), text);
    }
    std::string gzip = Engine::GzipCompress("abcdef");
    EXPECT_EQ(StringUtils::DecompressString(Package(8, gzip)), std::string("abcdef\0\0", 8));
    EXPECT_EQ(StringUtils::DecompressString(Package(2, gzip)), "ab");
}

TEST(StringUtils, DamagedTextIsAnErrorAndTakesNoMemory) {
    std::string gzip = Engine::GzipCompress("abcdef");
    for (const std::string& text :
         {std::string(), std::string("AwA="), std::string("AwAA AB+L"), Package(0xFFFFFFFF, gzip),
          Package(1u << 30, gzip), Package(6, "abcdef"), Package(6, gzip.substr(0, 12)), Package(6, "")}) {
        EXPECT_THROW(StringUtils::DecompressString(text), std::runtime_error) << text;
    }
}

TEST(JsonUtils, BuildsExtrasWhoseTextsAreEscaped) {
    std::string extra = "{";
    extra += JsonUtils::CreateValue("time_start", 90.0f);
    extra += JsonUtils::CreateValue("winstreak_level", 2);
    extra += JsonUtils::CreateValue("name", "a \"b\"");
    extra += JsonUtils::CreateValue("days", std::vector{1, 2, 3});
    extra += JsonUtils::CreateValue("inner", std::string("{}"), false);
    extra += JsonUtils::CreateValue("share", std::nan(""));
    JsonUtils::AppendLast(extra, '}', ',');
    EXPECT_EQ(
        extra,
        R"({"time_start":90.00,"winstreak_level":2,"name":"a \"b\"","days":"1,2,3","inner":{},"share":null})");
    std::string empty = "{";
    JsonUtils::AppendLast(empty, '}', ',');
    EXPECT_EQ(empty, "{}");
}

TEST(SerializableVector, LeavesOutWhatIsNextToNothing) {
    EXPECT_EQ(Engine::ToJson(SerializableVector3(0, 0.0004f, 2.5f)), R"({"z":2.5})");
    EXPECT_EQ(Engine::ToJson(SerializableVector3(0.0009f, 0.002f, -3)), R"({"y":0,"z":-3})");
    EXPECT_EQ(Engine::ToJson(SerializableVector3F4(0.0009f, 0.12345f, 100)),
              R"({"x":0.0009,"y":0.1235,"z":100})");
    const float endless = std::numeric_limits<float>::infinity();
    EXPECT_EQ(Engine::ToJson(SerializableVector3(endless, std::nanf(""), 1)), R"({"z":1})");
    EXPECT_FALSE(SerializableVector3(0.0009f, 0, 0).HasValue());
    EXPECT_EQ(Engine::FromJson<SerializableVector3>(R"({"x":1,"z":"2.5"})"), SerializableVector3(1, 0, 2.5f));
}

TEST(SerializableDateTime, IsAMomentInFields) {
    auto value = Engine::FromJson<SerializableDateTime>(
        R"({"hour":23,"minute":59,"second":58,"day":28,"month":2,"years":2028,"millisecond":750,"kind":2})");
    SerializableDateTime later = Add(value, 1.5);
    EXPECT_EQ(later, (SerializableDateTime{0, 0, 0, 29, 2, 2028, 250, DateTimeKind::Local}));
    // Two hours ahead of universal time.
    EXPECT_EQ(ToDateTime(later, 7200), DateTime(2028, 2, 28, 22).AddSeconds(0.25));
    value.kind = DateTimeKind::Utc;
    EXPECT_EQ(ToSerializableDateTime(ToDateTime(value, 7200)), value);

    for (auto [month, day, hour] : {std::tuple(13, 1, 0), {4, 31, 0}, {2, 29, 0}, {1, 1, 24}}) {
        SerializableDateTime wrong{.hour = hour, .day = day, .month = month, .years = 2026};
        EXPECT_THROW(ToDateTime(wrong), std::out_of_range) << month << " " << day << " " << hour;
    }
}

TEST(TimeUtils, WritesEveryCountdown) {
    struct Case {
        std::string shown;
        const char* expected;
    };
    auto lettered = [](double seconds, bool zeros) {
        return TimeUtils::GetTimeString(seconds, 70, false, zeros);
    };
    const Case cases[] = {
        {TimeUtils::GetTimeString(59.9996, ":", false), "01:00"},
        {TimeUtils::GetTimeString(0, ":", false), "00:00"},
        {TimeUtils::GetTimeString(75, ":", true), "1:15"},
        {TimeUtils::GetTimeString(90061, ":", false), "25:01:01"},
        {TimeUtils::GetTimeString(86399.999, ":", false), "23:59:59"},
        {TimeUtils::GetTimeStringWithDays(2 * 86400 + 5 * 3600 + 189, ":"), "2d. 05:03:09"},
        {TimeUtils::GetTimeStringForWidget(86399), "23:59:59"},
        {TimeUtils::GetTimeStringForWidget(86400), "1<size=100%>d</size>"},
        {TimeUtils::GetTimeString(189, 0, true, false), "03 m 09 s"},
        {TimeUtils::GetTimeString(3789, 0, true, false), "01 h 03 m 09 s"},
        {lettered(3725, false), "1<size=70%>h</size> 02<size=70%>m</size> "},
        {lettered(3600, false), "1<size=70%>h</size>"},
        {lettered(3600, true), "1<size=70%>h</size> 00<size=70%>m</size> "},
        {lettered(93600, false), "1<size=70%>d</size> 2<size=70%>h</size>"},
        {lettered(42, false), "42<size=70%>s</size>"},
        {TimeUtils::GetStringFromDateTime(DateTime(2026, 2, 3, 4, 5, 6)), "04:05:06 03-02-2026"},
    };
    for (const Case& one : cases) EXPECT_EQ(one.shown, one.expected);
}

TEST(TimeUtils, FindsTheNextReset) {
    const DateTime monday(2026, 1, 5, 12);
    EXPECT_EQ(TimeUtils::GetNextDay(monday, 12, 0, 0), DateTime(2026, 1, 6, 12));
    EXPECT_EQ(TimeUtils::GetNextDay(monday, 12, 0, 1), DateTime(2026, 1, 5, 12, 0, 1));
    EXPECT_EQ(TimeUtils::GetNextMonthFirstDay(DateTime(2026, 1, 31, 12), 6, 0, 0), DateTime(2026, 2, 1, 6));
    EXPECT_EQ(TimeUtils::GetNextMonthFirstDay(DateTime(2026, 12, 1, 12), 6, 0, 0), DateTime(2027, 1, 1, 6));
    EXPECT_EQ(TimeUtils::GetNextWeekDay(monday, DayOfWeek::Monday, 13, 0, 0, false),
              DateTime(2026, 1, 5, 13));
    EXPECT_EQ(TimeUtils::GetNextWeekDay(monday, DayOfWeek::Monday, 11, 0, 0, false),
              DateTime(2026, 1, 12, 11));
    EXPECT_EQ(TimeUtils::GetNextWeekDay(monday, DayOfWeek::Monday, 12, 0, 0, true), monday);
    EXPECT_EQ(TimeUtils::GetNextWeekDay(monday, DayOfWeek::Monday, 12, 0, 0, false), monday.AddDays(7));
    EXPECT_EQ(TimeUtils::GetDayOfWeekFrom(monday, DayOfWeek::Sunday, 0, 0, 0), DateTime(2026, 1, 11));
    EXPECT_EQ(TimeUtils::GetDayOfWeekBeforeOrEqual(monday, DayOfWeek::Sunday, 0, 0, 0), DateTime(2026, 1, 4));
    EXPECT_THROW(TimeUtils::GetNextDay(monday, 24, 0, 0), std::out_of_range);
    EXPECT_TRUE(TimeUtils::IsBetween(0, 5, 1) && TimeUtils::IsBetween(6, 5, 1) &&
                TimeUtils::IsBetween(5, 5, 5));
    EXPECT_FALSE(TimeUtils::IsBetween(3, 5, 1));
}

TEST(StringExtensions, ChangesTheCaseOfNames) {
    EXPECT_EQ(ToSnakeCase("LevelFinished"), "level_finished");
    EXPECT_EQ(ToSnakeCase("Win2Streak"), "win2_streak");
    EXPECT_EQ(SnakeCaseToPascalCase("some_long_name"), "SomeLongName");
    EXPECT_EQ(SplitCamelCase("HTMLParserTest"), "HTML Parser Test");
    EXPECT_EQ(PrettyCamelCase("my_FancyName"), "my Fancy Name");
    EXPECT_TRUE(IsNullOrEmpty("   "));
}

ENGINE_ENUM(Step, int32_t, Last = 9, First = -1, Middle = 3);

TEST(Utils, NumbersIdsAndNextValues) {
    EXPECT_EQ(Utils::GetSpaceSeparatedNumberString(1234567), "1 234 567");
    EXPECT_EQ(Utils::GetSpaceSeparatedNumberString(999), "999");
    EXPECT_EQ(Utils::GetSpaceSeparatedNumberString(-1234.4f), "-1 234");
    EXPECT_EQ(Next(Step::First), Step::Middle);
    EXPECT_EQ(Next(Step::Last), Step::First);
    EXPECT_EQ(Next(static_cast<Step>(4)), Step::First);
    Random random(7);
    std::string id = Utils::GenerateUniqueId(random);
    EXPECT_EQ(id.size(), 36u);
    EXPECT_NE(id, Utils::GenerateUniqueId(random));
    EXPECT_EQ(BitUtils::FindLowestSetBitIndex(8), 3);
    EXPECT_EQ(BitUtils::FindLowestSetBitIndex(0), -1);
    EXPECT_EQ(BitUtils::SetBit(0, 33), 2u);
}

TEST(GameplayUtils, PlacesThingsFromTheCentreOutwards) {
    auto along = [](int count) {
        std::vector<float> z;
        for (Vec3 position : GameplayUtils::GetPositionsFromCenterToSides(1, 4, count))
            z.push_back(position.z);
        return z;
    };
    EXPECT_EQ(along(1), (std::vector<float>{0}));
    EXPECT_EQ(along(3), (std::vector<float>{0, -2, 2}));
    EXPECT_EQ(along(4), (std::vector<float>{0, -1, 1, -2}));

    // Along the object's own x, at its own place.
    Engine::FrameClock clock;
    Engine::World world(clock);
    Engine::Transform& shelf = world.AddRoot("Shelf").GetTransform();
    shelf.SetPosition({5, 1, 0});
    shelf.SetRotation(Engine::FromEuler({0, 90, 0}));
    auto row = GameplayUtils::GetPositionsStraightLine(shelf, 2, 4);
    ASSERT_EQ(row.size(), 4u);
    EXPECT_NEAR(glm::distance(row.front(), Vec3(5, 1, 3)), 0, 1e-5f);
    EXPECT_NEAR(glm::distance(row.back(), Vec3(5, 1, -3)), 0, 1e-5f);
    EXPECT_EQ(GameplayUtils::GetPositionsStraightLine(shelf, 2, 0), std::vector<Vec3>{Vec3(5, 1, 0)});
}

TEST(GameplayUtils, FindsTheClosestPointOfTheNearestCollider) {
    Engine::FrameClock clock;
    Engine::World world(clock);
    Engine::PhysicsWorld bodies;
    world.AddRoot("Physics").Add<Engine::PhysicsScene>(bodies);
    auto addPlane = [&world](float x) {
        Engine::SceneObject& plane = world.AddRoot("Plane");
        plane.GetTransform().SetPosition({x, 0, 0});
        return &plane.Add<Engine::BoxCollider>(Vec3(4, 1, 4));
    };
    Engine::Collider* planes[] = {nullptr, addPlane(0), addPlane(10)};
    for (auto [point, closest] : {std::pair(Vec3(4, 0, 0), Vec3(2, 0, 0)),
                                  {Vec3(7, 0, 3), Vec3(8, 0, 2)},
                                  {Vec3(5, 0, 0), Vec3(2, 0, 0)},  // the first of two as near
                                  {Vec3(11, 0, 1), Vec3(11, 0, 1)},
                                  {Vec3(2.005f, 0, 0), Vec3(2.005f, 0, 0)}}) {
        EXPECT_LT(glm::distance(GameplayUtils::GetClosestPoint(planes, point), closest), 1e-4f) << point.x;
    }
    EXPECT_EQ(GameplayUtils::GetClosestPoint({}, {4, 0, 0}), Vec3(4, 0, 0));
}

TEST(GameplayUtils, DrawsByWeightAndWithoutRepeats) {
    Random random(3);
    const int weights[] = {0, 5, -2, 5};
    std::set<int> drawn;
    int index = 0;
    for (int i = 0; i < 200; ++i) {
        ASSERT_TRUE(GameplayUtils::TryGetRandomByWeight(random, weights, 10, index));
        drawn.insert(index);
    }
    EXPECT_EQ(drawn, (std::set<int>{1, 3}));
    EXPECT_FALSE(GameplayUtils::TryGetRandomByWeight(random, {}, 10, index));

    std::vector<int> source{1, 2, 3, 4, 5}, result{9};
    EXPECT_FALSE(GameplayUtils::TryGetRandomUniqueElements(random, source, 6, result));
    EXPECT_TRUE(GameplayUtils::TryGetRandomUniqueElements(random, source, 5, result));
    EXPECT_EQ(std::set<int>(result.begin(), result.end()), (std::set<int>{1, 2, 3, 4, 5, 9}));
}

TEST(GameplayUtils, ComparesAnglesAndDistances) {
    EXPECT_TRUE(GameplayUtils::IsInAngle({0, 0, 1}, {}, {1, 0, 1.1f}, 90));
    EXPECT_FALSE(GameplayUtils::IsInAngle({0, 0, 1}, {}, {1.1f, 0, 1}, 90));
    EXPECT_TRUE(GameplayUtils::DistanceLess(4.9f, {}, {3, 4, 0}));
    EXPECT_TRUE(GameplayUtils::DistanceEqual(5, {}, {3, 4, 0}));
    EXPECT_FALSE(GameplayUtils::DistanceEqual(5.001f, {}, {3, 4, 0}));
}

TEST(Timer, CountsDownInItsUnitAndTellsTheRest) {
    Timer timer(1000, TimerUnit::Ms);
    EXPECT_FALSE(timer.IsOffAfterUpdate(0.25f));
    EXPECT_EQ(timer.TimeRest(), 750);
    EXPECT_TRUE(timer.IsOffAfterUpdate(2));
    timer.SetCurTime(5000);
    EXPECT_EQ(timer.TimeRestPart(), 1);
    for (auto [left, text] :
         {std::pair{1500.0f, "1.5s"}, {90e3f, "1m30s"}, {7260e3f, "2h1m"}, {90000e3f, "1d1h"}}) {
        EXPECT_EQ(Timer(left, TimerUnit::Ms).ToString(), std::string("Time rest: ") + text);
    }
}

struct Sandwich {
    struct Filling {
        char kind;
        int grams;
        static constexpr auto Fields() {
            return Engine::FieldList(Engine::Field("kind", &Filling::kind),
                                     Engine::Field("grams", &Filling::grams));
        }
    };
    bool isToasted;
    double price;
    Filling filling;
    std::vector<int> crumbs = std::vector<int>(100);
    static constexpr auto Fields() {
        return Engine::FieldList(
            Engine::Field("isToasted", &Sandwich::isToasted), Engine::Field("price", &Sandwich::price),
            Engine::Field("filling", &Sandwich::filling), Engine::Field("crumbs", &Sandwich::crumbs));
    }
};

TEST(ClassSizeCalculator, FindsPaddingAndWhatLiesOnTheHeap) {
    const std::string report = ClassSizeCalculator::CalculateClassSize<Sandwich>();
    EXPECT_THAT(report, testing::StartsWith("Total size of Sandwich = 48 byte"));
    EXPECT_THAT(report, testing::HasSubstr("2.Type: double; Name: price; Size: 8 byte; AddedPadding: "
                                           "<color=#E72C17> 7</color>; CurrentOffset: 16"));
    EXPECT_THAT(report,
                testing::HasSubstr("Name: grams; Size: 4 byte; AddedPadding: <color=#E72C17> 3</color>"));
    const auto [all, each] = ClassSizeCalculator::GetSizeByTotalMemory<Sandwich>();
    if (all > 0) EXPECT_GE(each, 48 + 400);
}

}  // namespace
}  // namespace Infrastructure
