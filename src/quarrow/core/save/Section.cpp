#include "quarrow/core/save/Section.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Infrastructure {

Section& Section::operator=(Section&& other) noexcept {
    if (!state_) {
        state_ = std::move(other.state_);
        text_ = std::move(other.text_);
        older_ = std::move(other.older_);
        isLost_ = other.isLost_;
        return *this;
    }
    state_->MoveFrom(other);
    isLost_ = other.isLost_;
    return *this;
}

Section::State& Section::Open(Engine::TypeKey type, Make make) const {
    if (!state_) {
        state_ = Read(make);
        text_ = older_ = {};
    } else if (state_->Type() != type) {
        Engine::Log::Error(
            "[SaveStorage] {} isn't saved: its section belongs to {}. A new feature opens one of its own, "
            "progress.features[\"itsName\"]",
            Engine::ShortTypeName(type), Engine::ShortTypeName(state_->Type()));
        return *strays_.emplace_back(make());
    }
    return *state_;
}

std::unique_ptr<Section::State> Section::Read(Make make) const {
    for (const Engine::JsonValue* text : {&text_, &older_}) {
        if (text->IsNull()) continue;
        std::unique_ptr<State> state = make();
        try {
            state->Read(*text);
            isLost_ = false;
            return state;
        } catch (const std::exception& error) {
            Engine::Log::Error("[SaveStorage] The saved {} doesn't fit: {}. {}",
                               Engine::ShortTypeName(state->Type()), error.what(),
                               text == &text_ ? "Trying the backup." : "It begins anew.");
            isLost_ = true;
        }
    }
    return make();
}

void Section::WriteJson(Engine::JsonWriter& writer) const {
    state_ ? state_->Write(writer) : Engine::Json::Write(text_, writer);
}

void Section::ReadJson(Engine::JsonNode node) {
    Section read;
    read.text_ = Engine::JsonValue(node);
    *this = std::move(read);
}

// As with every section, what a service holds on to stays where it is.
FeatureSections& FeatureSections::operator=(FeatureSections&& other) noexcept {
    for (auto& [name, section] : sections_) section = std::move(other.sections_[name]);
    sections_.merge(other.sections_);
    return *this;
}

// Sections that hold nothing aren't written, so one that is missing here is not taken from the older record.
void FeatureSections::FallBackOn(const FeatureSections& older) {
    for (auto& [name, section] : sections_) {
        if (auto found = older.sections_.find(name); found != older.sections_.end())
            section.FallBackOn(found->second);
    }
}

bool FeatureSections::HasValue() const {
    return std::ranges::any_of(sections_, [](const auto& entry) { return !entry.second.IsAsNew(); });
}

void FeatureSections::WriteJson(Engine::JsonWriter& writer) const {
    writer.BeginObject();
    for (const auto& [name, section] : sections_) {
        if (section.IsAsNew()) continue;
        writer.Name(name);
        section.WriteJson(writer);
    }
    writer.EndObject();
}

void FeatureSections::ReadJson(Engine::JsonNode node) {
    for (Engine::JsonNode section : node) sections_[std::string(section.Name())].ReadJson(section);
}

}  // namespace Infrastructure
