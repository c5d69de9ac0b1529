#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/tasks/BWTask.h"

namespace Brimwick {

// A task that destroys a scene object at the end of the frame, if it still exists.
class TaskDestroySceneObject final : public BWTask {
public:
    explicit TaskDestroySceneObject(Engine::SceneObject& object) : object_(&object) {}

protected:
    TickOutput DoUpdateTask(TickInput) override {
        if (object_) Destroy(*object_);
        return TickOutput::Done(0);
    }

private:
    Engine::Ref<Engine::SceneObject> object_;
};

}  // namespace Brimwick
