// Small tools that several pieces of the backend client share.
#pragma once

#include <string>
#include <string_view>

#include "engine/json/JsonValue.h"
#include "engine/net/HttpMessage.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/backend_client/base/Errors.h"

namespace Velmora::Services::VMRUtil {

// "Basic " and the base64 of "userName:password".
std::string BuildBasicAuthHeader(std::string_view userName, std::string_view password);
// The MD5 digest of the text as 32 lower-case digits; empty for an empty text.
std::string CalculateHash(std::string_view text);
// A new correlation id for a realtime request: "1", then "2", and so on.
std::string GenerateCID();
// Empty when the answer has none.
std::string GetETag(const Engine::HttpResponse& response);
// The text as a JSON object; a blank one is null. Throws for anything else.
Engine::JsonValue ConvertToJObject(std::string_view text);

// The task's own outcome, or a TimeoutException once the time is up; the task then ends where it waits.
template <class T>
Engine::Task<T> TimeoutAfter(Engine::Task<T> task, float seconds,
                             std::string message = "The operation has timed out.") {
    co_await Engine::Until([&] { return task.IsDone(); }, seconds);
    if (!task.IsDone()) throw Exceptions::TimeoutException(message);
    co_return task.Result();
}

}  // namespace Velmora::Services::VMRUtil
