#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Engine {

enum class LogLevel { Info, Warning, Error };

// Writes in every build, from any thread. Never throws.
class Log {
public:
    static void Info(std::string_view text) { Write(LogLevel::Info, text); }
    static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
    static void Error(std::string_view text) { Write(LogLevel::Error, text); }
    static void Write(LogLevel level, std::string_view text) noexcept;

    // Where lines go, one at a time; standard error unless set. A line that the writer logs itself, or fails to write,
    // goes there too. Gives back the writer that was there before.
    using Writer = std::function<void(LogLevel, std::string_view)>;
    static Writer SetWriter(Writer writer);
};

// Tells what a thread is doing, such as reading a line of a file: while it lives, all that the thread logs begins with
// its text. Several add up, the oldest first.
class LogContext {
public:
    // Called only when something is logged.
    using Describe = std::function<std::string()>;
    explicit LogContext(Describe describe);
    LogContext(const LogContext&) = delete;
    ~LogContext();

private:
    friend class Log;
    static std::string Prefix(const LogContext* innermost);

    Describe describe_;
    const LogContext* outer_;
};

// Writes nothing in release builds.
class DebugLog {
public:
#ifdef RELEASE_BUILD
    static constexpr bool Writes = false;
#else
    static constexpr bool Writes = true;
#endif
    static void Info(std::string_view text) { Write(LogLevel::Info, text); }
    static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
    static void Error(std::string_view text) { Write(LogLevel::Error, text); }

private:
    static void Write(LogLevel level, std::string_view text) {
        if constexpr (Writes) Log::Write(level, text);
    }
};

}  // namespace Engine
