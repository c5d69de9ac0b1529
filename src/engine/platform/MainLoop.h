#pragma once

namespace Engine {

class App;
class Window;

// Runs the game, frame after frame, until it quits.
class MainLoop {
public:
    struct Options {
        int frames = 0;  // ends after so many and prints how long they took; 0 for no end
        float step = 0;  // how many seconds each frame counts, however long it takes; 0 to follow the clock
    };
    // Without a window nothing is drawn.
    static void Run(App& app, Window* window, const Options& options);
};

}  // namespace Engine
