// Refuses to compile when a member of a saved record, or of a record within it, is missing in its Fields(): it
// would be lost with every restart.
//
//     static_assert(AllIsSaved<MissionSaveState>());
//
// A record says how many members it leaves out on purpose: `static constexpr size_t NotSaved = 1;`.
#pragma once

#include <type_traits>

#include "engine/json/JsonFields.h"

namespace Infrastructure {

struct AnyMember {
    template <class T>
    operator T() const;  // only asked whether it could
};
template <class T, class... Members>
consteval size_t CountMembers() {
    if constexpr (requires { T{Members{}..., AnyMember{}}; }) {
        return CountMembers<T, Members..., AnyMember>();
    } else {
        return sizeof...(Members);
    }
}

// What a list, an optional or a map holds; else the type itself.
template <class T>
struct HeldIn {
    using Type = T;
};
template <class T>
    requires(
        requires { typename T::value_type; } && !requires { typename T::mapped_type; })
struct HeldIn<T> : HeldIn<typename T::value_type> {};
template <class T>
    requires requires { typename T::mapped_type; }
struct HeldIn<T> : HeldIn<typename T::mapped_type> {};

template <class T>
consteval bool AllIsSaved() {
    if constexpr (std::is_aggregate_v<T> && requires { T::Fields(); }) {
        constexpr size_t named = [] {
            size_t count = 0;
            if constexpr (requires { T::NotSaved; }) count = T::NotSaved;
            T::Fields()([&count](auto&&) { ++count; });
            return count;
        }();
        static_assert(CountMembers<T>() == named,
                      "a member of this record is missing in its Fields(): it would not be saved");
        T::Fields()([]<class Field>(const Field& field) {
            if constexpr (requires { field.member; }) {
                using Member = std::remove_cvref_t<decltype(std::declval<T&>().*field.member)>;
                static_assert(AllIsSaved<typename HeldIn<Member>::Type>());
            }
        });
    }
    return true;
}

}  // namespace Infrastructure
