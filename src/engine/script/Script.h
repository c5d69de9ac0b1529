#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/async/Promise.h"

namespace Engine {

class Window;

// Plays in the player's place, line by line: "tap Menu/Play", "shot battle.png".
class Script {
public:
    // Throws if a line is wrong; the name tells which script it is.
    Script(std::string name, std::string_view text);

    // The script and the window have to last as long as the app. Rejects at the first line that can't be played.
    Promise<> Play(Window& window) const;

    // What can be in a line.
    static std::string Help();

    using Action = std::function<Promise<>(Window&)>;

private:
    struct Line {
        int number;
        Action action;
    };
    std::string Tell(int line, const std::exception& error) const;

    std::string name_;
    std::vector<Line> lines_;
};

}  // namespace Engine
