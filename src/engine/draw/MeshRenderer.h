#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Color.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"

namespace Engine {

// Shows triangles that the game makes up, with its material's main texture.
class MeshRenderer final : public Renderer {
public:
    // Both may change at any time. Places are in the object's own space; every three numbers of vertices are a
    // triangle.
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> triangles;

    // Of all of it, times the colours of the vertices.
    const Color& GetColor() const { return color_; }
    void SetColor(const Color& color) { color_ = color; }

    void Draw(Painter& painter) override;
    void Fields(FieldReader& f) override;

private:
    Color color_;
};

}  // namespace Engine
