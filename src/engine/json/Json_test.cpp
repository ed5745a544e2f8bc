/*
 * Checks the conversion between C++ values and JSON by exact texts, values and error messages.
 * Everything gathers many kinds of member, and EverythingAsJson is the text it must yield once the
 * first test has filled in its pointers and free value. The corruption test starts from that same
 * text, and the tests of peers' forms and of error places read into the same type, so a change to
 * either one reaches several tests. Smaller records cover leaving members out and choosing derived
 * types. Each test builds its own values, so their order does not matter.
 */
#include "engine/json/Json.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace Engine {
namespace {

// Written as a number by default, but by name with AsName, in the Reward style and as a map key:
// Sour is 2 in one place and "Sour" in another.
ENGINE_ENUM(Taste, int32_t, None = 0, Sweet = 1, Sour = 2);

// The defaults are neither zero nor empty, so a test can tell a member that was left alone from
// one that was reset. The label goes by the shorter name "l" in JSON.
struct Part {
    int amount = 7;
    std::string label = "as built";
    bool operator==(const Part&) const = default;
    static constexpr auto Fields() {
        return FieldList(Field("amount", &Part::amount), Field("l", &Part::label));
    }
};

// The virtual destructor lets derived objects be owned through a Fruit pointer and makes
// dynamic_cast possible in the tests. JsonTypes lists the derived types that a "$type" may name.
struct Fruit {
    virtual ~Fruit() = default;
    int weight = 1;
    static constexpr auto Fields() { return FieldList(Field("w", &Fruit::weight)); }
    using JsonTypes = JsonTypeList<struct Apple, struct Pear>;
};
struct Apple : Fruit {
    std::string color = "red";
    // Base<Fruit>() comes first, so "w" stands before "color" in the text.
    static constexpr auto Fields() { return FieldList(Base<Fruit>(), Field("color", &Apple::color)); }
};
struct Pear : Fruit {
    static constexpr auto Fields() { return FieldList(Base<Fruit>()); }
};

// The order in Fields() is the order of the written text, so moving an entry there means moving it
// in EverythingAsJson as well.
struct Everything {
    bool flag = true;
    int8_t small = -5;
    // Too large for a signed 64-bit number and not exact as a double, so it survives only if it is
    // handled as unsigned throughout.
    uint64_t large = UINT64_MAX;
    // Must come out as 0.1; widened to double first, it would show as 0.10000000149011612.
    float real = 0.1f;
    // Written as 3.0, so a whole floating-point value still looks like one.
    double whole = 3;
    // Holds a quote, a backslash, a newline and a control character, which must be escaped, and a
    // two-byte UTF-8 letter, which must stay as it is.
    std::string text = "a \"b\"\\\n\x01 \xC3\xA9";
    Taste taste = Taste::Sour;
    Taste named = Taste::Sweet;
    DateTime seconds{2024, 1, 1};
    DateTime iso{2024, 2, 29, 12, 30, 15};
    Vec3 place{1, 2.5f, 0};
    Part part;
    std::vector<bool> flags{true, false};
    std::array<int, 2> both{1, 2};
    // Not in alphabetical order, to show that the order of insertion is kept.
    OrderedMap<std::string, int> ordered{{"z", 1}, {"a", 2}};
    std::map<Taste, std::pair<int, int>> counts{{Taste::Sour, {3, 4}}};
    std::unordered_map<int64_t, Part> rows{{-9, Part{}}};
    std::optional<int> none;
    std::unique_ptr<Fruit> fruit;
    std::vector<std::shared_ptr<Fruit>> basket;
    JsonValue any;

