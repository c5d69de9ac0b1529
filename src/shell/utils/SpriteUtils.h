#pragma once

#include "engine/draw/Sprite.h"

namespace Qarn {

class SpriteUtils {
public:
    // Returns the vector from the sprite's pivot to another of its points, which is given as fractions of its size.
    static Engine::Vec2 GetPivotDelta(const Engine::Sprite& sprite, const Engine::Vec2& point) {
        return sprite->size * (point - sprite->pivot) / sprite->pixelsPerUnit;
    }
};

}  // namespace Qarn
