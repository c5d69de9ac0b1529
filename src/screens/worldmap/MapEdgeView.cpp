/*
 * Turns the nodes of a road into dots along a chain of Bezier curves, and draws them. Init leaves
 * the whole road visible. DrawAsNewEdge sets a clock back to zero and lets a tween drive it, and
 * Draw works out from that clock how far each dot has grown. The footsteps run beside it in a
 * sequence of their own.
 */
#include "screens/worldmap/MapEdgeView.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "audio/AudioManager.h"
#include "engine/draw/SpriteShape.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "map/WorldMapData.h"
#include "shell/Game.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

using Engine::Rect, Engine::Tween, Engine::Vec2;

ENGINE_COMPONENT(MapEdgeView);

static constexpr float DotDuration = 0.25f;

void MapEdgeView::Init(const Qarn::MapEdgeData& edge) {
    constexpr float FirstDot = 0.66f * INITIAL_DOT_DISTANCE, DistanceToEnd = 8;
    constexpr int Steps = 10;
    edge_ = &edge;
    dots_.clear();
    length_ = 0;
    // With the clock this far ahead, Draw shows each dot at full size until DrawAsNewEdge resets
    // it.
    appearingTime_ = std::numeric_limits<float>::max();
    float next = FirstDot;  // distance to the next dot
    for (std::size_t i = 0; i + 1 < edge.nodes.size(); ++i) {
        const auto& [start, departure] = edge.nodes[i];
        const auto& [end, arrival] = edge.nodes[i + 1];
        const float third = glm::distance(start, end) / 3;
        // The angle of a node, in radians, serves both the curve that arrives and the one that
        // departs, so the road has no kink there.
        const Vec2 control1 = start + third * Vec2(std::cos(departure), std::sin(departure));
        const Vec2 control2 = end - third * Vec2(std::cos(arrival), std::sin(arrival));
        const float length = Geometrics::BezierLen(start, control1, control2, end, Steps);
        // Only the last curve stops short, to keep the dots off the final node. A single curve of
        // length 50 ends at 42 and gets dots at 10.56 and 26.56, as 42.56 is too far.
        const float last = i + 2 == edge.nodes.size() ? length - DistanceToEnd : length;
        for (; next < last; next += INITIAL_DOT_DISTANCE) {
            dots_.push_back(Geometrics::BezierEval(start, control1, control2, end, next / length));
        }
        // What is left over carries into the next curve, so the spacing doesn't start afresh at
        // each node.
        next -= last;
        length_ += length;
    }
}

void MapEdgeView::DrawAsNewEdge(bool isStartNodePassed, float delay, float duration) {
    constexpr float StepInterval = 0.075f, PitchSpread = 0.32f;
    appearsBackwards_ = !isStartNodePassed;
    // At least 1, so that a road without dots doesn't divide by zero.
    dotInterval_ = duration / static_cast<float>(std::max<std::size_t>(dots_.size(), 1));
    appearingTime_ = 0;
    appearing_.Kill();
    // The value and the duration are equal and the ease is linear, so the clock counts seconds.
    // The extra DotDuration lets the last dot finish growing.
    appearing_ = Tween::To([this] { return appearingTime_; }, [this](float time) { appearingTime_ = time; },
                           duration + DotDuration, duration + DotDuration)
                     .SetTarget(*this)
                     .SetEase(Engine::Ease::Linear)
                     .SetDelay(delay);
    footsteps_.Kill();
    Engine::Sequence steps;
    for (float time = StepInterval; time < duration; time += StepInterval) {
        steps.InsertCallback(delay + time, {this, [this] {
                                                // Asked at each step, because the road may have been
                                                // hidden since the sequence was made.
                                                if (!Object().IsActive()) return;
                                                Audio().PlaySfxRandomFrequency(SFX::STEP, PitchSpread);
                                            }});
    }
    footsteps_ = steps.SetTarget(*this);
}

void MapEdgeView::Draw(Engine::Painter& painter) {
    if (!dot_) return;
    const Rect area = Engine::AreaOf(dot_);
    for (std::size_t i = 0; i < dots_.size(); ++i) {
        const float time = appearingTime_ - static_cast<float>(i) * dotInterval_;
        // Later dots start later still, so none after this one can be visible.
        if (time <= 0) break;
        const float scale = Engine::Eased(Engine::Ease::OutBack, std::min(time / DotDuration, 1.0f));
        const Vec2& dot = dots_[appearsBackwards_ ? dots_.size() - 1 - i : i];
        const Rect place{dot + area.min * scale, dot + area.max * scale};
        Engine::SpriteShape{dot_, place, Object().LocalToWorld(), {}}.Draw(painter);
    }
}

void MapEdgeView::Fields(Engine::FieldReader& f) {
    Renderer::Fields(f);
    f("dot", dot_);
}

}  // namespace Qarn
