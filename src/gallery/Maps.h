#pragma once

#include "engine/async/Routine.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace Gallery {

// Shows the map of each campaign: new, half open and complete.
class Maps final : public Engine::Component {
public:
    void OnStart() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine LoadPlayer();
    void ShowNext();

    int next_ = 0;
    Engine::Ref<Engine::SceneObject> map_;
};

}  // namespace Gallery
