#pragma once

namespace Engine {

class App;
class Window;

// Runs the game frame by frame until it quits.
class MainLoop {
public:
    struct Options {
        int frames = 0;  // quits after so many frames and prints how long they took; 0 runs until App::Quit
        float step = 0;  // length of each frame for the game, in seconds; 0 uses real time
    };
    // The window may be null. Then nothing is drawn.
    static void Run(App& app, Window* window, const Options& options);
};

}  // namespace Engine
