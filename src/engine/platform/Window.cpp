/*
 * Owns the SDL window, its OpenGL ES context and the Gpu, and connects them to the app. Measure
 * passes the size of the window on to Screen and the Gpu, at the start and after each change. In a
 * frame, HandleEvents comes first, then the app draws, then Show swaps the buffers. The static
 * functions need no Window object, but some do nothing unless one exists.
 */
#include "engine/platform/Window.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/draw/RenderWorld.h"
#include "engine/draw/gpu/Gpu.h"

namespace Engine {

namespace {

// The reason is copied first, because shutting down may replace SDL's error text. The destructor
// doesn't run when the constructor throws, so the video subsystem is released here.
[[noreturn]] void ThrowSdlError(const std::string& what) {
    const std::string reason = SDL_GetError();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error("can't " + what + ": " + reason);
}

SDL_Window* Open(const char* title, int width, int height) {
    return SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

// Needs a running video subsystem, as SDL otherwise returns null for the driver. Callers start it
// or check Exists() first.
bool IsOffScreen() { return SDL_GetCurrentVideoDriver() == std::string_view("offscreen"); }

}  // namespace

bool Window::Exists() { return Gpu::Exists(); }

bool Window::HasDisplay() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    const bool isSeen = !IsOffScreen();
    // SDL counts the starts of a subsystem, so this doesn't close a window that is already open.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return isSeen;
}

std::string Window::Locale() {
    // SDL returns the list in order of preference, so the first entry is the best. The list is
    // freed on return, after the result has been copied into a string.
    const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> best(SDL_GetPreferredLocales(), SDL_free);
    if (!best || !best->language) return {};
    return best->country ? std::string(best->language) + '-' + best->country : best->language;
}

void Window::CopyText(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

std::string Window::CopiedText() {
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Window::OpenUrl(const std::string& url) {
    if (Exists() && !IsOffScreen()) SDL_OpenURL(url.c_str());
}

// Desktops don't tell whether an app has taken the address.
bool Window::OpenApp(const std::string& url) {
    const std::string_view platform = SDL_GetPlatform();
    const bool isPhone = platform == "Android" || platform == "iOS";
    // SDL_OpenURL returns 0 on success. On a desktop the result is false without trying.
    return isPhone && Exists() && SDL_OpenURL(url.c_str()) == 0;
}

void Window::KeepScreenOn(bool staysOn) {
    if (Exists()) staysOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

Window::Window(const Options& options) : narrowest_(options.narrowest) {
    // Has to precede the start of the subsystem, which chooses the driver.
    if (options.offScreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) ThrowSdlError("reach a display");
    // The threads of Mesa's software renderer sometimes write to memory that it has freed: lp_fence_signalled() is true
    // before the last thread has left the fence. That ended one in some hundred runs of a script.
    if (IsOffScreen()) setenv("LP_NUM_THREADS", "0", 0);
    // SDL applies these attributes to windows and contexts created later, so they must be set
    // before Open. They stay in force for the window that Resize creates.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    window_ = Open(options.title.c_str(), options.width, options.height);
    if (!window_) ThrowSdlError("open a window");
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) ThrowSdlError("draw with OpenGL ES 3");
    SDL_GL_SetSwapInterval(1);
    // SDL keeps the screen on unless told otherwise.
    SDL_EnableScreenSaver();
    gpu_ = std::make_unique<Gpu>();
    // Writes to the Gpu, so it can't come before the Gpu is created.
    Measure();
    // Asks for the actual driver, since the environment may have selected another one than the
    // options did.
    onlyShots_ = options.onlyScreenshots && IsOffScreen();
    gpu_->SetDrawsScreen(!onlyShots_);
    gpu_->waitsForPictures = onlyShots_;
}

Window::~Window() {
    // Releases in reverse order of creation, so the Gpu goes while its context still exists.
    gpu_.reset();
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// The size of an off-screen window can't be changed, so this creates a new window.
void Window::Resize(int width, int height) {
    SDL_Window* resized = Open(SDL_GetWindowTitle(window_), width, height);
    if (!resized) throw std::runtime_error(std::string("can't resize the window: ") + SDL_GetError());
    // The context moves to the new window before the old one is destroyed, so it and what it holds
    // are kept. If opening fails, the exception above leaves the old window in use.
    SDL_GL_MakeCurrent(resized, context_);
    SDL_DestroyWindow(std::exchange(window_, resized));
    Measure();
}

void Window::Measure() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    // Of a monitor, only the pixels count: players sit further away from it than from a phone, and use a mouse.
    const std::string_view platform = SDL_GetPlatform();
    // Stays 0 on desktops, which makes Touches::PixelsPerCentimetre() go by the height of the
    // screen.
    float dpi = 0;
    if (platform == "Android" || platform == "iOS") {
        SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window_), &dpi, nullptr, nullptr);
    }
    // With narrowest 0.5, a window of 1080 by 2400 gets a screen 2160 high, and screenBottom
    // becomes 120, which centres it. A wider window is used in full.
    const int screenHeight = narrowest_ > 0 ? std::min(height, static_cast<int>(width / narrowest_)) : height;
    gpu_->screenBottom = (height - screenHeight) / 2;
    Screen::Set(width, screenHeight, dpi);
}

void Window::HandleEvents(App& app) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // Comes before the other handlers, so that after a change of size they convert positions
        // with the new Screen.
        Handle(event, app);
        EventReceived(event);
    }
}

void Window::Handle(const SDL_Event& event, App& app) const {
    if (event.type == SDL_QUIT) App::Quit();
    if (event.type != SDL_WINDOWEVENT) return;
    switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            return Measure();
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return app.SetFocused(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return app.SetFocused(false);
        case SDL_WINDOWEVENT_MINIMIZED:
            return app.SetPaused(true);
        case SDL_WINDOWEVENT_RESTORED:
            return app.SetPaused(false);
    }
}

void Window::Show() {
    SDL_GL_SwapWindow(window_);
    gpu_->EndFrame();
    // Off screen there is no display that limits the frame rate, so draw commands would pile up.
    if (!IsOffScreen()) return;
    // Stores the fence of this frame and waits for that of the previous one, so the GPU lags by
    // one frame at most. The first call has nothing to wait for.
    const auto last = static_cast<GLsync>(std::exchange(lastShown_, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0)));
    if (!last) return;
    glClientWaitSync(last, GL_SYNC_FLUSH_COMMANDS_BIT, GL_TIMEOUT_IGNORED);
    glDeleteSync(last);
}

std::string Window::DescribeMemory() const {
    const Gpu::Memory& memory = gpu_->TextureMemory();
    // Shifting by 20 divides bytes by 1048576 and rounds down.
    return fmt::format("{} MB of textures, at most {} MB", memory.now >> 20, memory.most >> 20);
}

Picture Window::TakeScreenshot() const {
    // In this mode frames aren't drawn to the screen, so the current one is drawn now, just for
    // the picture.
    if (onlyShots_) {
        gpu_->SetDrawsScreen(true);
        RenderWorld::Instance().Draw();
        gpu_->SetDrawsScreen(false);
    }
    return gpu_->ReadScreen();
}

}  // namespace Engine
