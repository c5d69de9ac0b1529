#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Color.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"

namespace Engine {

// Draws triangles that the game's code sets, with the main texture of its material.
class MeshRenderer final : public Renderer {
public:
    // Positions are in the object's local space. Each three indices in `triangles` are a triangle. Both may be changed
    // at any time.
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> triangles;

    // Multiplied with the colours of the vertices.
    const Color& GetColor() const { return color_; }
    void SetColor(const Color& color) { color_ = color; }

    void Draw(Painter& painter) override;
    void Fields(FieldReader& f) override;

private:
    Color color_;
};

}  // namespace Engine
