/*
 * Draws a sprite or a plain quad into the object's rectangle and tells the layout how much space
 * the sprite needs. Draw picks one way of drawing from the sprite, its borders and the fill
 * amount, while FindCover answers from the same settings whether the image hides everything behind
 * it.
 */
#include "engine/ui/Image.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

ENGINE_COMPONENT(Image);

namespace {

Vec2 SizeOf(const Sprite& sprite) { return sprite ? AreaOf(sprite).Size() : Vec2(0); }

bool IsSliced(const Sprite& sprite) { return sprite && sprite->border != Vec4(0); }

// The largest rectangle with a certain aspect ratio in the centre of another.
Rect ShrinkToFit(const Rect& rect, const Vec2& shape) {
    // A square shape of 50 by 50 in a rectangle of 200 by 100 has the scales 4 and 2. The smaller
    // one fits both axes and gives 100 by 100.
    const Vec2 scales = rect.Size() / shape;
    const Vec2 half = shape * std::min(scales.x, scales.y) * 0.5f;
    return {rect.Center() - half, rect.Center() + half};
}

}  // namespace

void Image::SetSprite(Sprite sprite) {
    sprite_ = std::move(sprite);
    // Measure depends on the sprite, so the layout has to be worked out again.
    Layout::Invalidate(Object());
}

void Image::SetNativeSize() { Object().GetRectTransform().SetSize(SizeOf(sprite_)); }

void Image::Draw(Painter& painter) {
    const Color32 color = ToColor32(ShownColor());
    if (color.a == 0) return;
    const Rect& rect = Object().GetRectTransform().Rect();
    const Mat4& transform = Object().LocalToWorld();
    const Sprite& sprite = overrideSprite_ ? overrideSprite_ : sprite_;
    if (!sprite) {
        return SetQuad(painter.Quads(1, nullptr, GetMaterial().get()), To2D(transform), rect, {}, color);
    }
    const SpriteShape shape{sprite, preserveAspect_ ? ShrinkToFit(rect, SizeOf(sprite)) : rect, transform, color,
                            GetMaterial().get()};
    // The fill comes first: a sprite with borders is not sliced while it is partly filled.
    if (fillAmount_ < 1) {
        shape.DrawFilled(painter, fillFrom_, fillAmount_);
    } else if (IsSliced(sprite)) {
        shape.DrawSliced(painter);
    } else {
        shape.Draw(painter);
    }
}

Renderer* Image::FindCover(const CoverQuery& query) {
    // Each condition excludes a case in which something behind could show through or the rectangle
    // might not be filled. An override sprite or a material counts as not opaque without a closer
    // look.
    const bool isOpaque = (!sprite_ || sprite_->texture->IsOpaque()) && !overrideSprite_ && !GetMaterial() &&
                          fillAmount_ >= 1 && !preserveAspect_ && ToColor32(ShownColor()).a == 255;
    const auto isInside = [this](const Vec2& corner) { return Object().GetRectTransform().ContainsPoint(corner); };
    return isOpaque && std::ranges::all_of(query.area.Corners(), isInside) ? this : nullptr;
}

// A 9-sliced sprite fits into any size that has space for its borders.
SizeHint Image::Measure(int axis) {
    if (!IsSliced(sprite_)) return {0, SizeOf(sprite_)[axis]};
    // The border holds one side of each axis at axis and the opposite one at axis + 2. Borders of
    // 10 and 14 pixels at 2 pixels per unit need 12 units.
    const float borders = (sprite_->border[axis] + sprite_->border[axis + 2]) / sprite_->pixelsPerUnit;
    return {borders, borders};
}

void Image::Fields(FieldReader& f) {
    Graphic::Fields(f);
    f("sprite", sprite_)("fillAmount", fillAmount_)("fillFrom", fillFrom_)("preserveAspect", preserveAspect_);
}

}  // namespace Engine
