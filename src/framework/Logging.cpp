#include "framework/Logging.h"

#include <string>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace Brimwick {

namespace {

std::function<void(std::string_view)> crashReporterLog;

std::string About(const Engine::SceneObject& context, std::string_view message) {
    return '\'' + context.Name() + "': " + std::string(message);
}

}  // namespace

void Logging::Log(std::string_view message, const Engine::SceneObject& context) { Log(About(context, message)); }
void Logging::LogWarning(std::string_view message, const Engine::SceneObject& context) {
    LogWarning(About(context, message));
}
void Logging::LogError(std::string_view message, const Engine::SceneObject& context) {
    LogError(About(context, message));
}

void Logging::ProductionLog(std::string_view message) {
    Engine::Log::Info(message);
    if (crashReporterLog) crashReporterLog(message);
}

void Logging::SetCrashLog(std::function<void(std::string_view)> crashLog) { crashReporterLog = std::move(crashLog); }

}  // namespace Brimwick
