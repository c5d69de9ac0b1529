/*
 * Turns a list of layer numbers into a bit set: "0, 5" gives 1 | 32 = 33.
 */
#include "engine/draw/LayerMask.h"

#include <stdexcept>
#include <string>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Engine {

void ReadText(std::string_view text, LayerMask& layers) {
    layers.bits = 0;
    for (std::string_view part : Split(text, ',')) {
        const int layer = RequireNumber<std::int32_t>(part);
        // Only() wraps numbers around, so without this check 32 would silently become layer 0.
        if (layer < 0 || layer > 31) throw std::invalid_argument("there is no layer " + std::string(part));
        layers.bits |= LayerMask::Only(layer).bits;
    }
}

}  // namespace Engine
