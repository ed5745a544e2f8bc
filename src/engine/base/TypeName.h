// Names of types at run time: popup keys, configuration keys, log texts and pool names are made of them.
#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

namespace Engine {

// "Features.Level.LevelService"; template arguments are kept. The view stays valid for the whole run.
std::string_view FullTypeName(const std::type_info& type);
// "LevelService"; "ComponentPool<FloatingTextType,FloatingText>" with short arguments.
std::string_view ShortTypeName(const std::type_info& type);

template <class T>
std::string_view FullTypeName() {
    return FullTypeName(typeid(T));
}
template <class T>
std::string_view ShortTypeName() {
    return ShortTypeName(typeid(T));
}

}  // namespace Engine
