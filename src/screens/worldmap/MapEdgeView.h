#pragma once

#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/tween/Tween.h"

namespace Qarn {

struct MapEdgeData;

// A road of a world map: dots along its curve.
class MapEdgeView final : public Engine::Renderer {
public:
    static constexpr float INITIAL_DOT_DISTANCE = 16;  // between two dots

    // The data must exist as long as the view.
    void Init(const MapEdgeData& edge);
    const Qarn::MapEdgeData& MapEdgeData() const { return *edge_; }
    float CalculateTotalLength() const { return length_; }
    const std::vector<Engine::Vec2>& Dots() const { return dots_; }

    // The dots appear after the delay, one after the other, from the start of the road or from its end.
    void DrawAsNewEdge(bool isStartNodePassed, float delay, float duration);

    void Draw(Engine::Painter& painter) override;
    void Fields(Engine::FieldReader& f) override;

private:
    const Qarn::MapEdgeData* edge_ = nullptr;
    std::vector<Engine::Vec2> dots_;
    float length_ = 0;
    Engine::Sprite dot_;
    bool appearsBackwards_ = false;
    float dotInterval_ = 0;    // seconds between two new dots
    float appearingTime_ = 0;  // since the first dot has begun to appear
    Engine::Tween appearing_, footsteps_;
};

}  // namespace Qarn
