#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

#include "engine/base/TypeName.h"

namespace Engine {
namespace {

std::recursive_mutex& Mutex() {
    static std::recursive_mutex mutex;
    return mutex;
}

void WriteToStandardError(LogLevel level, std::string_view text) {
    static const char* names[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%.*s\n", names[static_cast<int>(level)], static_cast<int>(text.size()),
                 text.data());
}

Log::Sink& CurrentSink() {
    static Log::Sink sink = WriteToStandardError;
    return sink;
}

}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    std::lock_guard lock(Mutex());
    CurrentSink()(level, text);
}

Log::Sink Log::SetSink(Sink sink) {
    std::lock_guard lock(Mutex());
    return std::exchange(CurrentSink(), std::move(sink));
}

void Log::Exception(std::string_view where, const std::exception_ptr& error) {
    Error("{}: {}", where, DescribeException(error));
}

std::string DescribeException(const std::exception_ptr& error) {
    if (!error) return "no exception";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        std::string text = e.what();
        const std::string type(ShortTypeName(typeid(e)));
        if (!text.starts_with(type)) text = fmt::format("{}: {}", type, text);
        auto* nested = dynamic_cast<const std::nested_exception*>(&e);
        if (nested && nested->nested_ptr()) text += " <- " + DescribeException(nested->nested_ptr());
        return text;
    } catch (...) {
        return "an exception of unknown type";
    }
}

LogRecorder::LogRecorder() {
    previous_ = Log::SetSink([this](LogLevel, std::string_view line) {
        text_ += line;
        text_ += '\n';
    });
}

LogRecorder::~LogRecorder() {
    Log::SetSink(std::move(previous_));
}

bool LogRecorder::Contains(std::string_view part) const {
    std::lock_guard lock(Mutex());
    return text_.find(part) != std::string::npos;
}

std::string LogRecorder::Take() {
    std::lock_guard lock(Mutex());
    return std::exchange(text_, {});
}

}  // namespace Engine
