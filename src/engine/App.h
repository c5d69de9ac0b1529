#pragma once

#include <memory>
#include <string>

namespace Engine {

struct AppOptions {
    std::string contentFolder = "content";
    std::string artFolder = "build/art";  // what is built from the drawings; found as if it were content
    std::string playerFolder = {};        // settings and files of this player; without one, nothing outlasts the app
    std::string locale = {};              // what the device speaks, if it is known: "pt-BR"
    bool audible = false;                 // else sounds play silently
};

// The running game: one at a time. Whoever makes it calls Step for each frame; a test does so with times of its own.
class App {
public:
    explicit App(AppOptions options = {});
    ~App();
    App(const App&) = delete;
    App& operator=(const App&) = delete;

    // One frame: sounds; touches; keys; what other threads left; scene loads; OnStart of what is new; OnUpdate;
    // routines; tweens; clips and figures; OnLateUpdate; destruction; layout; drawing; routines that wait for the
    // frame's end. From keys to destruction, all of it happens once for each step of Time.
    void Step(float realSeconds);

    // Tells every component. While the app is paused, no time passes and no sound is heard; what has to be saved or
    // sent still gets done, as far as the system lets it.
    void SetPaused(bool isPaused);
    void SetFocused(bool focused);

    static const std::string& Locale();

    // Keeps something of the game's as long as the app runs. The latest is destroyed first, after the scenes.
    static void Own(std::shared_ptr<void> object);

    // Ends the loop that calls Step, if it asks IsQuitting.
    static void Quit();
    static bool IsQuitting();

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace Engine
