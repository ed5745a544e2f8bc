// The one log. A message opens with its tag in brackets and names the thing, what was expected and what was
// found; the caller then carries on with something usable.
//
//     Log::Warning("[GAME DESIGN] Level {} has no row for {}; its scale is 1.", id, kind);
#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace Engine {

enum class LogLevel : uint8_t { Info, Warning, Error };

class Log {
public:
    using Sink = std::function<void(LogLevel, std::string_view text)>;

    template <class... Args>
    static void Info(fmt::format_string<Args...> format, Args&&... args) {
        Write(LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Warning(fmt::format_string<Args...> format, Args&&... args) {
        Write(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Error(fmt::format_string<Args...> format, Args&&... args) {
        Write(LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
    }
    // An exception that no caller will handle: callbacks, event handlers and detached tasks end here.
    static void Exception(std::string_view where, const std::exception_ptr& error);

    static void Write(LogLevel level, std::string_view text);
    // Replaces where lines go (standard error at first) and returns the sink before. Safe from every thread.
    static Sink SetSink(Sink sink);
};

// Collects log lines while it lives, for tests and for the driving mode.
class LogRecorder {
public:
    LogRecorder();
    ~LogRecorder();
    LogRecorder(const LogRecorder&) = delete;
    LogRecorder& operator=(const LogRecorder&) = delete;

    bool Contains(std::string_view part) const;
    // All lines since the last call, oldest first.
    std::string Take();

private:
    std::string text_;
    Log::Sink previous_;
};

// The text of any exception, for messages.
std::string DescribeException(const std::exception_ptr& error);

}  // namespace Engine
