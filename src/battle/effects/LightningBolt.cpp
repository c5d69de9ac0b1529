/*
 * Builds the whole bolt once and then just changes how much of it is seen. Init derives the steps
 * of the animation and lets BuildArc lay out the main line and, recursively, its forks in one list
 * of vertices. OnUpdate goes through three phases: it raises dns_ until all nodes are seen, waits
 * for linger_, and raises faded_ until the object is destroyed. Draw shows the nodes of each arc
 * below dns_, so a fork appears when the growth has reached the node where it begins.
 */
#include "battle/effects/LightningBolt.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/base/Chance.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "framework/Logging.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(LightningBolt);

namespace {

constexpr std::int32_t LIGHTNINGBOLT_TERMS = 13;
constexpr float ANIMATION_FPS = 60;

// An irregular line: the sum of ever faster and smaller waves.
class Displacement {
public:
    // Random phases give each arc a line of its own. The amplitudes add up to less than 1 / (1 -
    // 0.65), so the sum stays within about 2.86 on either side.
    Displacement() {
        for (float& phase : phases_) phase = Chance::Range(0.0f, 2 * std::numbers::pi_v<float>);
    }

    float At(float x) const {
        float sum = 0, amplitude = 1, frequency = 1;
        for (const float phase : phases_) {
            sum += amplitude * std::sin(frequency * x + phase);
            amplitude *= 0.65f;
            frequency *= 1.75f;
        }
        return sum;
    }

private:
    std::array<float, LIGHTNINGBOLT_TERMS> phases_;
};

// Returns the triangles between so many pairs of vertices.
std::span<const std::uint32_t> StripOf(std::int32_t pairs) {
    // All arcs share these indices, as their vertices are laid out alike. Two pairs take the first
    // 6 indices, three take 12. `pairs` must be from 1 to MAX_NODES_PER_ARCH.
    static const std::vector<std::uint32_t> strip = [] {
        std::vector<std::uint32_t> indices;
        for (std::uint32_t i = 0; i + 2 < 2 * LightningBolt::MAX_NODES_PER_ARCH; i += 2) {
            indices.insert(indices.end(), {i, i + 1, i + 2, i + 1, i + 3, i + 2});
        }
        return indices;
    }();
    return std::span(strip).first(static_cast<std::size_t>(6 * (pairs - 1)));
}

}  // namespace

std::shared_ptr<const Texture> LightningBolt::FindTexture(std::string_view name) {
    if (auto texture = Assets::Find<Texture>("lightning/" + std::string(name))) return texture;
    Brimwick::Logging::LogErrorFormat("There is no lightning \"{0}\" in art/pictures", name);
    return Assets::Require<Texture>("lightning/" + std::string(Constants::Lightning::LBOLT_BLUE_TEX_NAME));
}

void LightningBolt::Init(const LightningShape& shape) {
    texture_ = FindTexture(shape.textureName);
    nodesPerArch_ = std::clamp(shape.nodesPerArch, MIN_NODES_PER_ARCH, MAX_NODES_PER_ARCH);
    linger_ = shape.linger;
    amplitude_ = shape.amplitudeFactor * glm::distance(shape.start, shape.end);

    dnsStep_ = 2 * nodesPerArch_;
    if (shape.enterTime > 0) {
        const std::int32_t frames = ToInt(shape.enterTime * ANIMATION_FPS);
        // The step is made once per update, whatever its dt. With 60 nodes and 0.25 seconds there
        // are 15 frames, so 4 nodes, doubled to 8, and the bolt is complete after 8 updates.
        dnsStep_ = 2 * std::max(frames > 0 ? nodesPerArch_ / frames : 0, 1);
    }
    fadeoutStep_ = 2 * nodesPerArch_;
    // An exit time of 0.25 gives 17, doubled to 34, so the alpha is used up in the eighth update.
    if (shape.exitTime > 0) fadeoutStep_ = 2 * std::max(ToInt(255 / ANIMATION_FPS / shape.exitTime + 0.5f), 1);

    BuildArc(shape, std::clamp(shape.arcCount, MIN_ARC_COUNT, MAX_ARC_COUNT), 0, shape.start, shape.width, shape.end);
}

