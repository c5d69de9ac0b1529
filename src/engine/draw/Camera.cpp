/*
 * Draws the world once per enabled camera: renderers fill one shared painter, which then goes to
 * the screen or the camera's render target. Cameras enter a list in RenderWorld when enabled, and
 * Camera::All brings it into drawing order. RenderWorld::Draw clears the screen, then walks that
 * list and leaves out screen cameras that a later one hides completely.
 */
#include "engine/draw/Camera.h"

#include <algorithm>

#include "engine/Screen.h"
#include "engine/draw/FadeLayer.h"
#include "engine/draw/RenderWorld.h"
#include "engine/draw/gpu/Gpu.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(Camera);

static void ReadText(std::string_view text, std::optional<Color>& color) { ReadText(text, color.emplace()); }

void Camera::Fields(FieldReader& f) { f("size", size_)("layers", layers_)("order", order_)("background", background_); }

void Camera::OnEnable() { RenderWorld::Instance().cameras.push_back(this); }
void Camera::OnDisable() { std::erase(RenderWorld::Instance().cameras, this); }

Vec2 Camera::PixelSize() const { return target_ ? Vec2(target_->Width(), target_->Height()) : Screen::Size(); }

View Camera::GetView() const {
    const Mat4& transform = Object().LocalToWorld();
    const Vec2 pixels = PixelSize();
    // Only the direction of the object's x axis counts, so scaling the object doesn't zoom. With a
    // size of 384 and 1600 x 800 pixels, half the width is 384 * 1600 / 800 = 768.
    return {Vec2(transform[3]), Vec2(size_ * pixels.x / pixels.y, size_), glm::normalize(Vec2(transform[0]))};
}

void Camera::Draw() {
    if (!Gpu::Exists()) return;
    static Painter painter;
    // Batches hold plain pointers to this layer's texture, so it has to live until the painter has
    // been drawn.
    FadeLayer fadeLayer(GetView(), PixelSize());
    painter.Clear();
    painter.SetLayers(layers_);
    painter.SetFadeLayer(&fadeLayer);
    painter.SetCover(FindCover());
    RendererList::World().DrawSorted(painter);
    if (target_) {
        target_->Draw(painter, GetView(), background_);
    } else {
        Gpu::Instance().Draw(painter, GetView(), nullptr, background_);
    }
}

// It has to cover the centres of the outermost pixels.
Renderer* Camera::FindCover() const {
    const View view = GetView();
    // Pixel centres lie half a pixel inside a view that spans -1 to 1: with 100 pixels, the last
    // is at 1 - 1/100 = 0.99.
    const Vec2 corner = 1.0f - 1.0f / PixelSize();
    Rect area{view.ToWorld(corner), view.ToWorld(corner)};
    for (const Vec2& side : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, -1)})
        area = area.Including(view.ToWorld(corner * side));
    return RendererList::World().FindCoverSorted({area, layers_});
}

// This is the live list, so enabling or disabling a camera during a loop over it breaks the loop's
// iterators.
const std::vector<Camera*>& Camera::All() {
    auto& cameras = RenderWorld::Instance().cameras;
    // Sorting allocates memory, and this is called in each frame.
    if (!std::ranges::is_sorted(cameras, {}, &Camera::order_)) std::ranges::stable_sort(cameras, {}, &Camera::order_);
    return cameras;
}

void RenderWorld::Draw() {
    if (!Gpu::Exists()) return;
    Gpu::Instance().Draw(Painter(), {}, nullptr, Color{0, 0, 0, 1});
    const std::vector<Camera*>& all = Camera::All();
    // Whatever covers the screen also hides what the cameras before it would draw.
    const auto covered = std::find_if(all.rbegin(), all.rend(),
                                      [](const Camera* camera) { return !camera->GetTarget() && camera->FindCover(); });
    // The base of a reverse iterator is one element further on, hence the - 1.
    const auto first = covered == all.rend() ? all.begin() : covered.base() - 1;
    for (auto camera = all.begin(); camera != all.end(); ++camera) {
        if (camera >= first || (*camera)->GetTarget()) (*camera)->Draw();
    }
}

}  // namespace Engine
