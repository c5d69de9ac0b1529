#include "engine/ui/controls/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Time.h"
#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Graphic.h"

namespace Engine {

ENGINE_COMPONENT(ScrollView);

namespace {

constexpr float ReturnSpeed = 10;  // with which the content springs back from beyond its ends
constexpr float VelocityKeptPerSecond = 0.135f;
constexpr float MinSpeed = 10;
constexpr float WheelSpeed = 500;              // for each step of a mouse wheel
constexpr float Near = 0.5f, Arrived = 0.01f;  // distances to the resting position, in units

// How far content moves beyond its end when a finger has pulled it by `pull`.
float RubberBand(float pull, float length) {
    if (length <= 0) return 0;
    return std::copysign((1 - 1 / (std::abs(pull) * 0.55f / length + 1)) * length, pull);
}

}  // namespace

void ScrollView::BaseOnEnable() {
    TouchArea::Ensure(Object());
    previousArea_ = Area();
}

RectTransform& ScrollView::Viewport() const { return viewport_ ? *viewport_ : Object().GetRectTransform(); }

Rect ScrollView::Area() const {
    if (!content_) return Viewport().Rect();  // nothing to scroll
    const Rect& rect = content_->Rect();
    return {InViewport(rect.min), InViewport(rect.max)};
}

// Converts a point without going through world space, where a window that is opening may have a scale of 0.
Vec2 ScrollView::InViewport(const Vec2& pointOfContent) const {
    const SceneObject& viewport = Viewport().Object();
    Vec3 point(pointOfContent, 0);
    for (const SceneObject* object = &content_->Object(); object != &viewport; object = object->Parent()) {
        if (!object) return viewport.ToLocal(point);  // the content isn't below the viewport
        point = object->LocalPosition() + object->LocalRotation() * (object->LocalScale() * point);
    }
    return point;
}

// Position of the content's pivot, which doesn't change when the content grows.
Vec2 ScrollView::ContentPosition() const { return content_ ? Vec2(content_->Object().LocalPosition()) : Vec2(0); }

// Ignores infinite offsets and NaN, because the content couldn't come back from there.
void ScrollView::MoveContent(const Vec2& offset) {
    if (!content_ || !std::isfinite(offset.x) || !std::isfinite(offset.y)) return;
    SceneObject& content = content_->Object();
    content.SetLocalPosition(content.LocalPosition() + Vec3(offset, 0));
}

// Moves the content only in the directions in which it can scroll.
void ScrollView::MoveAlong(const Vec2& offset) {
    MoveContent({scrolls_[0] ? offset.x : 0, scrolls_[1] ? offset.y : 0});
}

Vec2 ScrollView::Position() const {
    const Rect area = Area(), view = Viewport().Rect();
    const Vec2 hidden = area.Size() - view.Size();
    return {hidden.x > 0 ? (view.min.x - area.min.x) / hidden.x : 0,
            hidden.y > 0 ? (view.min.y - area.min.y) / hidden.y : 1};
}

void ScrollView::SetPosition(const Vec2& position) {
    const Rect area = Area(), view = Viewport().Rect();
    MoveAlong(view.min - position * (area.Size() - view.Size()) - area.min);
    velocity_ = {0, 0};
}

// Content that is smaller than the viewport is aligned by its pivot.
Vec2 ScrollView::OffsetToBounds() const {
    const Rect area = Area(), view = Viewport().Rect();
    Vec2 offset{0, 0};
    for (int axis : {0, 1}) {
        const float hidden = area.Size()[axis] - view.Size()[axis];
        if (!scrolls_[axis]) continue;
        if (hidden < 0) {
            offset[axis] = view.min[axis] - hidden * content_->Pivot()[axis] - area.min[axis];
        } else {
            offset[axis] =
                std::min(view.min[axis] - area.min[axis], 0.0f) + std::max(view.max[axis] - area.max[axis], 0.0f);
        }
    }
    return offset;
}

Vec2 ScrollView::PointOf(const Touch& touch, const Vec2& position) const {
    return Viewport().Object().ToLocal(Vec3(touch.InWorld(position), 0));
}

void ScrollView::OnPress(Touch& touch) {
    velocity_ = {0, 0};
    if (dragged_ == &touch) dragged_ = nullptr;  // a new touch with the same address
}

void ScrollView::OnMove(Touch& touch) {
    if (!dragging_ && &touch != dragged_ && IsDrag(touch)) {
        touch.Claim(*this);
        dragging_ = dragged_ = &touch;
        dragStartPoint_ = PointOf(touch, BeginOfDrag(touch));
        dragStartPosition_ = previousContentPosition_ = ContentPosition();
        OnDragBegin();
    }
    if (&touch == dragging_) OnDrag(touch);
}

// Position where the movement became too long for a tap. If the touch was moving for another object before, it is the
// previous position. So the content doesn't jump.
Vec2 ScrollView::BeginOfDrag(const Touch& touch) {
    const float maxTravel = Touches::MaxTapTravel();
    if (glm::distance(touch.PreviousPosition(), touch.Start()) > maxTravel) return touch.PreviousPosition();
    return touch.Start() + glm::normalize(touch.Position() - touch.Start()) * maxTravel;
}

// Whether the touch moves mainly in a direction in which the content can scroll.
bool ScrollView::IsDrag(const Touch& touch) const {
    const Vec2 offset = glm::abs(touch.Position() - touch.Start());
    const Vec2 hidden = Area().Size() - Viewport().Size();
    for (int axis : {0, 1}) {
        if (scrolls_[axis] && hidden[axis] > 0 && offset[axis] > Touches::MaxTapTravel() &&
            offset[axis] * 2 > offset[1 - axis])
            return true;
    }
    return false;
}

void ScrollView::OnDrag(Touch& touch) {
    MoveAlong(PointOf(touch, touch.Position()) - dragStartPoint_ + dragStartPosition_ - ContentPosition());
    const Vec2 back = OffsetToBounds();
    const Vec2 size = Viewport().Size();
    MoveContent(back - Vec2(RubberBand(back.x, size.x), RubberBand(back.y, size.y)));
}

// A quick swipe may move and end within one frame.
void ScrollView::OnRelease(Touch& touch) {
    if (&touch != dragging_) return;
    if (ContentPosition() != previousContentPosition_) MeasureVelocity();
    EndDrag();
}

bool ScrollView::OnWheel(const Vec2&, float steps) {
    if (scrolls_[1]) {
        velocity_.y -= steps * WheelSpeed;
    } else {
        velocity_.x += steps * WheelSpeed;
    }
    return true;
}

void ScrollView::EndDrag() {
    if (std::exchange(dragging_, nullptr)) OnDragEnd();
}

// Uses real time, so that it also works while the game is paused.
void ScrollView::OnLateUpdate(float) {
    if (dragging_) {
        MeasureVelocity();
    } else {
        MoveByInertia(Time::RealDelta());
    }
    const Rect area = Area();
    if (std::exchange(previousArea_, area) != area) Scrolled();
}

void ScrollView::MeasureVelocity() {
    const float dt = Time::RealDelta();
    const Vec2 offset = ContentPosition() - std::exchange(previousContentPosition_, ContentPosition());
    if (dt > 0) velocity_ = glm::mix(velocity_, offset / dt, std::min(dt * 10, 1.0f));
}

void ScrollView::MoveByInertia(float dt) {
    const Vec2 rest = OffsetToRest();
    Vec2 offset;
    for (int axis : {0, 1}) {
        const float distance = std::abs(rest[axis]);
        const float part = distance > Near ? 1 - std::exp(-ReturnSpeed * dt) : distance > Arrived ? 1 : 0;
        velocity_[axis] *= distance > Near ? std::exp(-ReturnSpeed * 2 * dt) : std::pow(VelocityKeptPerSecond, dt);
        if (!(std::abs(velocity_[axis]) >= MinSpeed)) velocity_[axis] = 0;
        offset[axis] = velocity_[axis] * dt + rest[axis] * part;
    }
    if (offset != Vec2(0)) MoveContent(offset);
}

void ScrollView::Fields(FieldReader& f) {
    f("content", content_)("viewport", viewport_)("horizontal", scrolls_[0])("vertical", scrolls_[1]);
}

}  // namespace Engine
