#pragma once

#include <functional>
#include <initializer_list>
#include <source_location>
#include <string>
#include <string_view>

#include "engine/base/Format.h"
#include "engine/files/Log.h"

namespace Engine {
class SceneObject;
}

namespace Brimwick {

// The log of the game and the framework. The build for players writes only the production log. Formats look like those
// of the game's texts: "[Quit] {0}". A failed assertion is logged and doesn't stop the program.
class Logging {
public:
    static void Log(std::string_view message) { Engine::DebugLog::Info(message); }
    static void LogWarning(std::string_view message) { Engine::DebugLog::Warning(message); }
    static void LogError(std::string_view message) { Engine::DebugLog::Error(message); }

    // These begin the message with the object's name.
    static void Log(std::string_view message, const Engine::SceneObject& context);
    static void LogWarning(std::string_view message, const Engine::SceneObject& context);
    static void LogError(std::string_view message, const Engine::SceneObject& context);

    template <class... Arguments>
    static void LogFormat(std::string_view format, const Arguments&... arguments) {
        if constexpr (Engine::DebugLog::Writes) Log(FormatOrCopy(format, {arguments...}));
    }
    template <class... Arguments>
    static void LogWarningFormat(std::string_view format, const Arguments&... arguments) {
        if constexpr (Engine::DebugLog::Writes) LogWarning(FormatOrCopy(format, {arguments...}));
    }
    template <class... Arguments>
    static void LogErrorFormat(std::string_view format, const Arguments&... arguments) {
        if constexpr (Engine::DebugLog::Writes) LogError(FormatOrCopy(format, {arguments...}));
    }

    static void Assert(bool condition, std::source_location where = std::source_location::current()) {
        AssertFormat(condition, "an assertion failed in {0}, line {1}", where.file_name(), where.line());
    }
    static void Assert(bool condition, std::string_view message) {
        if (!condition) LogError(message);
    }
    template <class... Arguments>
    static void AssertFormat(bool condition, std::string_view format, const Arguments&... arguments) {
        if (!condition) LogErrorFormat(format, arguments...);
    }

    static void ProductionLog(std::string_view message);
    template <class... Arguments>
    static void ProductionLogFormat(std::string_view format, const Arguments&... arguments) {
        ProductionLog(FormatOrCopy(format, {arguments...}));
    }

    // Sets a function that gets each line of the production log, so that crash reports can include them.
    static void SetCrashLog(std::function<void(std::string_view)> crashLog);

protected:
    // Returns the format unchanged if it needs more arguments than there are, or is wrong.
    static std::string FormatOrCopy(std::string_view format, std::initializer_list<Engine::FormatArgument> arguments);
};

}  // namespace Brimwick
