/*
 * Builds a flat rectangle around an object out of two triangles and lets a picture repeat across
 * it, with the same "night" material that GroundMaterial gives to other callers.
 */
#include "gallery/Ground.h"

#include "engine/draw/MeshRenderer.h"
#include "engine/draw/gpu/Material.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(Ground);

std::shared_ptr<Material> GroundMaterial(const std::string& picture) {
    auto material = Material::Create("night");
    const auto texture = Assets::Require<Texture>(picture);
    texture->SetOptions({.repeats = true});
    material->SetMainTexture(texture);
    return material;
}

void Ground::OnCreate() {
    auto& mesh = Object().Require<MeshRenderer>();
    mesh.SetMaterial(GroundMaterial(picture_));
    const Texture& texture = *mesh.GetMaterial()->MainTexture();
    for (const Vec2& corner : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)}) {
        const Vec2 point = corner * size_ / 2.0f;
        // Dividing by the picture's size keeps one unit per pixel: with a size of 1024 and a
        // picture 256 wide, the coordinates run from -2 to 2. They leave the range 0 to 1, so the
        // texture has to repeat.
        mesh.vertices.push_back({point, point / Vec2(texture.Width(), texture.Height()), {}});
    }
    mesh.triangles = {0, 1, 2, 0, 2, 3};
}

void Ground::Fields(FieldReader& f) { f("picture", picture_)("size", size_); }

}  // namespace Gallery
