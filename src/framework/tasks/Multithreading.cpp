#include "framework/tasks/Multithreading.h"

#include <stdexcept>
#include <utility>

#include "engine/async/Workers.h"
#include "engine/base/Errors.h"
#include "engine/files/Assets.h"
#include "engine/files/Log.h"

namespace Brimwick {

namespace {

bool CouldRead(const std::string& filePath, const std::string& text, const Multithreading::TextHandler& func) {
    try {
        func(text);
        return true;
    } catch (...) {
        Engine::Log::Error("Failed to read " + filePath + ": " + Engine::MessageOf(std::current_exception()));
        return false;
    }
}

}  // namespace

Engine::Promise<bool> Multithreading::LoadTextAssetAndExec(std::string filePath, TextHandler func) {
    return Engine::Workers::Run([filePath = std::move(filePath), func = std::move(func)] {
        const auto text = Engine::Assets::Text(filePath);
        if (!text) throw std::runtime_error("Failed to load resources for path " + filePath);
        return CouldRead(filePath, *text, func);
    });
}

Engine::Promise<bool> Multithreading::Exec(std::string filePath, std::string text, TextHandler func) {
    return Engine::Workers::Run([filePath = std::move(filePath), text = std::move(text), func = std::move(func)] {
        return CouldRead(filePath, text, func);
    });
}

}  // namespace Brimwick
