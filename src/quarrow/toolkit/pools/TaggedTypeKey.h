// What the PoolService and the GameplayContainerProvider know their members by: the exact class, and a tag
// where there are several of one class.
#pragma once

#include <string>
#include <typeindex>

#include "engine/base/TypeName.h"

namespace Infrastructure::Pool {

struct TaggedTypeKey {
    std::string tag;
    const std::type_info& type;

    // White space around a member's own tag does not count.
    static TaggedTypeKey Of(std::string_view tag, const std::type_info& type) {
        constexpr std::string_view Space = " \t\r\n\v\f";
        size_t first = tag.find_first_not_of(Space);
        if (first == std::string_view::npos) return {"", type};
        return {std::string(tag.substr(first, tag.find_last_not_of(Space) - first + 1)), type};
    }
    bool operator==(const TaggedTypeKey& other) const { return tag == other.tag && type == other.type; }
    // "(hud, Infrastructure.Pool.TooltipPool)"
    std::string Text() const { return "(" + tag + ", " + std::string(Engine::FullTypeName(type)) + ")"; }
};

}  // namespace Infrastructure::Pool
