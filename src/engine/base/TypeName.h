// Names of types at run time: popup keys, configuration keys, log texts and pool names are made of them.
// A TypeKey stands for a type that need only be declared, where typeid wants its whole definition.
#pragma once

#include <string>
#include <string_view>
#include <type_traits>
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

namespace TypeNameDetail {
struct Tag {
    std::string_view signature;
};
template <class T>
constexpr std::string_view SignatureOf() {
    return __PRETTY_FUNCTION__;  // it ends with "[T = Features::Level::LevelService]"
}
template <class T>
inline constexpr Tag TagOf{SignatureOf<T>()};
}  // namespace TypeNameDetail

using TypeKey = const TypeNameDetail::Tag*;
template <class T>
constexpr TypeKey KeyOf = &TypeNameDetail::TagOf<std::remove_cv_t<T>>;

// As the two above.
std::string FullTypeName(TypeKey type);
std::string ShortTypeName(TypeKey type);

}  // namespace Engine
