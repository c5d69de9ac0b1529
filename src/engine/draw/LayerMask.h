#pragma once

#include <cstdint>
#include <string_view>

namespace Engine {

// A set of layers. Each object is in one layer, from 0 to 31.
struct LayerMask {
    std::uint32_t bits = ~0u;

    static LayerMask Only(int layer) { return {1u << (layer & 31)}; }
    bool Has(int layer) const { return bits >> (layer & 31) & 1; }

    friend bool operator==(LayerMask, LayerMask) = default;
};

// Reads a list of layers: "0, 5".
void ReadText(std::string_view text, LayerMask& layers);

}  // namespace Engine
