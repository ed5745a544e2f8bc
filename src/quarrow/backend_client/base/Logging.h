// Where the backend client writes what it does. The application hands in one logger at start-up; without one,
// which is the game's case, every line is dropped before it is made. No line holds a key or a token in the
// clear.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>

namespace Velmora::Services::Logging {

class ILogger {
public:
    virtual ~ILogger() = default;
    virtual void LogDebug(const std::string& message) = 0;
    virtual void LogInfo(const std::string& message) = 0;
    virtual void LogWarning(const std::string& message) = 0;
    virtual void LogError(const std::string& message) = 0;
    virtual void LogException(const std::exception_ptr& error) = 0;
    // Whether all lines are dropped, so that none needs to be made.
    virtual bool IsSilent() const { return false; }
};

class NullLogger final : public ILogger {
public:
    void LogDebug(const std::string&) override {}
    void LogInfo(const std::string&) override {}
    void LogWarning(const std::string&) override {}
    void LogError(const std::string&) override {}
    void LogException(const std::exception_ptr&) override {}
    bool IsSilent() const override { return true; }
};

// Writes to the game's own log.
class DebugEngineLogger final : public ILogger {
public:
    void LogDebug(const std::string& message) override;
    void LogInfo(const std::string& message) override;
    void LogWarning(const std::string& message) override;
    void LogError(const std::string& message) override;
    void LogException(const std::exception_ptr& error) override;
};

// Puts a service's name in front of each line.
class ServiceLogger final : public ILogger {
public:
    ServiceLogger(std::shared_ptr<ILogger> inner, std::string serviceName)
        : inner_(std::move(inner)), serviceName_(std::move(serviceName)) {}

    void LogDebug(const std::string& message) override { inner_->LogDebug(serviceName_ + ": " + message); }
    void LogInfo(const std::string& message) override { inner_->LogInfo(serviceName_ + ": " + message); }
    void LogWarning(const std::string& message) override {
        inner_->LogWarning(serviceName_ + ": " + message);
    }
    void LogError(const std::string& message) override { inner_->LogError(serviceName_ + ": " + message); }
    void LogException(const std::exception_ptr& error) override { inner_->LogException(error); }
    bool IsSilent() const override { return inner_->IsSilent(); }

private:
    std::shared_ptr<ILogger> inner_;
    std::string serviceName_;
};

class LoggerFactory {
public:
    // For a service of that type, over the application's logger as it is now.
    static std::shared_ptr<ILogger> GetServiceLogger(const std::type_info& service);
};

}  // namespace Velmora::Services::Logging
