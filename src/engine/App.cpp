#include "engine/App.h"

#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/animation/Figure.h"
#include "engine/async/MainThread.h"
#include "engine/async/Routine.h"
#include "engine/async/Workers.h"
#include "engine/base/Errors.h"
#include "engine/clips/Animator.h"
#include "engine/draw/Camera.h"
#include "engine/files/Assets.h"
#include "engine/files/PlayerFiles.h"
#include "engine/files/Settings.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Audio.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

namespace {

bool running = false;
bool quitting = false;
bool paused = false;
std::string locale;
std::vector<Job> atEnd;

template <class Call>
void ForEachComponent(Call&& call) {
    std::vector<Ref<Component>> all;
    for (auto& scene : Scenes::All()) {
        for (auto& root : scene->Roots()) {
            for (Component* component : root->GetAllInChildren<Component>()) all.push_back(component);
        }
    }
    for (auto& component : all) {
        if (component && component->IsActiveAndEnabled()) Guarded([&] { call(*component); });
    }
}

}  // namespace

App::App(AppOptions options) {
    if (running) throw std::logic_error("an app is running already");
    running = true;
    quitting = paused = false;
    locale = std::move(options.locale);
    Time::Reset();
    MainThread::Reset();
    Assets::Start({options.contentFolder, options.artFolder});
    PlayerFiles::Start(std::move(options.playerFolder));
    Settings::Start();
    Audio::Start(options.audible);
    Scenes::Start();
    Screen::Set(1280, 720);  // until there is a window
    Touches::Start();
    Keys::Start();
}

// Work on other threads ends first, because it may use what goes next: the components and tweens, and the assets that
// they held; then services and the coroutines that belong to nobody. All of these may still change settings and look
// for components. They may even begin something new, so there is a second round.
App::~App() {
    Workers::Stop();
    for (int round = 0; round < 2; ++round) {
        Scenes::Clear();
        Tweens::Stop();
        Assets::Stop();
        while (!atEnd.empty()) {
            Job last = std::move(atEnd.back());
            atEnd.pop_back();
            Guarded(last);
        }
        PendingCoroutine::DestroyAll();
    }
    Scenes::Stop();
    Workers::Stop();
    Settings::Stop();
    MainThread::Reset();
    Audio::Stop();
    running = false;
}

void App::Step(float realSeconds) {
    Time::Advance(paused ? 0 : realSeconds);
    Audio::Update();
    Touches::Update();
    do {
        Keys::Update();
        MainThread::RunPosted();
        Scenes::RunLoads();
        Lifecycle::StartNew();
        Scenes::FinishLoads();
        Lifecycle::Update(Time::Delta());
        FrameAwaiter::WakeAfterUpdates();
        Tweens::Update();
        Animator::UpdateAll();
        Figure::UpdateAll();
        Lifecycle::LateUpdate(Time::Delta());
        Scenes::RunUnloads();
        Lifecycle::DeleteDestroyed();
    } while (Time::AdvanceStep());
    Layout::Update();
    Camera::DrawAll();
    FrameAwaiter::WakeAtEndOfFrame();
    Settings::SaveSoon();
}

void App::SetPaused(bool isPaused) {
    paused = isPaused;
    Audio::SetPaused(paused);
    if (paused) Touches::LoseAll();  // nobody tells when they are lifted
    ForEachComponent([=](Component& component) { component.OnAppPause(isPaused); });
    if (paused) Settings::SaveNow();
}

void App::SetFocused(bool focused) {
    ForEachComponent([=](Component& component) { component.OnAppFocus(focused); });
}

const std::string& App::Locale() { return locale; }

void App::AtEnd(Job job) { atEnd.push_back(std::move(job)); }

void App::Quit() { quitting = true; }
bool App::IsQuitting() { return quitting; }

}  // namespace Engine
