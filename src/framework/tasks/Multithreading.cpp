/*
 * Runs file handlers on worker threads and turns an exception from a handler into a log entry and
 * a result of false, so the caller learns of the failure through the promise's value.
 */
#include "framework/tasks/Multithreading.h"

#include <utility>

#include "engine/async/Workers.h"
#include "engine/base/Errors.h"
#include "engine/files/Assets.h"
#include "engine/files/Log.h"

namespace Brimwick {

namespace {

bool TryRead(const std::string& filePath, const std::function<void()>& read) {
    try {
        read();
        return true;
    } catch (...) {
        Engine::Log::Error("Failed to read " + filePath + ": " + Engine::MessageOf(std::current_exception()));
        return false;
    }
}

}  // namespace

Engine::Promise<bool> Multithreading::LoadTextAssetAndExec(std::string filePath, TextHandler func) {
    return Engine::Workers::Run([filePath = std::move(filePath), func = std::move(func)] {
        // Loaded outside TryRead, so a failure to load rejects the promise, while a failure in the
        // handler only gives false.
        const std::string text = Engine::Assets::RequireText(filePath);
        return TryRead(filePath, [&] { func(text); });
    });
}

Engine::Promise<bool> Multithreading::Exec(std::string filePath, std::function<void()> func) {
    return Engine::Workers::Run(
        [filePath = std::move(filePath), func = std::move(func)] { return TryRead(filePath, func); });
}

}  // namespace Brimwick
