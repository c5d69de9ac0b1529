/*
 * Starts loading a scene in the first update and then checks in each further update whether that
 * has finished.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/scene/Scene.h"
#include "framework/tasks/BWTask.h"

namespace Brimwick {

// A task that loads a scene and makes it the active one.
class TaskLoadNewScene final : public BWTask {
public:
    TaskLoadNewScene(std::string sceneName, Engine::LoadMode mode) : scene_name_(std::move(sceneName)), mode_(mode) {}

protected:
    TickOutput DoUpdateTask(TickInput) override {
        // Later updates find the promise set, so the load starts only once.
        if (!load_)
            load_ = Engine::Scenes::Load(scene_name_, mode_).Then([](Engine::Ref<Engine::Scene> scene) {
                Engine::Scenes::SetActive(*scene);
            });
        // This is the promise that Then returned, so the task waits for the activation as well as
        // the load.
        return load_->IsSettled() ? TickOutput::Done() : TickOutput::Continue();
    }

private:
    std::string scene_name_;
    Engine::LoadMode mode_;
    std::optional<Engine::Promise<>> load_;
};

}  // namespace Brimwick
