#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace Gallery {

// Component that shows how a trial battle has ended.
class BattleResult final : public Engine::Component {
public:
    void Init(std::int32_t stars);
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Label> title_;
    std::vector<Engine::Ref<Engine::SceneObject>> stars_;
};

}  // namespace Gallery