    static constexpr auto Fields() {
        return FieldList(Field("flag", &Everything::flag), Field("small", &Everything::small),
                         Field("large", &Everything::large), Field("real", &Everything::real),
                         Field("whole", &Everything::whole), Field("text", &Everything::text),
                         Field("taste", &Everything::taste), Field("named", &Everything::named, AsName),
                         Field("seconds", &Everything::seconds, AsUnixSeconds),
                         Field("iso", &Everything::iso), Field("place", &Everything::place),
                         Field("part", &Everything::part), Field("flags", &Everything::flags),
                         Field("both", &Everything::both), Field("ordered", &Everything::ordered),
                         Field("counts", &Everything::counts), Field("rows", &Everything::rows),
                         Field("none", &Everything::none), Field("fruit", &Everything::fruit),
                         Field("basket", &Everything::basket), Field("any", &Everything::any));
    }
};

// The fruit carries a "$type" because an Apple sits behind a Fruit pointer; the basket's plain
// Fruit matches its declared type and has none. 1704067200 is the start of 2024 in UTC.
constexpr const char* EverythingAsJson =
    R"({"flag":true,"small":-5,"large":18446744073709551615,"real":0.1,"whole":3.0,)"
    R"("text":"a \"b\"\\\n\u0001 é","taste":2,"named":"Sweet","seconds":1704067200,"iso":"2024-02-29T12:30:15Z",)"
    R"("place":{"x":1.0,"y":2.5,"z":0.0},"part":{"amount":7,"l":"as built"},"flags":[true,false],"both":[1,2],)"
    R"("ordered":{"z":1,"a":2},"counts":{"Sour":{"Item1":3,"Item2":4}},"rows":{"-9":{"amount":7,"l":"as built"}},)"
    R"("none":null,"fruit":{"$type":"Engine.Apple","w":1,"color":"green"},)"
    R"("basket":[{"w":1},null],"any":{"k":[1,2.5,"x",null,false]}})";

TEST(Json, WritesAndReadsBackEveryKindOfMember) {
    Everything all;
    auto apple = std::make_unique<Apple>();
    apple->color = "green";
    all.fruit = std::move(apple);
    all.basket = {std::make_shared<Fruit>(), nullptr};
    // The odd spacing must vanish in the output, since the value is written anew from what was
    // parsed.
    all.any = JsonValue::Parse(R"( { "k" : [1, 2.5, "x", null, false] } )");
    std::string text = ToJson(all);
    EXPECT_EQ(text, EverythingAsJson);
    EXPECT_EQ(ToJson(FromJson<Everything>(text)), text);
    // Indented text must read back to the same values, which the compact form then proves.
    EXPECT_EQ(ToJson(FromJson<Everything>(ToJson(all, JsonStyle::Shared.Indented()))), text);
}

TEST(Json, MissingMembersKeepWhatTheConstructorGaveAndOthersArePassedOver) {
    // "AMOUNT" matches without regard to case and its quoted 12 is read as a number. "amount2"
    // must not be taken for amount, and "new" is skipped with all that is nested in it.
    Part part = FromJson<Part>(R"({"new":{"deep":[1]},"AMOUNT":"12","amount2":3})");
    EXPECT_EQ(part, (Part{12, "as built"}));
    // Fills an existing object: amount stays 12, as it is not named, and of two equal names the
    // last one wins.
    PopulateJson(R"({"l":"changed","l":"last"})", part);
    EXPECT_EQ(part, (Part{12, "last"}));
}

TEST(Json, ReadsTheFormsThatPeersWrite) {
    // Numbers arrive as text, a whole number as 3.0, enum values by name or number whatever the
    // member's own style, and dates in the form the other member uses. 02:00 at offset +02:00 is
    // midnight in UTC.
    auto all = FromJson<Everything>(
        R"({"large":"42","small":3.0,"flag":"True","taste":"sour","named":2,"seconds":"2024-01-01T02:00:00+02:00",)"
        R"("iso":1704067200,"text":12.5,"counts":{"1":{"Item2":5}},"part":null,"real":1})");
    EXPECT_EQ(all.large, 42u);
    EXPECT_EQ(all.small, 3);
    EXPECT_EQ(all.taste, Taste::Sour);
    EXPECT_EQ(all.named, Taste::Sour);
    EXPECT_EQ(all.seconds, DateTime(2024, 1, 1));
    EXPECT_EQ(all.iso, DateTime(2024, 1, 1));
    EXPECT_EQ(all.text, "12.5");
    // The map key "1" is read as the number of Sweet.
    EXPECT_EQ(all.counts.at(Taste::Sweet).second, 5);
    EXPECT_EQ(all.part, Part());
    // Blank text counts as null, which an optional takes as no value.
    EXPECT_EQ(FromJson<std::optional<Part>>(" "), std::nullopt);
}

// Each member is left out by a different rule: by being empty, by the style, or by a condition.
// The default amount of 7 is not above 7, so part stays out.
struct Grant {
    bool ribbon = false;
    std::optional<std::string> icon;
    std::vector<int> list;
    Part part;
    Taste taste = Taste::Sweet;
    static constexpr auto Fields() {
        return FieldList(
            Field("ribbon", &Grant::ribbon, LeaveOutEmpty), Field("icon", &Grant::icon),
            Field("list", &Grant::list, LeaveOutEmpty),
            Field("part", &Grant::part, WriteIf([](const Part& part) { return part.amount > 7; })),
            Field("taste", &Grant::taste));
    }
};

