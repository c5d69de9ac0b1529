#pragma once

#include <cmath>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "battle/BattleTextureNames.h"
#include "engine/base/Numbers.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"

namespace Qarn {

// How a lightning bolt looks. Points are in units of the level. What isn't set follows from the length and the width.
struct LightningShape {
    Engine::Vec2 start{0, 0}, end{0, 0};
    float width = 0;                                                           // half of it, like all widths here
    std::string_view textureName = Constants::Lightning::LBOLT_BLUE_TEX_NAME;  // in art/pictures/lightning
    float linger = 0;                           // seconds for which the whole bolt is seen before it fades
    std::int32_t forkBase = 1, forkRandom = 5;  // an arc has up to the sum of both
    float dimWidth = width / 4;                 // narrower parts are translucent
    float amplitudeFactor = 0.15f;              // how far it strays from the straight line, relative to its length
    std::int32_t arcCount =
        Engine::ToInt(std::pow(glm::distance(start, end), 1.25f) / 1000 + 4);  // at most, with all forks
    std::int32_t nodesPerArch = Engine::ToInt(glm::distance(start, end) / 6);
    float enterTime = 0.125f, exitTime = 0.25f;  // in seconds; both pass about twice as fast
};

// A jagged bolt with forks. It grows from its start to its end, fades, and destroys its object.
class LightningBolt final : public Engine::Renderer {
public:
    static constexpr std::int32_t MIN_ARC_COUNT = 1, MAX_ARC_COUNT = 64;
    static constexpr std::int32_t MIN_NODES_PER_ARCH = 8, MAX_NODES_PER_ARCH = 256;
    static constexpr std::int32_t MIN_DNS_TO_DRAW = 4;

    void Init(const LightningShape& shape);
    // Returns a picture of art/pictures/lightning, or the blue bolt if there is none of this name.
    static std::shared_ptr<const Engine::Texture> FindTexture(std::string_view name);

    void OnUpdate(float dt) override;
    void Draw(Engine::Painter& painter) override;

private:
    // The main line or a fork. It begins beside one of its parent's nodes, and has the same number.
    struct Arc {
        std::size_t firstVertex;  // two for each node
        std::int32_t firstNode;
    };

    void BuildArc(const LightningShape& shape, std::int32_t subArcs, std::int32_t firstNode, const Engine::Vec2& from,
                  float width, const Engine::Vec2& to);

    std::shared_ptr<const Engine::Texture> texture_;
    float amplitude_ = 0;  // by which it strays from the straight line
    std::vector<Arc> arcs_;
    std::vector<Engine::Vertex> vertices_;
    std::int32_t nodesPerArch_ = 0;
    std::int32_t dns_ = 0, dnsStep_ = 0;        // how many nodes are seen, and how many more in each step
    float linger_ = 0;                          // what is left of it
    std::int32_t faded_ = 0, fadeoutStep_ = 0;  // what the alpha of all vertices has lost
};

}  // namespace Qarn
