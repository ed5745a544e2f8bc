// A part of the save record that belongs to one feature. The record knows its key and its place; the feature
// opens it with the class of its state:
//
//     state_ = &progress.features["profile"].Open<ProfileNews>();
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
#include "quarrow/core/save/AllIsSaved.h"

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
        static_assert(AllIsSaved<T>());
        auto make = []() -> std::unique_ptr<State> { return std::make_unique<StateOf<T>>(); };
        return static_cast<StateOf<T>&>(Open(Engine::KeyOf<T>, make)).value;
    }
    // Where to look when what was read doesn't fit.
    void FallBackOn(const Section& older) { older_ = older.text_; }
    bool IsEmpty() const { return !state_ && text_.IsNull(); }
    // Whether it holds nothing but what a new one does.
    bool IsAsNew() const { return state_ ? state_->IsAsNew() : text_.IsNull(); }
    // Whether it began anew because nothing of what was read fitted. Told once.
    bool TakeLoss() { return std::exchange(isLost_, false); }

    void WriteJson(Engine::JsonWriter& writer) const;
    void ReadJson(Engine::JsonNode node);

private:
    struct State {
        virtual ~State() = default;
        virtual Engine::TypeKey Type() const = 0;
        virtual bool IsAsNew() const = 0;
        virtual void Write(Engine::JsonWriter& writer) const = 0;
        virtual void Read(Engine::JsonNode node) = 0;
        virtual void MoveFrom(const Section& other) = 0;
    };
    template <class T>
    struct StateOf final : State {
        Engine::TypeKey Type() const override { return Engine::KeyOf<T>; }
        bool IsAsNew() const override { return Engine::ToJson(value) == Engine::ToJson(T{}); }
        void Write(Engine::JsonWriter& writer) const override { Engine::Json::Write(value, writer); }
        void Read(Engine::JsonNode node) override {
            Engine::Json::Read(value, node, Engine::JsonStyle::Shared);
        }
        void MoveFrom(const Section& other) override { value = std::move(other.Open<T>()); }
        T value{};
    };
    using Make = std::unique_ptr<State> (*)();
    State& Open(Engine::TypeKey type, Make make) const;
    std::unique_ptr<State> Read(Make make) const;

    mutable std::unique_ptr<State> state_;  // once it is opened
    mutable Engine::JsonValue text_;        // as it was read, until it is opened
    mutable Engine::JsonValue older_;
    mutable bool isLost_ = false;
    mutable std::vector<std::unique_ptr<State>> strays_;  // of classes that opened it by mistake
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

    bool HasValue() const;
    // Leaves out the sections that hold nothing.
    void WriteJson(Engine::JsonWriter& writer) const;
    void ReadJson(Engine::JsonNode node);

private:
    std::map<std::string, Section> sections_;
};

}  // namespace Infrastructure
