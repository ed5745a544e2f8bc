// The error that the game sees when the server answers with an error status.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

namespace Nakama {

class ApiResponseException : public std::runtime_error {
public:
    // The message is what the server answered.
    ApiResponseException(int64_t statusCode, const std::string& content, int grpcStatusCode = -1)
        : std::runtime_error(content), statusCode_(statusCode), grpcStatusCode_(grpcStatusCode) {}
    int64_t StatusCode() const { return statusCode_; }
    // -1 for an answer over HTTP.
    int GrpcStatusCode() const { return grpcStatusCode_; }
    std::string ToString() const {
        return fmt::format("ApiResponseException(StatusCode={}, Message='{}', GrpcStatusCode={})",
                           statusCode_, what(), grpcStatusCode_);
    }

private:
    int64_t statusCode_;
    int grpcStatusCode_;
};

}  // namespace Nakama
