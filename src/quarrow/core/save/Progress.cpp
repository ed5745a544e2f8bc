/*
 * Writes and reads the record, and mends it where sections don't fit. The helpers walk the
 * Fields() lists, so a new section is covered as soon as it is listed there. After
 * ProgressFromJson() comes FallBackOn() with an older record, then TakeLostSections() for what
 * fitted in neither; with those names TakeSections() can fetch the sections from another record.
 */
#include "quarrow/core/save/Progress.h"

#include "engine/json/Json.h"

namespace Infrastructure {
namespace {

template <class T>
void FallBack(T& record, const T& older) {
    T::Fields()([&](const auto& field) {
        auto& member = record.*field.member;
        using Member = std::decay_t<decltype(member)>;
        // A member that has its own FallBackOn() decides for itself, and records are searched for
        // such members. Plain values, such as launchCount, stay as they were read.
        if constexpr (requires { member.FallBackOn(older.*field.member); }) {
            member.FallBackOn(older.*field.member);
        } else if constexpr (Engine::JsonRecordType<Member>) {
            FallBack(member, older.*field.member);
        }
    });
}

// The pointers lead into the record itself, so the map must not outlive it.
std::map<std::string, Section*> SectionsOf(FeatureSections& features) {
    std::map<std::string, Section*> sections;
    for (auto& [name, section] : features.All()) sections[name] = &section;
    return sections;
}

// By name; the few records inside the record are one part of it with the others.
template <class T>
std::map<std::string, Section*> SectionsOf(T& record) {
    std::map<std::string, Section*> sections;
    T::Fields()([&](const auto& field) {
        auto& member = record.*field.member;
        using Member = std::decay_t<decltype(member)>;
        if constexpr (std::is_same_v<Member, Section>) {
            sections[std::string(field.name)] = &member;
        } else if constexpr (std::is_same_v<Member, FeatureSections> || Engine::JsonRecordType<Member>) {
            // Names are made of the stored keys, not of the member names: winStreak in gameState
            // is "gameState.ws", and a feature's section is "features.newEvent".
            for (auto& [name, section] : SectionsOf(member))
                sections[fmt::format("{}.{}", field.name, name)] = section;
        }
    });
    return sections;
}

}  // namespace

std::string ProgressToJson(const Progress& progress) {
    // Stops the build when a member is missing in Fields(), before a record without it can be
    // written.
    static_assert(AllIsSaved<Progress>());
    return Engine::ToJson(progress, Engine::JsonStyle::Shared);
}

Progress ProgressFromJson(std::string_view text) {
    return Engine::FromJson<Progress>(text);
}

void FallBackOn(Progress& progress, const Progress& older) {
    FallBack(progress, older);
}

std::vector<std::string> TakeLostSections(Progress& progress) {
    std::vector<std::string> names;
    for (const auto& [name, section] : SectionsOf(progress)) {
        if (section->TakeLoss()) names.push_back(name);
    }
    return names;
}

bool TakeSections(Progress& progress, Progress& from, const std::vector<std::string>& names) {
    auto others = SectionsOf(from);
    bool isAny = false;
    for (auto& [name, section] : SectionsOf(progress)) {
        // A name that the other record lacks gives null here, as for a feature that only this one
        // has.
        Section* other = others[name];
        // An empty section must not replace what is here, even when its name was asked for.
        if (!other || other->IsEmpty() || std::ranges::count(names, name) == 0) continue;
        *section = std::move(*other);
        // The section has been moved out of `from` by now. One that doesn't fit doesn't count for
        // the answer, and asking here also uses up its report, so TakeLostSections() won't name it
        // again.
        if (!section->TakeLoss()) isAny = true;
    }
    return isAny;
}

}  // namespace Infrastructure
