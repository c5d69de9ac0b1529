#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/AppState.h"
#include "engine/async/Promise.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/scene/Scene.h"

namespace Engine {

// What Scenes keeps while an app runs.
struct Scenes::State : AppState<Scenes::State> {
    State();
    ~State() { Clear(); }

    // App::Step calls these in this order in each frame.
    void RunLoads();
    void FinishLoads();
    void RunUnloads();

    // Destroys all objects, including new ones that callbacks create meanwhile.
    void Clear();
    bool IsEmpty() const;

    Scene& Open(std::string name);
    void Close(Scene& scene);
    void CloseOthers(Scene& scene);
    void DestroyRoots(Scene& scene);
    // Throws if objects keep creating new ones while their scene is unloaded.
    void ThrowIfEndless(const SceneObject& newObject) const;

    std::vector<std::unique_ptr<Scene>> scenes;
    Scene* persistent = nullptr;  // holds the objects that are kept across loads
    Scene* active = nullptr;
    // Freed in the next frame, because callbacks of their objects may still run.
    std::vector<std::unique_ptr<Scene>> closed;

    int destroyRounds = 0;  // how many times callbacks created new objects in a scene that is being destroyed

    struct Request {
        std::string name;
        LoadMode mode;
        Promise<Ref<Scene>> done;
        Ref<Scene> loaded;
    };
    std::vector<Request> toLoad;
    std::vector<Request> loading;

    struct UnloadRequest {
        Ref<Scene> scene;
        Promise<> done;
    };
    std::vector<UnloadRequest> toUnload;

    Event<Scene&, LoadMode> loadedEvent;
    Event<Scene&> unloadedEvent;
    Event<Scene*, Scene&> activeChangedEvent;
};

}  // namespace Engine
