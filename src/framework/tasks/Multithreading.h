#pragma once

#include <functional>
#include <string>

#include "engine/async/Promise.h"

namespace Brimwick {

// Functions that read text files on worker threads. A handler may only change the object that it loads, and nothing
// else may use that object until the promise has settled.
class Multithreading {
public:
    using TextHandler = std::function<void(const std::string& text)>;

    // Loads a text and calls `func` with it. If `func` throws, the error is logged in every build and the promise gives
    // false, so that other files go on loading. If there is no such file, the promise is rejected.
    static Engine::Promise<bool> LoadTextAssetAndExec(std::string filePath, TextHandler func);

    // Does the same for a file whose text is already loaded.
    static Engine::Promise<bool> Exec(std::string filePath, std::function<void()> func);
};

}  // namespace Brimwick
