/*
 * Derives one factor from the physical size of the screen and applies it to UI elements. As a
 * component it does so once, in OnCreate, to the scale or the size of its object; other code can
 * use the static functions to scale the offsets of a rect.
 */
#include "ui/UIScaler.h"

#include <algorithm>
#include <cmath>

#include "engine/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

using Engine::Screen;
using Engine::Vec2;

ENGINE_COMPONENT(UIScaler);

float UIScaler::ScaleFactor() {
    const float dpi = Screen::Dpi();
    // Without a known density there is no size in inches, so nothing is scaled.
    return dpi > 0 ? ScaleFactorFor(Screen::Size().x / dpi, Screen::Size().y / dpi) : 1;
}

float UIScaler::ScaleFactorFor(float width, float height) {
    constexpr float SCREEN_WIDTH_REFERENCE_INCH = 6.2822084f, SCREEN_HEIGHT_REFERENCE_INCH = 4.7116566f;
    // The side that is smaller relative to its reference decides. Up to a size of 0.75 the factor
    // stays 1; a size of 2 gives 1 / sqrt(2.25), about 0.67.
    const float size = std::min(width / SCREEN_WIDTH_REFERENCE_INCH, height / SCREEN_HEIGHT_REFERENCE_INCH);
    return std::min(1 / std::sqrt(size + 0.25f), 1.0f);
}

void UIScaler::ScaleRectTransformOffset(Engine::RectTransform& rect, bool inverted) {
    // This mirrors the factor around 1, so 0.8 becomes 1.2. OnCreate inverts by division instead,
    // which gives 1.25.
    const float factor = inverted ? 2 - ScaleFactor() : ScaleFactor();
    rect.SetOffsets(rect.OffsetMin() * factor, rect.OffsetMax() * factor);
}

void UIScaler::ScaleRectTransformYOffset(Engine::RectTransform& rect, bool inverted) {
    const Vec2 factor(1, inverted ? 2 - ScaleFactor() : ScaleFactor());
    rect.SetOffsets(rect.OffsetMin() * factor, rect.OffsetMax() * factor);
}

void UIScaler::OnCreate() {
    const float factor = inverse_ ? 1 / ScaleFactor() : ScaleFactor();
    const Vec2 factors(scaleX_ ? factor : 1, scaleY_ ? factor : 1);
    if (scaleType_ == ScaleType::Scale) {
        // Multiplies what the template has set, so a second run would scale the object again.
        Object().SetLocalScale(Object().LocalScale() * Engine::Vec3(factors, 1));
    } else {
        auto& rect = Object().GetRectTransform();
        rect.SetSizeDelta(rect.SizeDelta() * factors);
    }
}

void UIScaler::Fields(Engine::FieldReader& f) {
    f("scaleType", scaleType_)("scaleX", scaleX_)("scaleY", scaleY_)("inverse", inverse_);
}

}  // namespace Qarn
