// Shows a test what a fault in one class costs the others. As long as a FailPoint lives, the class that it
// names throws when it is made, when it is started, or whenever an event calls it:
//
//     FailPoint fault(FailPoint::Place::Starting, "LavaQuestUIController");
//
// The game never makes one.
#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/TypeName.h"

namespace Engine {

class FailPoint {
public:
    enum class Place : uint8_t { Making, Starting, Hearing };

    FailPoint(Place place, std::string className);
    ~FailPoint() { active_ = nullptr; }
    FailPoint(const FailPoint&) = delete;
    FailPoint& operator=(const FailPoint&) = delete;

    // Throws when it is this class's turn; `type` may be that of a lambda within the class.
    template <class Type>
    static void Pass(Place place, const Type& type) {
        if (IsAt(place, type)) Fail();
    }
    template <class Type>
    static bool IsAt(Place place, const Type& type) {
        return active_ && active_->place_ == place && active_->Names(FullTypeName(type));
    }
    [[noreturn]] static void Fail();

private:
    bool Names(std::string_view fullTypeName) const;

    static inline const FailPoint* active_ = nullptr;
    Place place_;
    std::string className_;
};

}  // namespace Engine
