/*
 * Draws a disc or ring as concentric rings of vertices, between which opacity and brightness
 * blend. Init adds the rings from the inside outwards, and AddRing joins each one to the ring
 * before it, so their order matters. Init also clears the fade, the scale and the followed object
 * of an earlier use, because circles are pooled.
 */
#include "battle/hud/field/RangeCircle.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(RangeCircle);

namespace {

constexpr float HEIGHT = 0.75f;  // of a circle whose width is 1, because the ground is seen at an angle
constexpr float EDGE_WIDTH = 3, SOFT_EDGE_WIDTH = 1;
constexpr float EDGE_OPACITY = 3;  // relative to the area
// The edge has a dark outline, because without it the circle could hardly be seen on snow.
constexpr float OUTLINE_WIDTH = 2, OUTLINE_BRIGHTNESS = 0.3f;

}  // namespace

void RangeCircle::Init(float rangeMin, float rangeMax, const Vec2& levelPosition, const Color& color) {
    fade_.Kill();
    followed_ = nullptr;
    Object().SetLocalPosition({levelPosition, 0});
    Object().SetLocalScale(Vec3(1));

    auto& mesh = Object().Require<MeshRenderer>();
    mesh.vertices.clear();
    mesh.triangles.clear();
    // An alpha of 0.25 gives an edge of 0.75; anything above a third is capped at 1.
    const float edge = std::min(color.a * EDGE_OPACITY, 1.0f);
    if (rangeMin > 0) {
        AddRing(rangeMin - SOFT_EDGE_WIDTH, 0, OUTLINE_BRIGHTNESS);
        AddRing(rangeMin, edge, OUTLINE_BRIGHTNESS);
        // Two rings with the same radius make the outline change to the edge sharply instead of
        // blending.
        AddRing(rangeMin + OUTLINE_WIDTH, edge, OUTLINE_BRIGHTNESS);
        AddRing(rangeMin + OUTLINE_WIDTH, edge);
        AddRing(rangeMin + OUTLINE_WIDTH + EDGE_WIDTH, edge);
        AddRing(rangeMin + OUTLINE_WIDTH + EDGE_WIDTH + SOFT_EDGE_WIDTH, color.a);
    } else {
        // All vertices of this ring lie in the centre, so the next ring closes the disc.
        AddRing(0, color.a);
    }
    // For a range of 100 the radii are 94, 95, 98, 98, 100 and 101, so the soft rim ends just
    // outside the range.
    AddRing(rangeMax - OUTLINE_WIDTH - EDGE_WIDTH - SOFT_EDGE_WIDTH, color.a);
    AddRing(rangeMax - OUTLINE_WIDTH - EDGE_WIDTH, edge);
    AddRing(rangeMax - OUTLINE_WIDTH, edge);
    AddRing(rangeMax - OUTLINE_WIDTH, edge, OUTLINE_BRIGHTNESS);
    AddRing(rangeMax, edge, OUTLINE_BRIGHTNESS);
    AddRing(rangeMax + SOFT_EDGE_WIDTH, 0, OUTLINE_BRIGHTNESS);

    // Vertices hold only brightness and opacity. The hue comes from the mesh colour, whose alpha
    // rises from 0 to 1 to show the whole circle.
    mesh.SetColor({color.r, color.g, color.b, 0});
    fade_ = TweenHelper::FadeTo(mesh, 1).SetRealTime();
}

void RangeCircle::AddRing(float radius, float alpha, float brightness) {
    auto& mesh = Object().Require<MeshRenderer>();
    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    const Color32 color = ToColor32({brightness, brightness, brightness, alpha});
    for (int i = 0; i < NUMBER_OF_SECTORS; ++i) {
        const float angle = static_cast<float>(i) / NUMBER_OF_SECTORS * 2 * std::numbers::pi_v<float>;
        mesh.vertices.push_back({Vec2(std::cos(angle), std::sin(angle) * HEIGHT) * radius, {0, 0}, color});
    }
    // The first ring has nothing inside it to be joined to.
    if (first == 0) return;
    for (std::uint32_t i = 0; i < NUMBER_OF_SECTORS; ++i) {
        // The remainder closes the ring: in the second ring, sector 79 uses the corners 79, 159,
        // 80 and 79, 80, 0.
        const std::uint32_t next = (i + 1) % NUMBER_OF_SECTORS, inner = first - NUMBER_OF_SECTORS;
        for (const std::uint32_t corner : {inner + i, first + i, first + next, inner + i, first + next, inner + next}) {
            mesh.triangles.push_back(corner);
        }
    }
}

Tween RangeCircle::FadeOut() {
    fade_.Kill();
    return fade_ = TweenHelper::ScaleFadeOut(Object().Require<MeshRenderer>()).SetRealTime();
}

void RangeCircle::OnLateUpdate(float) {
    if (followed_) Object().SetPosition(followed_->Position());
}

}  // namespace Qarn
