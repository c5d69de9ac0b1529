#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/base/Color.h"
#include "engine/base/Vectors.h"

namespace Engine {

class Material;
class Texture;

struct Vertex {
    Vec2 position;  // in the world
    Vec2 uv;
    Color32 color;
};

// Takes what renderers draw, in their order, and joins what can be drawn in one go. Needs no display.
class Painter {
public:
    // Room for so many quads, each of four vertices: lower left, upper left, upper right, lower right.
    // To be filled before the next call.
    Vertex* Quads(int count, const Texture* texture, const Material* material = nullptr);
    // Room for vertices, and the triangles that they form.
    Vertex* Triangles(int vertexCount, std::span<const std::uint16_t> indices, const Texture* texture,
                      const Material* material = nullptr);
};

}  // namespace Engine
