#pragma once

#include <memory>
#include <string>

namespace Engine {

// Folders and settings with which the app starts.
struct AppOptions {
    std::string contentFolder = "content";
    std::string artFolder = "build/art";  // assets built from art/; searched after contentFolder
    std::string playerFolder = {};        // for settings and saved files; if empty, nothing is saved
    std::string locale = {};              // the device's language, such as "pt-BR"; may be empty
    std::string link = {};                // the address by which the player has opened the app; usually empty
    bool audible = false;                 // false plays sounds without a device, for tests
};

// The running game. There can be only one at a time. The main loop calls Step once per frame; tests call it with frame
// times of their own.
class App {
public:
    explicit App(AppOptions options = {});
    ~App();
    App(const App&) = delete;
    App& operator=(const App&) = delete;

    // Runs one frame, in this order: sounds; touches; keys; jobs from other threads; scene loads; OnStart of new
    // components; OnUpdate; routines; tweens; clips and figures; OnLateUpdate; destruction; layout; drawing; routines
    // that wait for the end of the frame. The part from keys to destruction runs once for each step of Time.
    void Step(float realSeconds);

    // Calls OnAppPause of all components. While the app is paused, time stands still and sounds are silent.
    void SetPaused(bool isPaused);
    void SetFocused(bool focused);

    static const std::string& Locale();
    static const std::string& Link();

    // Keeps an object until the app ends. Objects are destroyed after the scenes, the last one added first.
    static void Own(std::shared_ptr<void> object);

    // Maximum number of frames per second, only a few while the app is paused. The display can limit it further.
    static int FrameRate();
    static void SetFrameRate(int frames);

    // Asks the main loop to end, which checks IsQuitting.
    static void Quit();
    static bool IsQuitting();

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace Engine