TEST(Json, CurvesAreListsOfKeys) {
    Curve smooth = FromJson<Curve>("[[0, 0], [0.5, 2], [1, 1]]");
    EXPECT_FLOAT_EQ(smooth.Evaluate(0.5f), 2);
    // Four numbers are time, value, incoming and outgoing slope. Halfway, the cubic gives 0.5 for
    // the value and takes off 0.125 times the incoming slope 3, which leaves 0.125.
    Curve sloped = FromJson<Curve>("[[0, 0, 0, 0], [1, 1, 3, 0]]");
    EXPECT_FLOAT_EQ(sloped.Evaluate(0.5f), 0.125f);
    EXPECT_EQ(ToJson(FromJson<Curve>(ToJson(smooth))), ToJson(smooth));
    // Two keys at one time are refused, and so is a key of three numbers.
    EXPECT_THROW(FromJson<Curve>("[[0, 0], [0, 1]]"), JsonError);
    EXPECT_THROW(FromJson<Curve>("[[0, 0, 1]]"), JsonError);
}

TEST(Json, EachStyleLeavesOutWhatItSays) {
    EXPECT_EQ(ToJson(Grant()), R"({"icon":null,"taste":1})");
    EXPECT_EQ(ToJson(Grant(), JsonStyle::Body), R"({"taste":1})");
    EXPECT_EQ(ToJson(Grant(), JsonStyle::Reward), R"({"taste":"Sweet"})");
    // An icon that is set but holds an empty text still counts as present, and taste is written
    // even at zero; only the members marked so go by emptiness.
    Grant full{true, "", {0}, {8, ""}, Taste::None};
    EXPECT_EQ(ToJson(full, JsonStyle::Body),
              R"({"ribbon":true,"icon":"","list":[0],"part":{"amount":8,"l":""},"taste":0})");
    // In this style null leaves the default in place, whereas the default style refuses null for a
    // number.
    EXPECT_EQ(FromJson<Part>(R"({"amount":null,"l":null})", JsonStyle::Reward), Part());
}

TEST(Json, TypeNamesChooseOnlyFittingTypesAndOnlyWhereTheyAreHonoured) {
    // The type name stands after another member and has a further part behind a comma; both must
    // be accepted.
    std::string pear = R"({"w":4,"$type":"Engine.Pear, Game"})";
    EXPECT_TRUE(dynamic_cast<Pear*>(FromJson<std::unique_ptr<Fruit>>(pear).get()));
    // Plain ignores the type name and builds the declared type, yet still reads the other members.
    auto plain = FromJson<std::unique_ptr<Fruit>>(pear, JsonStyle::Plain);
    EXPECT_FALSE(dynamic_cast<Pear*>(plain.get()));
    EXPECT_EQ(plain->weight, 4);
    EXPECT_THROW(FromJson<std::unique_ptr<Fruit>>(R"({"$type":"System.Process"})"), JsonError);
    // Part has no member for any of this, but unknown members are merely skipped; it is the type
    // name that does not fit which makes this fail.
    EXPECT_THROW(FromJson<Part>(pear), JsonError);
}

TEST(Json, ErrorsTellThePlace) {
    struct Case {
        const char* text;
        const char* message;
    };
    const Case cases[] = {
        {R"({"part":{"amount":"many"}})", "JSON part.amount: expected a whole number, found a text"},
        {R"({"basket":[null,{"w":99999999999}]})",
         "JSON basket[1].w: expected a whole number from -2147483648 to 2147483647"},
        {R"({"small":200})", "JSON small: expected a whole number from -128 to 127"},
        {R"({"small":1.5})", "JSON small: expected a whole number from -128 to 127"},
        {R"({"real":null})", "JSON real: expected a number, found null"},
        {R"({"named":"Salty"})", "JSON named: there is no value \"Salty\""},
        {R"({"seconds":"soon"})", "JSON seconds: expected a date"},
        {R"({"flags":{}})", "JSON flags: expected a list, found an object"},
        {"[]", "JSON: expected an object, found a list"},
        {"", "JSON: expected an object, found null"},
        {"{\n  \"part\": {\"token\":\"secret\" 1}}",
         "JSON line 2, column 29: syntax error while parsing object - unexpected number literal; expected "
         "'}'"},
        {R"({"real":1e999})", "JSON line 1, column 13: the number is too large"},
    };
    for (const Case& bad : cases) {
        try {
            FromJson<Everything>(bad.text);
            // Reached only when a bad text was read without an error.
            ADD_FAILURE() << bad.text;
        } catch (const JsonError& error) {
            EXPECT_STREQ(error.what(), bad.message);
        }
    }
}

