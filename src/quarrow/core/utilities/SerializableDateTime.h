// A moment as fields that a person can read and edit inside data, where DateTime is one number.
// Nothing in the game uses this yet: it waits for tables in which a designer writes dates.
#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"

namespace Infrastructure {

ENGINE_ENUM(DateTimeKind, int32_t, Unspecified = 0, Utc = 1, Local = 2);

struct SerializableDateTime {
    int32_t hour = 0, minute = 0, second = 0;
    int32_t day = 1, month = 1, years = 1970;
    int32_t millisecond = 0;
    DateTimeKind kind = DateTimeKind::Unspecified;

    bool operator==(const SerializableDateTime&) const = default;

    static constexpr auto Fields() {
        using Engine::Field;
        using Self = SerializableDateTime;
        return Engine::FieldList(Field("hour", &Self::hour), Field("minute", &Self::minute),
                                 Field("second", &Self::second), Field("day", &Self::day),
                                 Field("month", &Self::month), Field("years", &Self::years),
                                 Field("millisecond", &Self::millisecond), Field("kind", &Self::kind));
    }
};

// Fields that no calendar or clock shows are a std::out_of_range. Only local fields need the device's
// DeviceClock::LocalOffset; unspecified ones count as universal time.
Engine::DateTime ToDateTime(const SerializableDateTime& value, double localOffset = 0);
SerializableDateTime ToSerializableDateTime(Engine::DateTime time);
// The same kind of fields, so many seconds later.
SerializableDateTime Add(const SerializableDateTime& value, double seconds);

}  // namespace Infrastructure
