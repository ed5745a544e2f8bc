// Reads answers into records. Needed only where a response of a type of one's own is made.
#pragma once

#include "engine/json/Json.h"
#include "quarrow/backend_client/responses/HttpResponse.h"

namespace Velmora::Services::Responses {

template <class T>
std::optional<T> HttpResponseBase<T>::GetParsedValue(const std::string& text,
                                                     const Engine::JsonStyle& style) {
    return Engine::FromJson<std::optional<T>>(text, style);
}

}  // namespace Velmora::Services::Responses