// Every cut and every changed byte of a text either reads or fails as it should; nothing else may happen.
TEST(Json, HostileTextIsAnErrorAndNeverACrash) {
    std::string text = EverythingAsJson;
    for (size_t i = 0; i < text.size(); ++i) {
        // Tries each proper beginning of the text. At the last index i + 1 would be the whole,
        // valid text, so i is used instead.
        EXPECT_THROW(JsonValue::Parse(text.substr(0, i + 1 == text.size() ? i : i + 1)), JsonError);
        for (char c : {'"', '[', '}', '9', '\xFF', '\0'}) {
            std::string changed = text;
            changed[i] = c;
            try {
                // Success and JsonError are both fine here; any other exception escapes and fails
                // the test.
                FromJson<Everything>(changed);
            } catch (const JsonError&) {
            }
        }
    }
    // Deep nesting must end in an error before it can exhaust the stack, while 128 levels, tried
    // below, must still be read.
    EXPECT_THROW(JsonValue::Parse(std::string(100000, '[')), JsonError);
    // These bytes would encode the surrogate U+D800, which UTF-8 does not allow.
    EXPECT_THROW(JsonValue::Parse("\"\xED\xA0\x80\""), JsonError);
    EXPECT_NO_THROW(JsonValue::Parse(std::string(128, '[') + std::string(128, ']')));
}

TEST(Json, WhateverTextIsWrittenCanBeRead) {
    // A name cut in the middle of a character must not cost the player the whole save.
    for (std::string text : {"Zo\xC3", "\xF0\x9F\x8D\xA9", "\xF0\x9F\x8D", "a\xFF\xC0\x80z", "\x7F\x1F/"}) {
        std::string back = FromJson<std::string>(ToJson(text));
        // Compares the written forms, not the strings, because broken bytes come back as
        // replacement characters.
        EXPECT_EQ(ToJson(back), ToJson(text));
    }
    EXPECT_EQ(ToJson(std::string("Zo\xC3")), "\"Zo\xEF\xBF\xBD\"");
    // Covers the smallest and largest doubles and infinity, for which JSON has no number.
    for (double number :
         {0.1, 1e16, 1e-7, -0.0, 5e-324, 1.7976931348623157e308, 123456789.0, double(INFINITY)}) {
        EXPECT_EQ(FromJson<double>(ToJson(number)), number) << ToJson(number);
    }
    EXPECT_TRUE(std::isnan(FromJson<float>(ToJson(NAN))));
    // As a double this lies slightly beyond the lowest float, so it must be rounded to it and not
    // refused; 3.41e38 is truly out of range.
    EXPECT_EQ(FromJson<float>("-3.4028235e38"), std::numeric_limits<float>::lowest()) << "as others write it";
    EXPECT_THROW(FromJson<float>("3.41e38"), JsonError);
}

TEST(JsonValue, ComparesAndLooksUp) {
    JsonValue value = JsonValue::Parse(R"({"a":{"b":[10,{"c":"deep"}],"e":{}},"a2":1,"n":"3"})");
    EXPECT_EQ(value["a"]["b"][1]["c"].AsText(), "deep");
    EXPECT_EQ(value["n"].AsInt(), 3);
    // Looking up a missing name gives null, and looking further into null gives null again, so a
    // chain needs no checks between.
    EXPECT_TRUE(value["a"]["x"][4].IsNull());
    EXPECT_TRUE(value.Has("a2"));
    EXPECT_FALSE(value.Has("a3"));
    // Must keep its content after the value it came from is replaced.
    JsonValue part(value["a"]);
    value = JsonValue();
    EXPECT_EQ(part.ToJson(), R"({"b":[10,{"c":"deep"}],"e":{}})");
    // Members compare without regard to order and 10 equals 10.0, but the order of a list counts.
    EXPECT_EQ(part, JsonValue::Parse(R"({"e":{},"b":[10.0,{"c":"deep"}]})"));
    EXPECT_FALSE(part == JsonValue::Parse(R"({"e":{},"b":[{"c":"deep"},10]})"));
}

}  // namespace
}  // namespace Engine
