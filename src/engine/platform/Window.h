#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/draw/Picture.h"

struct SDL_Window;
union SDL_Event;

namespace Engine {

class App;
class Gpu;

// The window in which the game is drawn. There can be only one. It has to be created after the App.
class Window {
public:
    struct Options {
        std::string title = {};
        int width = 1280;
        int height = 720;
        // Draws without a display, for screenshots. The environment variable SDL_VIDEODRIVER can select another driver.
        bool offScreen = false;
        // Off screen, draws only the frames of which screenshots are taken, because drawing is slow without a GPU.
        bool onlyScreenshots = false;
        // Width by height of the narrowest screen that the app can fill. In a narrower window, there is room above and
        // below it.
        float narrowest = 0;
    };
    // Whether there is a window. Without one nothing is drawn.
    static bool Exists();
    // Whether a window would be visible.
    static bool HasDisplay();
    // The preferred language of the system: "pt-BR" or "pt". Empty if unknown.
    static std::string Locale();
    // Opens a web page in the browser, or another app. Does nothing off screen.
    static void OpenUrl(const std::string& url);
    // Opens another app of a phone by an address of its own. Returns false if it isn't installed.
    static bool OpenApp(const std::string& url);
    // Copies a text, which the user can then insert in any program.
    static void CopyText(const std::string& text);
    // The text that the user has copied last, in any program. Empty if there is none.
    static std::string CopiedText();
    // Whether the screen stays on while nobody touches it. By default, it doesn't.
    static void KeepScreenOn(bool staysOn);

    explicit Window(const Options& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // Raised for each event of the window. HandleEvents processes all events since its last call.
    Event<const SDL_Event&> EventReceived;
    void HandleEvents(App& app);

    void Resize(int width, int height);

    // Shows the frame that was drawn.
    void Show();
    // The memory that textures and render targets need, for the log: "120 MB of textures, at most 150 MB".
    std::string DescribeMemory() const;
    // The frame that was drawn since the last Show.
    Picture TakeScreenshot() const;

private:
    void Measure() const;
    void Handle(const SDL_Event& event, App& app) const;

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    std::unique_ptr<Gpu> gpu_;
    bool onlyShots_ = false;
    float narrowest_;
    void* lastShown_ = nullptr;  // OpenGL fence after the last frame
};

}  // namespace Engine
