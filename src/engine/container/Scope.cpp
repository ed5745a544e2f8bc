#include "engine/container/Scope.h"

#include <algorithm>

#include "engine/base/FailPoint.h"
#include "engine/base/Log.h"

namespace Engine {

void ContainerDetail::ThrowMissing(TypeKey type) {
    throw ContainerError(FullTypeName(type) + " is not there: it is not registered, or the log says why");
}

void ContainerDetail::ThrowMissing(TypeKey owner, TypeKey type) {
    throw ContainerError(ShortTypeName(owner) + " needs " + FullTypeName(type) +
                         ", which is not registered or can't be made");
}

void* Injector::FindGiven(TypeKey type) const {
    if (!extras_) return nullptr;
    auto given = std::ranges::find(*extras_, type, &Extras::value_type::first);
    return given == extras_->end() ? nullptr : given->second;
}

void* Injector::FindService(TypeKey type) const {
    void* given = FindGiven(type);
    return given ? given : scope_.Find(type);
}

std::shared_ptr<void> Registration::Make(const Injector& injector) const {
    return construct ? std::shared_ptr<void>(construct(injector), destroy) : make(injector);
}

Registration& ScopeBuilder::AddLine(TypeKey type) {
    lines_.push_back(std::make_unique<Registration>());
    lines_.back()->type = type;
    return *lines_.back();
}

Scope::Scope(const std::function<void(ScopeBuilder&)>& configure, Scope* parent) : parent_(parent) {
    ScopeBuilder builder;
    configure(builder);
    lines_ = std::move(builder.lines_);
    for (auto& line : lines_) {
        for (const Registration::Face& face : line->faces) byType_[face.type].push_back({line.get(), &face});
    }
    for (auto& line : lines_) {
        if (line->whenBuilt) line->whenBuilt(*this);
    }
}

Scope::~Scope() {
    collections_.clear();
    while (!created_.empty()) {
        auto last = std::move(created_.back());
        created_.pop_back();
    }
}

void* Scope::Find(TypeKey type) {
    for (Scope* scope = this; scope; scope = scope->parent_) {
        auto found = scope->byType_.find(type);
        if (found == scope->byType_.end()) continue;
        const Entry& entry = found->second.back();  // the latest registration holds
        Scope& owner = entry.line->lifetime == Lifetime::Scoped ? *this : *scope;
        void* service = owner.InstanceOf(*entry.line);
        return service ? entry.face->cast(service) : nullptr;
    }
    return nullptr;
}

void Scope::VisitAll(TypeKey type, Scope& asker, const std::function<void(void*)>& visit) {
    if (parent_) parent_->VisitAll(type, asker, visit);
    VisitOwn(type, asker, visit);
}

void Scope::VisitOwn(TypeKey type, Scope& asker, const std::function<void(void*)>& visit) {
    auto found = byType_.find(type);
    if (found == byType_.end()) return;
    for (const Entry& entry : found->second) {
        Scope& owner = entry.line->lifetime == Lifetime::Scoped ? asker : *this;
        if (void* service = owner.InstanceOf(*entry.line)) visit(entry.face->cast(service));
    }
}

void Scope::VisitScoped(TypeKey type, Scope& asker, const std::function<void(void*)>& visit) {
    auto found = byType_.find(type);
    if (found == byType_.end()) return;
    for (const Entry& entry : found->second) {
        if (entry.line->lifetime != Lifetime::Scoped) continue;
        if (void* service = asker.InstanceOf(*entry.line)) visit(entry.face->cast(service));
    }
}

void* Scope::InstanceOf(Registration& line) {
    auto known = instances_.find(&line);
    if (known != instances_.end()) return known->second;
    std::shared_ptr<void> made;
    try {
        made = Make(line);
    } catch (...) {
        Log::Exception(fmt::format("[Services] {} can't be made and is left out", ShortTypeName(line.type)),
                       std::current_exception());
    }
    if (made) created_.push_back(made);
    return instances_[&line] = made.get();
}

std::shared_ptr<void> Scope::Make(Registration& line) {
    if (std::find(inProgress_.begin(), inProgress_.end(), &line) != inProgress_.end()) {
        std::string circle;
        for (const Registration* step : inProgress_) circle += ShortTypeName(step->type) + " needs ";
        throw ContainerError(circle + ShortTypeName(line.type) + ": a circle");
    }
    struct Step {
        std::vector<const Registration*>& steps;
        ~Step() { steps.pop_back(); }
    } step{inProgress_};
    inProgress_.push_back(&line);
    FailPoint::Pass(FailPoint::Place::Making, line.type);
    return line.Make(Injector(*this, &line.extras));
}

}  // namespace Engine
