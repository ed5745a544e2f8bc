#include "engine/base/FailPoint.h"

#include <stdexcept>

namespace Engine {

FailPoint::FailPoint(Place place, std::string className) : place_(place), className_(std::move(className)) {
    active_ = this;
}

bool FailPoint::Names(std::string_view fullTypeName) const {
    const size_t at = fullTypeName.find("." + className_);
    if (at == fullTypeName.npos) return false;
    const size_t end = at + 1 + className_.size();
    return end == fullTypeName.size() || fullTypeName[end] == '.';
}

void FailPoint::Fail() {
    // The handler may be called when the FailPoint is gone.
    throw std::runtime_error((active_ ? active_->className_ : "this") + " fails for a test");
}

}  // namespace Engine
