#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "framework/presentation/SpriteProvider.h"

namespace Qarn {

// Marks a unit as a hero, so that the player finds it among others.
class HeroMarker final : public Engine::Component {
public:
    void Init(int sortingOrder, std::string_view spriteName);

    void Fields(Engine::FieldReader& f) override;

private:
    Brimwick::SpriteSheet sprites_;
    Engine::Ref<Engine::SpriteRenderer> renderer_;
};

}  // namespace Qarn
