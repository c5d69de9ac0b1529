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

struct Scenes::State : AppState<Scenes::State> {
    State();
    ~State() { Clear(); }

    // In this order in each frame.
    void RunLoads();
    void FinishLoads();
    void RunUnloads();

    // Destroys all objects, also those that others make as they go.
    void Clear();

    Scene& Open(std::string name);
    void Close(Scene& scene);
    void CloseOthers(Scene& scene);
    void Empty(Scene& scene);
    // Throws if objects go on making new ones while their scene closes.
    void RequireOpen(const SceneObject& newObject) const;

    std::vector<std::unique_ptr<Scene>> scenes;
    Scene* kept = nullptr;  // holds what survives the loading of scenes
    Scene* active = nullptr;
    std::vector<std::unique_ptr<Scene>> gone;  // their objects may still be in use in this frame

    int closingRounds = 0;  // how often what closes was emptied and had new objects again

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
