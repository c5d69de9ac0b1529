#pragma once

#include <functional>
#include <string_view>

#include "engine/files/Log.h"

namespace Engine {
class SceneObject;
}

namespace Brimwick {

// What the framework tells its developers. Nothing here ever stops the caller, and release builds write only the
// production log.
class Logging {
public:
    static void Log(std::string_view message) { Engine::DebugLog::Info(message); }
    static void LogWarning(std::string_view message) { Engine::DebugLog::Warning(message); }
    static void LogError(std::string_view message) { Engine::DebugLog::Error(message); }

    // About an object of the scene.
    static void Log(std::string_view message, const Engine::SceneObject& context);
    static void LogWarning(std::string_view message, const Engine::SceneObject& context);
    static void LogError(std::string_view message, const Engine::SceneObject& context);

    static void Assert(bool condition, std::string_view message = "an assertion failed") {
        if (!condition) LogError(message);
    }

    static void ProductionLog(std::string_view message);

    // Gets every line of the production log, so that a crash report can tell what went before. None at first.
    static void SetCrashLog(std::function<void(std::string_view)> crashLog);
};

}  // namespace Brimwick
