// A part of the save record that belongs to one feature. The record knows its key and its place; the feature
// alone knows its form and brings it along:
//
//     state_ = &progress.gameState.lavaQuest.Open<LavaQuestState>();
//
// Until it is opened a section holds what was read and writes it back as it was. From then on the same object
// stays inside, also through a reset: services hold on to it.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>

#include "engine/base/TypeName.h"
#include "engine/json/Json.h"

namespace Infrastructure {

class Section {
public:
    Section() = default;
    Section(Section&& other) noexcept { *this = std::move(other); }
    Section& operator=(Section&& other) noexcept;

    // Made, or read from the record, at the first call. What doesn't fit is logged and gives way to what an
    // older record holds, and in the end to a new state.
    template <class T>
    T& Open() const {
        if constexpr (std::is_aggregate_v<T> && requires { T::Fields(); }) {
            static_assert(Engine::CountMembers<T>() == Engine::CountFields<T>(),
                          "a member of this saved section is missing in its Fields(): it would not be saved");
        }
        static constexpr Form form = {
            Engine::KeyOf<T>, []() -> std::shared_ptr<void> { return std::make_shared<T>(); },
            [](const void* state, Engine::JsonWriter& writer) {
                Engine::Json::Write(*static_cast<const T*>(state), writer);
            },
            [](void* state, Engine::JsonNode node) {
                Engine::Json::Read(*static_cast<T*>(state), node, Engine::JsonStyle::Shared);
            },
            [](void* state, void* from) { *static_cast<T*>(state) = std::move(*static_cast<T*>(from)); }};
        return *static_cast<T*>(Open(form));
    }
    // Where to look when what was read doesn't fit.
    void FallBackOn(const Section& older) { older_ = older.text_; }
    bool IsEmpty() const { return !form_ && text_.IsNull(); }
    // Whether it began anew because nothing of what was read fitted. Told once.
    bool TakeLoss() { return std::exchange(isLost_, false); }

    void WriteJson(Engine::JsonWriter& writer) const;
    void ReadJson(Engine::JsonNode node);

private:
    struct Form {
        Engine::TypeKey type;
        std::shared_ptr<void> (*make)();
        void (*write)(const void* state, Engine::JsonWriter& writer);
        void (*read)(void* state, Engine::JsonNode node);
        void (*move)(void* state, void* from);
    };
    void* Open(const Form& form) const;
    std::shared_ptr<void> Read(const Form& form) const;

    mutable const Form* form_ = nullptr;
    mutable std::shared_ptr<void> state_;
    mutable Engine::JsonValue text_;  // as it was read, until it is opened
    mutable Engine::JsonValue older_;
    mutable bool isLost_ = false;
};

// Sections by the names of their features.
class FeatureSections {
public:
    FeatureSections() = default;
    FeatureSections(FeatureSections&&) = default;
    FeatureSections& operator=(FeatureSections&& other) noexcept;

    Section& operator[](const std::string& name) { return sections_[name]; }
    std::map<std::string, Section>& All() { return sections_; }
    void FallBackOn(const FeatureSections& older);

    bool HasValue() const { return !sections_.empty(); }
    void WriteJson(Engine::JsonWriter& writer) const { Engine::Json::Write(sections_, writer); }
    void ReadJson(Engine::JsonNode node);

private:
    std::map<std::string, Section> sections_;
};

}  // namespace Infrastructure
