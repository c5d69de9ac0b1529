/*
 * Queues loads and unloads of scenes and carries them out in separate steps. Load and Unload just
 * store a request with its promise; RunLoads builds and opens scenes, FinishLoads settles the
 * promises of that same batch and so has to follow it, and RunUnloads closes scenes. One
 * persistent scene holds the objects that are kept, and another scene is active. A closed scene
 * stays in memory until the next RunLoads.
 */
#include "engine/scene/Scene.h"

#include <algorithm>
#include <stdexcept>

#include "engine/files/Assets.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/ScenesState.h"
#include "engine/templates/TemplateBuilder.h"

namespace Engine {

Promise<Ref<Scene>> Scenes::Load(std::string name, LoadMode mode) {
    Promise<Ref<Scene>> done;
    State::Instance().toLoad.push_back({std::move(name), mode, done, {}});
    return done;
}

Promise<> Scenes::Unload(Scene& scene) {
    Promise<> done;
    State::Instance().toUnload.push_back({&scene, done});
    return done;
}

const std::vector<std::unique_ptr<Scene>>& Scenes::All() { return State::Instance().scenes; }

Scene* Scenes::Find(std::string_view name) {
    auto& scenes = State::Instance().scenes;
    // Open appends, so the search from the back meets the newest scene first.
    auto found = std::find_if(scenes.rbegin(), scenes.rend(), [&](auto& scene) { return scene->Name() == name; });
    return found == scenes.rend() ? nullptr : found->get();
}

Scene& Scenes::Active() { return *State::Instance().active; }

void Scenes::SetActive(Scene& scene) {
    State& state = State::Instance();
    if (state.active == &scene) return;
    const bool isLoaded = std::ranges::any_of(state.scenes, [&](auto& other) { return other.get() == &scene; });
    if (!isLoaded) throw std::invalid_argument("the scene '" + scene.Name() + "' is closed and can't be active");
    if (&scene == state.persistent) throw std::invalid_argument("what is kept across loads can't be the active scene");
    // Changed before the event, so that handlers already see the new scene in Active().
    Scene* before = std::exchange(state.active, &scene);
    state.activeChangedEvent(before, scene);
}

void Scenes::KeepAcrossLoads(SceneObject& object) {
    Scene* persistent = State::Instance().persistent;
    if (!object.ended_ && object.GetScene() != persistent) object.Move(nullptr, persistent, Keep::World);
}

Event<Scene&, LoadMode>& Scenes::Loaded() { return State::Instance().loadedEvent; }
Event<Scene&>& Scenes::Unloaded() { return State::Instance().unloadedEvent; }
Event<Scene*, Scene&>& Scenes::ActiveChanged() { return State::Instance().activeChangedEvent; }

// Open appends to scenes from these initializers, so scenes has to be constructed before both
// members.
Scenes::State::State() : persistent(&Open("")), active(&Open("")) {}

void Scenes::State::RunLoads() {
    if (!closed.empty()) {
        closed.clear();
        Assets::UnloadUnused();
    }
    // A Load called during this run goes into the emptied toLoad and waits for the next one.
    loading = std::exchange(toLoad, {});
    for (Request& request : loading) {
        std::vector<std::unique_ptr<SceneObject>> roots;
        try {
            // Built before any scene is closed, so a load that fails leaves the present scenes as
            // they are.
            roots = TemplateBuilder().BuildScene(request.name);
        } catch (...) {
            request.done.Reject(std::current_exception());
            continue;
        }
        // Opened before the others close, because Close makes the last scene in the list the
        // active one. An additive load leaves the active scene unchanged.
        Scene& scene = Open(request.name);
        request.loaded = &scene;
        if (request.mode == LoadMode::Single) CloseOthers(scene);
        // All roots are in the tree before Refresh calls the first OnCreate, so callbacks can find
        // objects under other roots.
        for (auto& root : roots) SceneObject::AddToTree(std::move(root), nullptr, &scene);
        Lifecycle::Instance().Refresh(scene.roots_);
        loadedEvent(scene, request.mode);
    }
}

void Scenes::State::FinishLoads() {
    for (Request& request : std::exchange(loading, {})) {
        if (request.done.IsSettled()) continue;
        // The ref is null if a later load closed the scene. If A and B are both loaded with Single
        // in one frame, B closes A, so the promise of A rejects and that of B resolves.
        if (request.loaded) {
            request.done.Resolve(request.loaded);
        } else {
            request.done.Reject(std::runtime_error("'" + request.name + "' was replaced in the frame of its load"));
            request.done.TakeError();  // not reported as an error if nobody awaits it
        }
    }
}

void Scenes::State::RunUnloads() {
    for (UnloadRequest& request : std::exchange(toUnload, {})) {
        // The ref is null if the scene was closed in the meantime. The promise resolves in that
        // case, too, as it does for the persistent scene, which stays open.
        if (Scene* scene = request.scene.Get(); scene && scene != persistent) Close(*scene);
        request.done.Resolve();
    }
}

void Scenes::State::CloseOthers(Scene& scene) {
    // Collected first, because Close erases from scenes.
    std::vector<Scene*> others;
    for (auto& other : scenes) {
        if (other.get() != &scene && other.get() != persistent) others.push_back(other.get());
    }
    for (Scene* other : others) Close(*other);
}

// The objects that are kept across loads are destroyed last, because the others may use them in OnDestroy.
void Scenes::State::Clear() {
    // Repeats because OnDestroy may create new roots, even during DeleteDestroyed. destroyRounds
    // is reset only at the end, so the limit counts across all repetitions.
    do {
        for (std::size_t i = scenes.size(); i > 0; --i) DestroyRoots(*scenes[i - 1]);
        Lifecycle::Instance().DeleteDestroyed();
    } while (!IsEmpty());
    destroyRounds = 0;
}

bool Scenes::State::IsEmpty() const {
    return std::ranges::all_of(scenes, [](auto& scene) { return scene->roots_.empty(); });
}

Scene& Scenes::State::Open(std::string name) { return *scenes.emplace_back(std::make_unique<Scene>(std::move(name))); }

void Scenes::State::DestroyRoots(Scene& scene) {
    // A round destroys as many roots as there were at its start. If OnDestroy keeps adding roots,
    // destroyRounds reaches MaxRounds, ThrowIfEndless refuses further objects, and the loop can
    // end.
    for (; !scene.roots_.empty(); ++destroyRounds) {
        for (std::size_t i = scene.roots_.size(); i > 0 && !scene.roots_.empty(); --i) DestroyNow(*scene.roots_.back());
    }
}

void Scenes::State::ThrowIfEndless(const SceneObject& newObject) const {
    if (destroyRounds < Lifecycle::MaxRounds) return;
    throw std::logic_error("can't create '" + newObject.Name() + "': objects create new ones endlessly in OnDestroy");
}

void Scenes::State::Close(Scene& scene) {
    DestroyRoots(scene);
    destroyRounds = 0;
    auto found = std::find_if(scenes.begin(), scenes.end(), [&](auto& other) { return other.get() == &scene; });
    // Moved rather than freed, so that the reference stays valid for the events below.
    closed.push_back(std::move(*found));
    scenes.erase(found);
    scene.ExpireRefs();
    if (active == &scene) {
        // There must be an active scene for new objects, so an empty one is opened if only the
        // persistent scene is left.
        Scene& next = scenes.back().get() == persistent ? Open("") : *scenes.back();
        // Makes SetActive report null as the old scene.
        active = nullptr;
        SetActive(next);
    }
    unloadedEvent(scene);
}

}  // namespace Engine
