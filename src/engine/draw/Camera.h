#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Color.h"
#include "engine/draw/View.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/scene/Component.h"

namespace Engine {

class Renderer;

// Shows the part of the world around its object on the screen or a render target. Screen points are in pixels from the
// lower left corner; viewport points go from 0 to 1.
class Camera final : public Component {
public:
    // Half the height of the visible area, in world units. The width follows from the aspect ratio.
    float Size() const { return size_; }
    void SetSize(float size) { size_ = size; }
    // Only objects in these layers are drawn. Default: all.
    LayerMask Layers() const { return layers_; }
    void SetLayers(LayerMask layers) { layers_ = layers; }
    // Cameras with a higher order draw later, over the others.
    int Order() const { return order_; }
    void SetOrder(int order) { order_ = order; }
    // Clears the screen or target with this colour first. None draws over what is there.
    const std::optional<Color>& Background() const { return background_; }
    void SetBackground(const std::optional<Color>& background) { background_ = background; }
    // Null draws on the screen.
    const std::shared_ptr<RenderTarget>& GetTarget() const { return target_; }
    void SetTarget(std::shared_ptr<RenderTarget> target) { target_ = std::move(target); }

    // Draws now, even if the camera is disabled.
    void Draw();
    // Returns the frontmost renderer that covers all that the camera shows, or null.
    Renderer* FindCover() const;

    Vec2 WorldToViewport(const Vec2& point) const { return (GetView().FromWorld(point) + 1.0f) * 0.5f; }
    Vec2 ViewportToWorld(const Vec2& point) const { return GetView().ToWorld(point * 2.0f - 1.0f); }
    Vec2 WorldToScreen(const Vec2& point) const { return WorldToViewport(point) * PixelSize(); }
    Vec2 ScreenToWorld(const Vec2& point) const { return ViewportToWorld(point / PixelSize()); }
    // Size of the render target or the screen, in pixels.
    Vec2 PixelSize() const;
    View GetView() const;

    // The enabled cameras in drawing order.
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
