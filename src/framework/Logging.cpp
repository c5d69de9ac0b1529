/*
 * Adds object names to debug messages, passes production messages to both the log and an optional
 * crash reporter, and formats messages so that a wrong format doesn't throw a FormatError at the
 * caller.
 */
#include "framework/Logging.h"

#include <span>
#include <string>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace Brimwick {

namespace {

// Empty until SetCrashLog is called. ProductionLog checks for this, because calling an empty
// std::function throws.
std::function<void(std::string_view)> crashReporterLog;

std::string WithName(const Engine::SceneObject& context, std::string_view message) {
    // When the debug log writes nothing, this avoids building a string that would be discarded.
    if constexpr (!Engine::DebugLog::Writes) return {};
    return '\'' + context.Name() + "': " + std::string(message);
}

}  // namespace

void Logging::Log(std::string_view message, const Engine::SceneObject& context) { Log(WithName(context, message)); }
void Logging::LogWarning(std::string_view message, const Engine::SceneObject& context) {
    LogWarning(WithName(context, message));
}
void Logging::LogError(std::string_view message, const Engine::SceneObject& context) {
    LogError(WithName(context, message));
}

void Logging::ProductionLog(std::string_view message) {
    Engine::Log::Info(message);
    if (crashReporterLog) crashReporterLog(message);
}

void Logging::SetCrashLog(std::function<void(std::string_view)> crashLog) { crashReporterLog = std::move(crashLog); }

std::string Logging::FormatOrCopy(std::string_view format, std::initializer_list<Engine::FormatArgument> arguments) {
    try {
        return Engine::Format(format, std::span(arguments.begin(), arguments.size()));
    } catch (const Engine::FormatError&) {
        // The raw format still tells a reader of the log which message was meant.
        return std::string(format);
    }
}

}  // namespace Brimwick
