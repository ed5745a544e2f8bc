// The error that the game sees when the server answers with an error status.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

namespace Nakama {

class ApiResponseException : public std::runtime_error {
public:
    // The message is what the server answered.
    ApiResponseException(int64_t statusCode, const std::string& content)
        : std::runtime_error(content), statusCode_(statusCode) {}
    int64_t StatusCode() const { return statusCode_; }

private:
    int64_t statusCode_;
};

}  // namespace Nakama
