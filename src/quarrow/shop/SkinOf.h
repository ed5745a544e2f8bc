// The look of an offer that changes it from sale to sale. A look that the table lacks is replaced by its first.
#pragma once

#include <map>

#include "engine/base/Enum.h"
#include "engine/base/Log.h"

namespace Features {

template <class Type, class Skin>
Skin SkinOf(const std::map<Type, Skin>& skins, Type type) {
    if (auto skin = skins.find(type); skin != skins.end()) return skin->second;
    Engine::Log::Error("{} skin not found!", Engine::EnumName(type));
    return skins.empty() ? Skin() : skins.begin()->second;
}

}  // namespace Features
