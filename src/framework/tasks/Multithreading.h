#pragma once

#include <functional>
#include <string>

#include "engine/async/Promise.h"

namespace Brimwick {

// Reads the game's texts on worker threads. A handler touches nothing but what it fills, and nobody else touches that
// until the promise has settled.
class Multithreading {
public:
    using TextHandler = std::function<void(const std::string& text)>;

    // Gives whether `func` could read the text. If it threw, the log names the file and the reason in every build, and
    // others that load at the same time go on. Only a text that is missing rejects the promise.
    static Engine::Promise<bool> LoadTextAssetAndExec(std::string filePath, TextHandler func);

    // The same for a file whose text `func` has already.
    static Engine::Promise<bool> Exec(std::string filePath, std::function<void()> func);
};

}  // namespace Brimwick
