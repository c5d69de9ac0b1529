#pragma once

#include "engine/async/Routine.h"
#include "engine/templates/Template.h"

namespace Gallery {

// Component with a button for each level, which starts a trial battle.
class LevelChoice final : public Engine::Component {
public:
    void OnStart() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine ShowLevels();

    Engine::Template buttonPrefab_;
    Engine::Ref<Engine::SceneObject> buttonsParent_;
    bool hasChosen_ = false;  // two fingers can tap two levels at once
};

}  // namespace Gallery
