// The one list of a record's fields, from which every reader and writer works. A record's header needs only
// this:
//
//     struct LevelRow {
//         std::string id;
//         int time = 0;
//         LevelDifficulty difficulty{};
//         static constexpr auto Fields() {
//             return Engine::FieldList(Engine::Field("id", &LevelRow::id),
//                                      Engine::Field("t", &LevelRow::time),
//                                      Engine::Field("d", &LevelRow::difficulty, Engine::AsName));
//         }
//     };
//
// Fields are written in this order. Base<Parent>() puts a parent's fields in. After the member may follow any
// of the options below. Reading also accepts forms of a value that the options wouldn't write.
//
// A record may also have `void OnDeserialized()`, called when it was read; it may throw when the values don't
// go together. When it is held by pointers to a base, that base names what may stand there:
// `using JsonTypes = Engine::JsonTypeList<Apple, Pear>;`.
#pragma once

#include <cstdint>
#include <limits>
#include <string_view>

namespace Engine {

enum JsonOption : uint8_t {
    AsName = 1,         // enumerations by name
    AsNumber = 2,       // enumerations by number, also where the style says names
    AsUnixSeconds = 4,  // a date as whole seconds since 1970
    AsIso8601 = 8,      // a date as text, which is what happens anyway
    LeaveOutNull = 16,
    LeaveOutEmpty = 32,  // also false, 0, empty texts and lists, and records whose HasValue() says no
    WriteOnly = 64,      // never read back
};

// Field("a", &T::a, WriteIf([](const Reward& reward) { return reward.amount > 0; }))
template <class Predicate>
struct WriteIf {
    constexpr explicit WriteIf(Predicate) {}
};

// Field("x", &T::x, Using<TwoDecimals>()): `static void Write(JsonWriter&, const M&)` and
// `static void Read(M&, JsonNode)` of the class turn the member into JSON and back.
template <class Converter>
struct Using {};

// Field("hour", &T::hour, Limits(0, 23)): reading takes no other number.
struct Limits {
    double min = -std::numeric_limits<double>::infinity();
    double max = std::numeric_limits<double>::infinity();
    constexpr Limits() = default;
    constexpr Limits(double min, double max) : min(min), max(max) {}
};
constexpr Limits AtLeast(double min) {
    return {min, std::numeric_limits<double>::infinity()};
}

template <class... Types>
struct JsonTypeList {};

namespace Json {

struct Always {};
struct Standard {};

template <class Member, class Owner, class Converter = Standard, class Condition = Always>
struct FieldOf {
    std::string_view name;
    Member Owner::* member;
    uint8_t options = 0;
    Limits range;

    constexpr auto With(JsonOption option) const {
        return FieldOf{name, member, static_cast<uint8_t>(options | option), range};
    }
    constexpr auto With(Limits numbers) const { return FieldOf{name, member, options, numbers}; }
    template <class C>
    constexpr auto With(Using<C>) const {
        return FieldOf<Member, Owner, C, Condition>{name, member, options, range};
    }
    template <class P>
    constexpr auto With(WriteIf<P>) const {
        return FieldOf<Member, Owner, Converter, P>{name, member, options, range};
    }
};

template <class Parent>
struct BaseFields {};

template <class F>
constexpr auto Apply(F field) {
    return field;
}
template <class F, class Option, class... More>
constexpr auto Apply(F field, Option option, More... more) {
    return Apply(field.With(option), more...);
}

}  // namespace Json

template <class Member, class Owner, class... Options>
constexpr auto Field(std::string_view name, Member Owner::* member, Options... options) {
    return Json::Apply(Json::FieldOf<Member, Owner>{name, member}, options...);
}

template <class Parent>
constexpr auto Base() {
    return Json::BaseFields<Parent>{};
}

// A function that shows each field to a visitor, in order.
template <class... Fields>
constexpr auto FieldList(Fields... fields) {
    return [=](auto&& visitor) { (visitor(fields), ...); };
}

// Where a record's fields are found; specialised for types that can't have a Fields() of their own.
template <class T>
struct FieldsOf {
    static constexpr auto Fields()
        requires requires { T::Fields(); }
    {
        return T::Fields();
    }
};

template <class T>
concept JsonRecordType = requires { FieldsOf<T>::Fields(); };

}  // namespace Engine
