// The error that the game sees when the server answers with an error status. Logs tell the status as well.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

namespace GameServer {

class ApiResponseException : public std::runtime_error {
public:
    ApiResponseException(int64_t statusCode, std::string content, int grpcStatusCode = -1,
                         std::string sessionToken = {})
        : std::runtime_error(
              fmt::format("ApiResponseException(StatusCode={}, Message='{}', GrpcStatusCode={})", statusCode,
                          content, grpcStatusCode)),
          statusCode_(statusCode),
          grpcStatusCode_(grpcStatusCode),
          message_(std::move(content)),
          sessionToken_(std::move(sessionToken)) {}
    int64_t StatusCode() const { return statusCode_; }
    // -1 for an answer over HTTP.
    int GrpcStatusCode() const { return grpcStatusCode_; }
    // What the server answered.
    const std::string& Message() const { return message_; }
    // Of the session with which the call was made; empty for one without a player.
    const std::string& SessionToken() const { return sessionToken_; }

private:
    int64_t statusCode_;
    int grpcStatusCode_;
    std::string message_;
    std::string sessionToken_;
};

}  // namespace GameServer
