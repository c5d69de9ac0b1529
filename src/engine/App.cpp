/*
 * Holds the engine's systems in one State and runs them in a fixed order each frame. The
 * constructor creates State, whose base class makes it reachable through Instance(), so most of
 * the static functions here work only while an app exists. Step moves the clock first, repeats the
 * part from keys to destruction once for each step of Time, and then lays out and draws once. On
 * exit the workers stop and the scenes and owned objects go while State still stands; the systems
 * themselves are destroyed after that.
 */
#include "engine/App.h"

#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/AppState.h"
#include "engine/ScreenState.h"
#include "engine/TimeState.h"
#include "engine/async/FrameWaiters.h"
#include "engine/async/MainThreadState.h"
#include "engine/async/WorkersState.h"
#include "engine/base/Errors.h"
#include "engine/draw/RenderWorld.h"
#include "engine/files/AssetsState.h"
#include "engine/files/PlayerFilesState.h"
#include "engine/files/SettingsState.h"
#include "engine/http/HttpState.h"
#include "engine/input/KeysState.h"
#include "engine/input/TouchesState.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/ScenesState.h"
#include "engine/sound/AudioState.h"
#include "engine/sound/SoundDevice.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/LanguageState.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/layout/LayoutQueue.h"

namespace Engine {

namespace {

// Collects the components before the first call, because a call may create or destroy objects and
// so change the lists. One that an earlier call has destroyed or disabled is skipped. Exceptions
// are caught for each component, so the others still get their call.
template <class Call>
void ForEachComponent(Call&& call) {
    std::vector<Ref<Component>> all;
    for (auto& scene : Scenes::All()) {
        for (auto& root : scene->Roots()) {
            for (Component* component : root->GetAllInChildren<Component>()) all.push_back(component);
        }
    }
    for (auto& component : all) {
        if (component && component->IsActiveAndEnabled()) CatchAndReport([&] { call(*component); });
    }
}

}  // namespace

// One object of each engine system. They are created in this order and destroyed in reverse, so that each can use those
// above it.
struct App::State : AppState<App::State> {
    explicit State(AppOptions options)
        : locale(std::move(options.locale)),
          link(std::move(options.link)),
          playerFiles(std::move(options.playerFolder)),
          soundDevice(options.audible),
          assets({options.contentFolder, options.artFolder}) {}

    void DestroyGame();

    const std::string locale, link;
    // Step doesn't look at this, so a frame in which Quit is called runs to its end.
    bool isQuitting = false;
    bool isPaused = false;
    int frameRate = 60;

    Time::State time;
    Screen::State screen;
    PlayerFiles::State playerFiles;
    Settings::State settings;
    SoundDevice soundDevice;
    MainThread::State mainThread;
    Assets::State assets;
    Workers::State workers;
    Http::State http;
    Audio::State audio;
    Language::State language;
    GlyphAtlas glyphAtlas;
    RenderWorld renderWorld;
    Layout::Queue layout;
    Touches::State touches;
    Keys::State keys;
    FrameWaiters waiters;
    Tweens tweens;
    std::vector<std::shared_ptr<void>> owned;
    Lifecycle lifecycle;
    Scenes::State scenes;
};

App::App(AppOptions options) {
    // Checked before State is made, because its base class would replace the current instance.
    if (State::Exists()) throw std::logic_error("an app is running already");
    state_ = std::make_unique<State>(std::move(options));
}

// Stops the worker threads first, because they may use the rest.
App::~App() {
    state_->workers.Stop();
    state_->DestroyGame();
}

// Destructors and OnDestroy can still use the whole engine. If they create something new, it is destroyed, too.
void App::State::DestroyGame() {
    // One round always runs. More follow while scenes or owned objects are left, but no more than
    // MaxRounds, so that objects which keep creating others can't block the exit.
    int rounds = 0;
    do {
        scenes.Clear();
        tweens.Clear();
        assets.Clear();
        while (!owned.empty()) {
            // Taken out of the list before it is released, because its destructor may call Own,
            // which appends to the same list.
            const std::shared_ptr<void> last = std::move(owned.back());
            owned.pop_back();
        }
        waiters.DestroyUnowned();
    } while (!(scenes.IsEmpty() && owned.empty()) && ++rounds < Lifecycle::MaxRounds);
}

void App::Step(float realSeconds) {
    State& s = *state_;
    // During a pause frames still run and count, but with 0 seconds.
    s.time.Advance(s.isPaused ? 0 : realSeconds);
    s.audio.Update();
    s.touches.Update();
    do {
        s.keys.Update();
        s.mainThread.RunPosted();
        s.scenes.RunLoads();
        s.lifecycle.StartNew();
        s.scenes.FinishLoads();
        // Touches, keys, posted jobs, loads or OnStart may have set the time scale to 0, so this
        // comes after them and before the first update.
        s.time.CancelPausedStep();
        s.lifecycle.Update(s.time);
        s.waiters.afterUpdates.WakeReady();
        s.tweens.Update();
        s.waiters.animators.WakeReady();
        s.waiters.figures.WakeReady();
        s.lifecycle.LateUpdate(s.time);
        s.scenes.RunUnloads();
        s.lifecycle.DeleteDestroyed();
    } while (s.time.AdvanceStep());
    s.layout.Update();
    s.renderWorld.Draw();
    s.waiters.endOfFrame.WakeReady();
    s.settings.SaveSoon();
}

void App::SetPaused(bool isPaused) {
    state_->isPaused = isPaused;
    state_->soundDevice.SetPaused(isPaused);
    if (isPaused) state_->touches.CancelAll();  // the system doesn't report when they end
    ForEachComponent([=](Component& component) { component.OnAppPause(isPaused); });
    // Comes after the callbacks, so that settings which they change are saved, too.
    if (isPaused) state_->settings.SaveNow();
}

void App::SetFocused(bool focused) {
    ForEachComponent([=](Component& component) { component.OnAppFocus(focused); });
}

const std::string& App::Locale() { return State::Instance().locale; }
const std::string& App::Link() { return State::Instance().link; }

void App::Own(std::shared_ptr<void> object) { State::Instance().owned.push_back(std::move(object)); }

// A rate set during a pause is kept and applies once the pause ends.
int App::FrameRate() {
    constexpr int WhilePaused = 5;  // nobody sees them
    return State::Instance().isPaused ? WhilePaused : State::Instance().frameRate;
}
void App::SetFrameRate(int frames) { State::Instance().frameRate = frames; }

void App::Quit() { State::Instance().isQuitting = true; }
bool App::IsQuitting() { return State::Instance().isQuitting; }

}  // namespace Engine
