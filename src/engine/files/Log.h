#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Engine {

enum class LogLevel { Info, Warning, Error };

// Writes log messages. Can be used on any thread and never throws.
class Log {
public:
    static void Info(std::string_view text) { Write(LogLevel::Info, text); }
    static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
    static void Error(std::string_view text) { Write(LogLevel::Error, text); }
    static void Write(LogLevel level, std::string_view text) noexcept;

    // Sets the function that writes the messages; default is standard error. It is called for one message at a time.
    // Messages that it logs itself or fails to write go to standard error. Returns the previous writer.
    using Writer = std::function<void(LogLevel, std::string_view)>;
    static Writer SetWriter(Writer writer);
};

// Adds a prefix to all messages of the current thread while it exists, such as the line of a file that is being read.
// Several contexts add up, the oldest first.
class LogContext {
public:
    // Called only when a message is logged.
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

// The same as Log, but does nothing in the build for players.
class DebugLog {
public:
#ifdef SILENT_DEBUG_LOG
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
