#include "quarrow/core/save/Progress.h"

#include "engine/json/Json.h"

namespace Infrastructure {
namespace {

template <class T>
void FallBack(T& record, const T& older) {
    T::Fields()([&](const auto& field) {
        auto& member = record.*field.member;
        using Member = std::decay_t<decltype(member)>;
        if constexpr (requires { member.FallBackOn(older.*field.member); }) {
            member.FallBackOn(older.*field.member);
        } else if constexpr (Engine::JsonRecordType<Member>) {
            FallBack(member, older.*field.member);
        }
    });
}

}  // namespace

std::string ProgressToJson(const Progress& progress) {
    return Engine::ToJson(progress, Engine::JsonStyle::Shared);
}

Progress ProgressFromJson(std::string_view text) {
    return Engine::FromJson<Progress>(text);
}

void FallBackOn(Progress& progress, const Progress& older) {
    FallBack(progress, older);
}

}  // namespace Infrastructure
