#include "quarrow/core/save/Section.h"

#include <stdexcept>

#include "engine/base/Log.h"

namespace Infrastructure {

Section& Section::operator=(Section&& other) noexcept {
    if (!form_) {
        form_ = std::exchange(other.form_, nullptr);
        state_ = std::move(other.state_);
        text_ = std::move(other.text_);
        older_ = std::move(other.older_);
        isLost_ = other.isLost_;
        return *this;
    }
    form_->move(state_.get(), other.Open(*form_));
    isLost_ = other.isLost_;
    return *this;
}

void* Section::Open(const Form& form) const {
    if (!form_) {
        state_ = Read(form);
        form_ = &form;
        text_ = older_ = {};
    } else if (form_->type != form.type) {
        throw std::logic_error(fmt::format("a saved section is opened as {} and was opened as {}",
                                           Engine::ShortTypeName(form.type),
                                           Engine::ShortTypeName(form_->type)));
    }
    return state_.get();
}

std::shared_ptr<void> Section::Read(const Form& form) const {
    for (const Engine::JsonValue* text : {&text_, &older_}) {
        if (text->IsNull()) continue;
        auto state = form.make();
        try {
            form.read(state.get(), *text);
            isLost_ = false;
            return state;
        } catch (const std::exception& error) {
            Engine::Log::Error("[SaveStorage] The saved {} doesn't fit: {}. {}",
                               Engine::ShortTypeName(form.type), error.what(),
                               text == &text_ ? "Trying the backup." : "It begins anew.");
            isLost_ = true;
        }
    }
    return form.make();
}

void Section::WriteJson(Engine::JsonWriter& writer) const {
    form_ ? form_->write(state_.get(), writer) : Engine::Json::Write(text_, writer);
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

void FeatureSections::FallBackOn(const FeatureSections& older) {
    for (const auto& [name, section] : older.sections_) sections_[name].FallBackOn(section);
}

void FeatureSections::ReadJson(Engine::JsonNode node) {
    for (Engine::JsonNode section : node) sections_[std::string(section.Name())].ReadJson(section);
}

}  // namespace Infrastructure