// `subArcs` is how many arcs this call may add, its own included. Forks share the rest, so the
// recursion ends and the total stays within the arc count.
void LightningBolt::BuildArc(const LightningShape& shape, std::int32_t subArcs, std::int32_t firstNode,
                             const Vec2& from, float width, const Vec2& to) {
    // No fork begins at node 0, so this tells the main line from the forks.
    const bool isFork = firstNode > 0;
    const std::int32_t nodes = nodesPerArch_ - firstNode;
    const std::size_t firstVertex = vertices_.size();
    arcs_.push_back({firstVertex, firstNode});
    vertices_.resize(firstVertex + static_cast<std::size_t>(2 * nodes));

    const Vec2 way = to - from;
    const float length = glm::length(way);
    const Vec2 side = length > 0.00001f ? Vec2(way.y, -way.x) / length : Vec2(0, 0);
    const Displacement displacement;
    std::int32_t forks = Chance::Range(0, std::max(shape.forkBase + std::max(shape.forkRandom + 1, 1), 1));
    if (forks > subArcs) forks = 1;
    std::int32_t budget = subArcs - 1;
    // The result is below a third of nodesPerArch_. From node 0 of 60 it is 0 to 19; from node 30
    // it is 10 to 19, which is already passed, so the next fork may begin at the very next node.
    const auto nextForkAfter = [&](std::int32_t node) { return (node + Chance::Range(0, nodesPerArch_ - node)) / 3; };
    std::int32_t nextFork = nextForkAfter(firstNode);

    for (std::int32_t node = firstNode; node < nodesPerArch_; ++node) {
        // This divides by the nodes of a whole arch, so a fork stops short of its goal: from node
        // 20 of 61 it covers 40/60 of the way and keeps a third of its width.
        const float along = static_cast<float>(node - firstNode) / static_cast<float>(nodesPerArch_ - 1);
        // The main line is held at both ends and strays most in the middle. A fork is held just
        // where it leaves its parent.
        const float envelope = std::sqrt(isFork ? along : 1 - std::abs(2 * along - 1));
        const float offset = displacement.At(along) * envelope * amplitude_;
        const float halfWidth = isFork ? width * (1 - along) : width;
        Color32 color{255, 255, 255, 255};
        if (halfWidth < shape.dimWidth) color.a = ToInt<std::uint8_t>(halfWidth * 255 / shape.dimWidth);
        const Vec2 middle = from + way * along + side * offset;
        const float v = node == 0 ? 1.0f : node == nodesPerArch_ - 1 ? 0.0f : 0.5f;  // the texture has both ends
        // The pointer is taken anew for each node, because a nested BuildArc resizes vertices_ and
        // may move them.
        Vertex* pair = &vertices_[firstVertex + static_cast<std::size_t>(2 * (node - firstNode))];
        pair[0] = {middle - side * halfWidth, {1, v}, color};
        pair[1] = {middle + side * halfWidth, {0, v}, color};

        if (forks < 1 || budget < 1 || node < nextFork || node == 0) continue;
        // A fork aims beside its parent's goal, by 0.2 to 0.4 of the parent's length to either
        // side.
        const float aside = (Chance::Range(0, 2) == 0 ? 0.3f : -0.3f) + Chance::Range(-0.1f, 0.1f);
        // The last fork gets all that is left. With a budget of 7 and three forks the sizes are 4,
        // 2 and 1.
        const std::int32_t size = forks < 2 ? budget : budget / 2 + 1;
        BuildArc(shape, size, node, middle, halfWidth * 0.75f, to + aside * Vec2(way.y, -way.x));
        budget -= size;
        --forks;
        nextFork = nextForkAfter(node);
    }
}

void LightningBolt::OnUpdate(float dt) {
    if (dt <= 0) return;  // it grows and fades by steps, also after a pause
    if (dns_ < nodesPerArch_) {
        dns_ = std::min(dns_ + dnsStep_, nodesPerArch_);
    } else if (linger_ > 0) {
        linger_ -= dt;
    } else if ((faded_ += fadeoutStep_) >= 255) {
        Destroy(Object());
    }
}

void LightningBolt::Draw(Painter& painter) {
    if (dns_ < MIN_DNS_TO_DRAW) return;
    const Mat4& toWorld = Object().LocalToWorld();
    for (const Arc& arc : arcs_) {
        const std::int32_t shown = dns_ - arc.firstNode;
        // A single pair of vertices makes no triangle.
        if (shown < 2) continue;
        Vertex* drawn = painter.Triangles(2 * shown, StripOf(shown), texture_.get(), GetMaterial().get());
        for (const Vertex& vertex :
             std::span(vertices_).subspan(arc.firstVertex, static_cast<std::size_t>(2 * shown))) {
            *drawn = {TransformPoint(toWorld, vertex.position), vertex.uv, vertex.color};
            // Dim parts run out of alpha before the others. Without the limit, 100 - 136 would
            // wrap around to 220 and light up again.
            drawn->color.a = static_cast<std::uint8_t>(std::max(vertex.color.a - faded_, 0));
            ++drawn;
        }
    }
}

}  // namespace Qarn
