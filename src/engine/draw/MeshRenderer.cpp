/*
 * Copies a mesh into the painter on each draw, moving its vertices to world space and tinting
 * them.
 */
#include "engine/draw/MeshRenderer.h"

#include "engine/draw/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(MeshRenderer);

void MeshRenderer::Draw(Painter& painter) {
    if (triangles.empty()) return;
    const Mat4& transform = Object().LocalToWorld();
    const Color32 tint = ToColor32(color_);
    // The painter only reserves the vertices, so the loop has to fill exactly as many as were
    // requested. Indices count from the mesh's own first vertex; the painter shifts them.
    Vertex* drawn = painter.Triangles(static_cast<int>(vertices.size()), triangles, nullptr, GetMaterial().get());
    for (const Vertex& vertex : vertices) {
        *drawn++ = {TransformPoint(transform, vertex.position), vertex.uv, vertex.color * tint};
    }
}

void MeshRenderer::Fields(FieldReader& f) {
    Renderer::Fields(f);
    f("color", color_);
}

}  // namespace Engine
