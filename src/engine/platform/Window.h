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

// What the game is drawn in. There is one at most; it is made after the app and before anything is drawn.
class Window {
public:
    struct Options {
        std::string title = {};
        int width = 1280;
        int height = 720;
        // Nobody sees it, but Shot does. The variable SDL_VIDEODRIVER can ask for another place.
        bool offScreen = false;
        // Off screen, only what Shot looks at is drawn: it takes long without a graphics chip.
        bool onlyShots = false;
    };
    // Whether anybody would see it.
    static bool HasDisplay();
    // The language that the user of this system likes best: "pt-BR" or "pt". Empty if nobody knows.
    static std::string Locale();

    explicit Window(const Options& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // Whatever the player and the system have done since the last call, also what the window deals with itself.
    Event<const SDL_Event&> happened;
    void TakeEvents(App& app);

    void Resize(int width, int height);

    // Shows what was drawn since the last call.
    void Show();
    // What was drawn since the last Show.
    Picture Shot() const;

private:
    void Measure() const;
    void Handle(const SDL_Event& event, App& app) const;

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    std::unique_ptr<Gpu> gpu_;
    bool onlyShots_ = false;
    void* lastShown_ = nullptr;  // tells when the last frame has been drawn
};

}  // namespace Engine
