#include "engine/scene/Scene.h"

#include <algorithm>
#include <stdexcept>

#include "engine/scene/Lifecycle.h"
#include "engine/templates/TemplateBuilder.h"

namespace Engine {

struct Scenes::State {
    struct Request {
        std::string name;
        LoadMode mode;
        Promise<Ref<Scene>> done;
        Ref<Scene> loaded;
    };
    struct UnloadRequest {
        Ref<Scene> scene;
        Promise<> done;
    };

    std::vector<std::unique_ptr<Scene>> scenes;
    Scene* active = nullptr;
    Scene* kept = nullptr;                     // holds what survives the loading of scenes
    std::vector<std::unique_ptr<Scene>> gone;  // their objects may still be in use in this frame

    int closingRounds = 0;  // how often what closes was emptied and had new objects again

    std::vector<Request> toLoad;
    std::vector<Request> loading;
    std::vector<UnloadRequest> toUnload;

    Event<Scene&, LoadMode> loadedEvent;
    Event<Scene&> unloadedEvent;
    Event<Scene*, Scene&> activeChangedEvent;
};

std::unique_ptr<Scenes::State> Scenes::state_;

void Scenes::Start() {
    state_ = std::make_unique<State>();
    state_->kept = &Open("");
    state_->active = &Open("");
}

// Destroys all objects, also those that others make as they go. What is kept across loads goes last, because the others
// use it to the end.
void Scenes::Clear() {
    auto& scenes = state_->scenes;
    do {
        for (std::size_t i = scenes.size(); i > 0; --i) Empty(*scenes[i - 1]);
        Lifecycle::DeleteDestroyed();
    } while (std::any_of(scenes.begin(), scenes.end(), [](auto& scene) { return !scene->roots_.empty(); }));
    state_->closingRounds = 0;
}

void Scenes::Stop() {
    Clear();
    state_.reset();
}

Scene& Scenes::Open(std::string name) { return *state_->scenes.emplace_back(std::make_unique<Scene>(std::move(name))); }

void Scenes::Empty(Scene& scene) {
    for (; !scene.roots_.empty(); ++state_->closingRounds) {
        for (std::size_t i = scene.roots_.size(); i > 0 && !scene.roots_.empty(); --i) DestroyNow(*scene.roots_.back());
    }
}

void Scenes::RequireOpen(const SceneObject& newObject) {
    if (state_->closingRounds < Lifecycle::MostRounds) return;
    throw std::logic_error("can't make '" + newObject.Name() + "': objects make new ones without end in OnDestroy");
}

void Scenes::Close(Scene& scene) {
    Empty(scene);
    state_->closingRounds = 0;
    auto& scenes = state_->scenes;
    auto found = std::find_if(scenes.begin(), scenes.end(), [&](auto& other) { return other.get() == &scene; });
    state_->gone.push_back(std::move(*found));
    scenes.erase(found);
    scene.ExpireRefs();
    if (state_->active == &scene) {
        Scene& next = scenes.back().get() == state_->kept ? Open("") : *scenes.back();
        state_->active = nullptr;
        SetActive(next);
    }
    state_->unloadedEvent(scene);
}

Promise<Ref<Scene>> Scenes::Load(std::string name, LoadMode mode) {
    Promise<Ref<Scene>> done;
    state_->toLoad.push_back({std::move(name), mode, done, {}});
    return done;
}

Promise<> Scenes::Unload(Scene& scene) {
    Promise<> done;
    state_->toUnload.push_back({&scene, done});
    return done;
}

void Scenes::RunLoads() {
    state_->gone.clear();  // their objects went at the end of the last frame
    state_->loading = std::exchange(state_->toLoad, {});
    for (State::Request& request : state_->loading) {
        std::vector<std::unique_ptr<SceneObject>> roots;
        try {
            roots = TemplateBuilder().BuildScene(request.name);
        } catch (...) {
            request.done.Reject(std::current_exception());
            continue;
        }
        Scene& scene = Open(request.name);
        request.loaded = &scene;
        if (request.mode == LoadMode::Single) CloseOthers(scene);
        for (auto& root : roots) SceneObject::EnterTree(std::move(root), nullptr, &scene);
        Lifecycle::Refresh(scene.roots_);
        state_->loadedEvent(scene, request.mode);
    }
}

void Scenes::FinishLoads() {
    for (State::Request& request : std::exchange(state_->loading, {})) {
        if (request.done.IsSettled()) continue;
        if (request.loaded) {
            request.done.Resolve(request.loaded);
        } else {
            request.done.Reject(std::runtime_error("'" + request.name + "' was replaced in the frame of its load"));
            request.done.TakeError();  // it's no error for those who don't wait for the scene
        }
    }
}

void Scenes::RunUnloads() {
    for (State::UnloadRequest& request : std::exchange(state_->toUnload, {})) {
        if (Scene* scene = request.scene.Get(); scene && scene != state_->kept) Close(*scene);
        request.done.Resolve();
    }
}

void Scenes::CloseOthers(Scene& scene) {
    std::vector<Scene*> others;
    for (auto& other : state_->scenes) {
        if (other.get() != &scene && other.get() != state_->kept) others.push_back(other.get());
    }
    for (Scene* other : others) Close(*other);
}

const std::vector<std::unique_ptr<Scene>>& Scenes::All() { return state_->scenes; }

Scene* Scenes::Find(std::string_view name) {
    auto& scenes = state_->scenes;
    auto found = std::find_if(scenes.rbegin(), scenes.rend(), [&](auto& scene) { return scene->Name() == name; });
    return found == scenes.rend() ? nullptr : found->get();
}

Scene& Scenes::Active() { return *state_->active; }

void Scenes::SetActive(Scene& scene) {
    if (state_->active == &scene) return;
    auto& scenes = state_->scenes;
    const bool isLoaded = std::any_of(scenes.begin(), scenes.end(), [&](auto& other) { return other.get() == &scene; });
    if (!isLoaded) throw std::invalid_argument("the scene '" + scene.Name() + "' is closed and can't be active");
    if (&scene == state_->kept) throw std::invalid_argument("what is kept across loads can't be the active scene");
    Scene* before = std::exchange(state_->active, &scene);
    state_->activeChangedEvent(before, scene);
}

void Scenes::KeepAcrossLoads(SceneObject& object) {
    if (object.ended_ || object.InScene() == state_->kept) return;
    object.Move(nullptr, state_->kept, Keep::World);
}

Event<Scene&, LoadMode>& Scenes::Loaded() { return state_->loadedEvent; }
Event<Scene&>& Scenes::Unloaded() { return state_->unloadedEvent; }
Event<Scene*, Scene&>& Scenes::ActiveChanged() { return state_->activeChangedEvent; }

}  // namespace Engine
