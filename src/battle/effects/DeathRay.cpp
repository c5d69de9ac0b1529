/*
 * Draws a textured strip between two points, with an opacity that follows the time since the
 * start, and destroys its object when that time is up. InitDeathRay has to come first, as it
 * supplies the shape and the texture.
 */
#include "battle/effects/DeathRay.h"

#include <algorithm>

#include "battle/effects/LightningBolt.h"
#include "engine/base/Color.h"
#include "engine/draw/Painter.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(DeathRay);

void DeathRay::InitDeathRay(const DeathRayShape& shape) {
    shape_ = shape;
    texture_ = LightningBolt::FindTexture(shape.textureName);
}

void DeathRay::OnUpdate(float dt) {
    time_ += dt;
    // With the default times, this is after 0.125 + 0.25 + 0.625 = 1 second.
    if (time_ >= shape_.fadeIn + shape_.linger + shape_.fadeOut) Destroy(Object());
}

float DeathRay::Opacity() const {
    if (time_ < shape_.fadeIn) return time_ / shape_.fadeIn;
    // With the default times, 0.6875 seconds give 0.3125 seconds of fading and an opacity of 0.5.
    const float faded = time_ - shape_.fadeIn - shape_.linger;
    return faded > 0 ? std::max(1 - faded / shape_.fadeOut, 0.0f) : 1;
}

void DeathRay::Draw(Painter& painter) {
    const Vec2 way = shape_.to - shape_.from;
    const float length = glm::length(way);
    // Without a length there is no direction, and the next lines would divide by 0.
    if (length <= 0) return;
    const Vec2 cap = way / length * shape_.cap;
    const Vec2 side = Vec2(-way.y, way.x) / length * shape_.width;
    const Color32 color = ToColor32({1, 1, 1, Opacity()});
    const Mat4& toWorld = Object().LocalToWorld();

    // Three quads of two triangles: cap, ray, cap. Neighbours share a row of two vertices, so four
    // rows are enough.
    static constexpr std::uint32_t Strip[] = {0, 1, 2, 1, 3, 2, 2, 3, 4, 3, 5, 4, 4, 5, 6, 5, 7, 6};
    Vertex* drawn = painter.Triangles(8, Strip, texture_.get(), GetMaterial().get());
    // The ends of the texture are the ends of the ray, and its middle is stretched.
    const std::pair<Vec2, float> rows[] = {
        {shape_.from - cap, 0.0f}, {shape_.from, 0.5f}, {shape_.to, 0.5f}, {shape_.to + cap, 1.0f}};
    for (const auto& [point, v] : rows) {
        *drawn++ = {TransformPoint(toWorld, point - side), {0, v}, color};
        *drawn++ = {TransformPoint(toWorld, point + side), {1, v}, color};
    }
}

}  // namespace Qarn
