/*
 * Moves and zooms a camera by gesture, and shows a camera's picture on an image. The gesture
 * handler changes size and position without limits; the late update then brings both back within
 * the area, size first, because the room left for moving depends on it. CameraPicture gives one
 * render target to both its camera and its image.
 */
#include "gallery/View.h"

#include <algorithm>

#include "engine/Screen.h"
#include "engine/base/Numbers.h"
#include "engine/draw/Camera.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(View);
ENGINE_COMPONENT(CameraPicture);

void View::OnCreate() { Object().Require<TransformGesture>().Transformed.Add(this, &View::OnTransform); }

// The point under the fingers stays there while they move and zoom.
void View::OnTransform(TransformGesture& gesture) {
    auto& camera = Object().Require<Camera>();
    const Vec2 fingers = gesture.ScreenPosition();
    // Has to be taken before SetSize(), as it is the world point that was under the fingers with
    // the old zoom.
    const Vec2 under = camera.ScreenToWorld(fingers - gesture.DeltaPosition());
    camera.SetSize(camera.Size() / gesture.DeltaScale());
    Object().SetPosition(Object().Position() + Vec3(under - camera.ScreenToWorld(fingers), 0));
}

void View::OnLateUpdate(float) {
    auto& camera = Object().Require<Camera>();
    const Vec2 shape{Screen::Size().x / Screen::Size().y, 1};
    // The size is half of the visible height. With an area of 1024 x 768 and a screen twice as
    // wide as high, min(512, 768) / 2 gives 256, and the view is then as wide as the area.
    const float maxSize = std::min(area_.x / shape.x, area_.y) / 2;
    camera.SetSize(std::clamp(camera.Size(), minSize_, maxSize));
    const Vec2 maxOffset = area_ / 2.0f - shape * camera.Size();
    Object().SetPosition(Vec3(glm::clamp(Vec2(Object().Position()), -maxOffset, maxOffset), 0));
}

void View::Fields(FieldReader& f) { f("area", area_)("nearest", minSize_); }

void CameraPicture::OnCreate() {
    const auto target = RenderTarget::Take(ToInt(pixels_.x), ToInt(pixels_.y), true);
    camera_->SetTarget(target);
    image_->SetSprite(Sprite(target));
}

void CameraPicture::Fields(FieldReader& f) { f("camera", camera_)("image", image_)("pixels", pixels_); }

}  // namespace Gallery
