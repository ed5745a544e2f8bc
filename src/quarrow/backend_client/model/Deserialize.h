// Reads the JSON that records carry. Needed only where a GetDeserialized function is called.
#pragma once

#include "engine/json/Json.h"
#include "quarrow/backend_client/model/Account.h"

namespace Velmora::Services::Model {

template <class T, class Source>
std::optional<T> Deserialize(const Source& json, const Engine::JsonStyle& style) {
    if constexpr (std::is_same_v<Source, Text>) {
        return json ? Deserialize<T>(*json, style) : std::nullopt;
    } else {
        return Engine::FromJson<std::optional<T>>(json, style);
    }
}

}  // namespace Velmora::Services::Model
