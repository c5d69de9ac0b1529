#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/async/Routine.h"
#include "engine/scene/Component.h"
#include "levels/SpriteObjectsData.h"
#include "levels/scene/NightLighting.h"

namespace Engine {
class Dropdown;
}

namespace Gallery {

// Component that shows the level that is selected in a dropdown, without its units.
class LevelViewer final : public Engine::Component {
public:
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine ShowFirst();
    void Show(int index);

    Engine::Ref<Engine::Dropdown> dropdown_;
    std::optional<Qarn::NightLighting> lighting_;  // only of night levels
    std::vector<std::string> levels_;              // their paths
    Qarn::SpriteObjectsData spriteObjects_;
};

}  // namespace Gallery
