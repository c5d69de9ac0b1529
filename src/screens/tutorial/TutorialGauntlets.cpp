/*
 * Animates the hands that show a tap or a drag. An endless sequence moves and fades the parts
 * within the object, while OnUpdate asks the targets for their points again and places the whole
 * object there, so a hand can follow what it points to. During the first delay, or while a point
 * is missing, the object has the scale 0. Init or StartDragAnimation has to come first; until then
 * OnUpdate does nothing.
 */
#include "screens/tutorial/TutorialGauntlets.h"

#include <utility>

#include "engine/base/Lerp.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Image.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(TutorialGauntletTap);
ENGINE_COMPONENT(TutorialGauntletDrag);

using Engine::Sequence, Engine::Tween, Engine::Vec2, Engine::Vec3;

namespace {

constexpr float FarX = 75;  // of the hand before it touches the screen

void PutAt(Engine::SceneObject& hand, const std::optional<Vec2>& point) {
    hand.SetLocalScale(Vec3(point ? 1 : 0));  // an inactive object wouldn't come back
    if (point) hand.SetPosition({*point, 0});
}

}  // namespace

void TutorialGauntletTap::Init(TutorialTarget point, float rotation) {
    constexpr float CircleDuration = 1.25f, CircleScale = 2, BounceDuration = 0.5f;
    point_ = std::move(point);
    Object().SetLocalRotation(Engine::RotationFromDegrees(-rotation));
    Reset();
    Sequence tapping;
    tapping.Insert(0, TweenHelper::FadeOut(*tapCircle_, 0, CircleDuration));
    tapping.Insert(0, ScaleTo(tapCircle_->Object(), CircleScale, CircleDuration));
    // Two taps in a round: the hand arrives at 0.5 and 1.5 seconds and is back at 1 and 2 seconds.
    // The circle spreads once, until 1.25 seconds.
    for (int i = 0; i < 2; ++i) {
        const float start = 2 * BounceDuration * static_cast<float>(i);
        tapping.Insert(start, MoveLocalXTo(*gauntletTransform_, 0, BounceDuration));
        tapping.Insert(start + BounceDuration, MoveLocalXTo(*gauntletTransform_, FarX, BounceDuration));
    }
    // Each round has to start with a small, opaque circle again.
    tapping.AppendCallback({this, &TutorialGauntletTap::Reset});
    tapping.SetDelay(HintDelay);
    tapping.SetLoops(Tween::Endless);
    // Hides or places the hand at once, so it isn't seen in a wrong place until the next frame.
    OnUpdate(0);
}

void TutorialGauntletTap::Reset() {
    SetAlpha(*tapCircle_, 1);
    tapCircle_->Object().SetLocalScale(Vec3(1));
    gauntletTransform_->SetLocalPosition({FarX, 0, 0});
}

void TutorialGauntletTap::OnUpdate(float dt) {
    if (!point_) return;
    delay_ -= dt;
    PutAt(Object(), delay_ < 0 ? point_() : std::nullopt);
}

void TutorialGauntletTap::Fields(Engine::FieldReader& f) {
    f("tapCircle", tapCircle_)("gauntletTransform", gauntletTransform_);
}

void TutorialGauntletDrag::StartDragAnimation(TutorialTarget startPoint, TutorialTarget endPoint, float rotation) {
    constexpr float FadeDuration = 0.5f, DragDuration = 1, LoopDelay = 1;
    startPoint_ = std::move(startPoint);
    endPoint_ = std::move(endPoint);
    Object().SetLocalRotation(Engine::RotationFromDegrees(-rotation));
    Reset();
    Sequence dragging;
    dragging.Append(TweenHelper::FadeIn(*gauntletImage_, 0, FadeDuration));
    dragging.Join(MoveLocalXTo(*gauntletTransform_, 0, FadeDuration));
    // Only the share of the way is animated, not a position, because both ends may move during the
    // drag.
    dragging.Append(
        Tween::To([this] { return way_; }, [this](float way) { way_ = way; }, 1, DragDuration).SetTarget(*this));
    dragging.Append(TweenHelper::FadeOut(*gauntletImage_, 0, FadeDuration));
    dragging.Join(MoveLocalXTo(*gauntletTransform_, FarX, FadeDuration));
    // The way goes back to 0 after the hand has faded out, so nobody sees it jump.
    dragging.AppendCallback({this, &TutorialGauntletDrag::Reset});
    dragging.AppendPause(LoopDelay);
    dragging.SetDelay(HintDelay);
    dragging.SetLoops(Tween::Endless);
    OnUpdate(0);
}

void TutorialGauntletDrag::Reset() {
    SetAlpha(*gauntletImage_, 0);
    gauntletTransform_->SetLocalPosition({FarX, 0, 0});
    way_ = 0;
}

void TutorialGauntletDrag::OnUpdate(float dt) {
    // Stands for both ends, which are set together.
    if (!startPoint_) return;
    delay_ -= dt;
    const auto start = startPoint_(), end = endPoint_();
    const bool isVisible = delay_ < 0 && start && end;
    // With ends at x = 100 and 300, a way of 0.25 puts the hand at 150.
    PutAt(Object(), isVisible ? std::optional(Engine::Lerp(*start, *end, way_)) : std::nullopt);
    if (!isVisible) return;
    // Comes after PutAt, which moves the whole object: these two have to stay at the ends while
    // the hand travels.
    Part("From").SetPosition({*start, 0});
    Part("To").SetPosition({*end, 0});
}

void TutorialGauntletDrag::Fields(Engine::FieldReader& f) {
    f("gauntletImage", gauntletImage_)("gauntletTransform", gauntletTransform_);
}

}  // namespace Qarn
