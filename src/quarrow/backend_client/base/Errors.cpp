#include "quarrow/backend_client/base/Errors.h"

#include "engine/base/Log.h"

namespace Velmora::Services::Exceptions {

ApiResponseException::ApiResponseException(int statusCode, const std::string& reason,
                                           const std::string& contents)
    : VMRException(fmt::format("Code {}: {}\nContent: {}", statusCode, reason, contents)),
      statusCode_(statusCode),
      reason_(reason),
      contents_(contents) {}

RetryExceededException::RetryExceededException(std::vector<std::exception_ptr> errors)
    : VMRException("Exceeded max retry attempts."), errors_(std::move(errors)) {}

std::string RetryExceededException::ToString() const {
    std::vector<std::string> messages;
    for (const auto& error : errors_) messages.push_back(Engine::DescribeException(error));
    return fmt::format("{} Errors: {}", what(), fmt::join(messages, ", "));
}

ArgumentNullException::ArgumentNullException(const std::string& paramName, const std::string& message)
    : ArgumentException(message.empty() ? paramName : message), paramName_(paramName) {}

}  // namespace Velmora::Services::Exceptions
