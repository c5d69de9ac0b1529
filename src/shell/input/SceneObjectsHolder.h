#pragma once

#include "engine/input/Touches.h"

namespace Qarn {

// Component at the root of the lobby and battle scenes, with references to their touch layers.
class SceneObjectsHolder final : public Engine::Component {
public:
    Engine::TouchLayer* UIStandardLayer() const { return uiStandardLayer_.Get(); }
    Engine::TouchLayer* SpriteStandardLayer() const { return spriteStandardLayer_.Get(); }
    Engine::FullScreenTouchLayer* FullScreenLayer() const { return fullScreenLayer_.Get(); }

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::TouchLayer> uiStandardLayer_;
    Engine::Ref<Engine::TouchLayer> spriteStandardLayer_;
    Engine::Ref<Engine::FullScreenTouchLayer> fullScreenLayer_;
};

}  // namespace Qarn
