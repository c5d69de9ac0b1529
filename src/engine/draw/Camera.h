#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Color.h"
#include "engine/draw/View.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/scene/Component.h"

namespace Engine {

// Shows the part of the world around its object, on the screen or a target. Points of the screen are in pixels from its
// lower left; points of the viewport go from 0 to 1.
class Camera final : public Component {
public:
    // Half the height of what it shows, in units of the world. The width follows from the shape of the screen.
    float Size() const { return size_; }
    void SetSize(float size) { size_ = size; }
    // Whose objects it sees; all unless set.
    LayerMask Layers() const { return layers_; }
    void SetLayers(LayerMask layers) { layers_ = layers; }
    // Cameras draw one over the other; the higher order comes later.
    int Order() const { return order_; }
    void SetOrder(int order) { order_ = order; }
    // None keeps what is there already.
    const std::optional<Color>& Background() const { return background_; }
    void SetBackground(const std::optional<Color>& background) { background_ = background; }
    // None is the screen.
    const std::shared_ptr<RenderTarget>& GetTarget() const { return target_; }
    void SetTarget(std::shared_ptr<RenderTarget> target) { target_ = std::move(target); }

    // Draws once, now; also while it is disabled.
    void Draw();

    Vec2 WorldToViewport(const Vec2& point) const { return (GetView().FromWorld(point) + 1.0f) * 0.5f; }
    Vec2 ViewportToWorld(const Vec2& point) const { return GetView().ToWorld(point * 2.0f - 1.0f); }
    Vec2 WorldToScreen(const Vec2& point) const { return WorldToViewport(point) * PixelSize(); }
    Vec2 ScreenToWorld(const Vec2& point) const { return ViewportToWorld(point / PixelSize()); }
    // Of what it draws on.
    Vec2 PixelSize() const;
    View GetView() const;

    // Those that are enabled, in the order in which they draw.
    static const std::vector<Camera*>& All();

    void OnEnable() override;
    void OnDisable() override;
    void Fields(FieldReader& f) override;

private:
    float size_ = 384;
    LayerMask layers_;
    int order_ = 0;
    std::optional<Color> background_;
    std::shared_ptr<RenderTarget> target_;
};

}  // namespace Engine
