// What can go wrong in the backend client. A failure of the connection itself is an Engine::NetworkError,
// running out of time and a cancellation are both Engine::OperationCancelled, an unreadable answer is an
// Engine::JsonError.
#pragma once

#include <exception>
#include <stdexcept>
#include <string>
#include <vector>

namespace Velmora::Services::Exceptions {

class VMRException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The server answered with an error status.
class ApiResponseException : public VMRException {
public:
    ApiResponseException(int statusCode, const std::string& reason, const std::string& contents);
    int StatusCode() const { return statusCode_; }
    const std::string& Reason() const { return reason_; }
    const std::string& Contents() const { return contents_; }

private:
    int statusCode_;
    std::string reason_;
    std::string contents_;
};

class RetryExceededException : public VMRException {
public:
    explicit RetryExceededException(std::vector<std::exception_ptr> errors);
    // In the order in which they happened.
    const std::vector<std::exception_ptr>& Errors() const { return errors_; }
    // The message followed by those of all errors.
    std::string ToString() const;

private:
    std::vector<std::exception_ptr> errors_;
};

// A request that may not be sent as it is.
class ArgumentException : public std::invalid_argument {
public:
    using std::invalid_argument::invalid_argument;
};

class ArgumentNullException : public ArgumentException {
public:
    // The message is the parameter's name unless another one is given.
    explicit ArgumentNullException(const std::string& paramName, const std::string& message = "");
    const std::string& ParamName() const { return paramName_; }

private:
    std::string paramName_;
};

class TimeoutException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

}  // namespace Velmora::Services::Exceptions
