/*
 * Measures the frame rate from the real time between frames, smooths it with a moving average and
 * writes it to a label on each update. A gesture moves the panel, if dragging is allowed when the
 * component is created.
 */
#include "shell/FramesPerSecondCounter.h"

#include <algorithm>

#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/base/Numbers.h"
#include "engine/input/Gestures.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

using Engine::Color;

ENGINE_COMPONENT(FramesPerSecondCounter);

namespace {

Color ColorOf(float fps) {
    if (fps >= 30) return {0, 1, 0, 1};
    if (fps > 10) return {1, 0, 0, 1};
    return {1, 0.9215686f, 0.01568628f, 1};
}

}  // namespace

void FramesPerSecondCounter::OnCreate() {
    if (allowDrag_) Object().Require<Engine::TransformGesture>().Transformed.Add(this, &FramesPerSecondCounter::Drag);
}

void FramesPerSecondCounter::OnUpdate(float) {
    // The division below also needs a delta other than zero.
    if (Engine::Time::RealDelta() == 0) return;  // the app is paused
    const float now = 1 / Engine::Time::RealDelta();
    // Zero stands for no value yet, so the first sample is taken as it is. Later, with the default
    // factor, a frame at 30 after an average of 60 gives 60 * 0.99 + 30 * 0.01 = 59.7.
    fps_ = fps_ == 0 ? now : fps_ * updateSlugginessFactor_ + now * (1 - updateSlugginessFactor_);
    label_->SetText(Engine::ToFixed(fps_, std::clamp(nbDecimal_, 0, 10)) + " FPS");
    if (updateColor_) label_->SetColor(ColorOf(fps_));
}

void FramesPerSecondCounter::Drag(Engine::TransformGesture& gesture) {
    // The gesture is in pixels and the anchored position in canvas units. Without the conversion
    // the panel would run ahead of the finger or lag behind it.
    const float unitsPerPixel = Engine::Canvas::Height / Engine::Screen::Size().y;
    Engine::RectTransform& rect = Object().GetRectTransform();
    rect.SetAnchoredPosition(rect.AnchoredPosition() + gesture.DeltaPosition() * unitsPerPixel);
}

void FramesPerSecondCounter::Fields(Engine::FieldReader& f) {
    f("label", label_)("updateColor", updateColor_)("allowDrag", allowDrag_)("nbDecimal", nbDecimal_);
    f("updateSlugginessFactor", updateSlugginessFactor_);
}

}  // namespace Qarn
