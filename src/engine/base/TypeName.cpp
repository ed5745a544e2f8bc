#include "engine/base/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace Engine {
namespace {

struct Names {
    std::string full;
    std::string brief;
};

std::string Demangle(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                std::free);
    return status == 0 ? text.get() : type.name();
}

bool IsWordCharacter(char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}

Names MakeNames(std::string text) {
    const std::string_view unnamed = "(anonymous namespace)::";
    for (size_t at; (at = text.find(unnamed)) != std::string::npos;) text.erase(at, unnamed.size());
    Names names;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text.compare(i, 2, "::") == 0) {
            // What stands before a "::" is a namespace: the short name forgets it.
            while (!names.brief.empty() && IsWordCharacter(names.brief.back())) names.brief.pop_back();
            names.full += '.';
            ++i;
        } else if (text[i] != ' ') {
            names.full += text[i];
            names.brief += text[i];
        }
    }
    return names;
}

Names NamesOf(TypeKey type) {
    const std::string_view mark = "[T = ";
    size_t begin = type->signature.rfind(mark) + mark.size();
    return MakeNames(std::string(type->signature.substr(begin, type->signature.size() - begin - 1)));
}

const Names& NamesOf(const std::type_info& type) {
    static std::mutex mutex;
    static std::unordered_map<std::type_index, Names> known;
    std::lock_guard lock(mutex);
    auto found = known.find(type);
    return found != known.end() ? found->second
                                : known.emplace(type, MakeNames(Demangle(type))).first->second;
}

}  // namespace

std::string_view FullTypeName(const std::type_info& type) {
    return NamesOf(type).full;
}
std::string_view ShortTypeName(const std::type_info& type) {
    return NamesOf(type).brief;
}
std::string FullTypeName(TypeKey type) {
    return NamesOf(type).full;
}
std::string ShortTypeName(TypeKey type) {
    return NamesOf(type).brief;
}

}  // namespace Engine
