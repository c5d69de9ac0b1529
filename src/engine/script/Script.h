#pragma once

#include <cstddef>
#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/async/Promise.h"

namespace Engine {

class Window;

// Plays the game from a text file with one command per line, such as "tap Menu/Play" or "shot battle.png".
class Script {
public:
    // Throws if a line has an error. `name` is used in error messages.
    Script(std::string name, std::string_view text);

    // The script and the window have to exist until the app ends. The promise rejects at the first command that fails.
    Promise<> Play(Window& window) const;

    // Describes all commands.
    static std::string Help();

    using Action = std::function<Promise<>(Window&)>;

private:
    struct Line {
        int number;
        Action action;  // none at the end of a repetition, which goes back to `begin` until it finds the object
        std::size_t begin = 0;
        std::string until = {};
    };
    std::string WithLocation(int line, const std::exception& error) const;

    std::string name_;
    std::vector<Line> lines_;
};

}  // namespace Engine
