#pragma once

#include "engine/base/Vectors.h"
#include "engine/ui/Image.h"

namespace Qarn {

// An image whose colours a matrix changes: red, green and blue of the sprite become colours of the clan.
class ClanEmblemImage final : public Engine::Image {
public:
    void SetColorMatrix(const Engine::Mat4& matrix);
};

}  // namespace Qarn
