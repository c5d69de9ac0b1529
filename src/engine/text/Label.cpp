/*
 * Shows a text in three cached stages: the shaped text, its layout for the current size, and the
 * glyphs with their places in the atlas. Setters compare values and drop the caches on a change;
 * the stages are then made again when drawing, measuring or a caret asks for them. Each stage
 * calls the one before it, so callers needn't prepare anything. Drawing turns the positioned
 * glyphs into quads and tells the shader through the texture coordinates how to treat them.
 */
#include "engine/text/Label.h"

#include <utility>

#include "engine/draw/Painter.h"
#include "engine/draw/gpu/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Language.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

ENGINE_COMPONENT(Label);

namespace {

constexpr Color OutlineColor{0x3D / 255.0f, 0x24 / 255.0f, 0x40 / 255.0f, 1};

// Tells the shader which part of a glyph to draw, as the integer part of u. Bold glyphs have outlines, too.
constexpr float Body = 0, Outline = 1, BoldBody = 2, OwnColors = 4;

}  // namespace

// Setting an equal value costs no new layout, so callers may set the same text in every frame.
template <class T>
void Label::SetField(T& field, T value) {
    if (field == value) return;
    field = std::move(value);
    Refresh();
}

// Leaves positionedGlyphs_ alone, since GetTextLayout clears it when it makes the next layout.
void Label::Refresh() {
    shaped_.reset();
    layout_.reset();
    for (auto& measured : measured_) measured.reset();
    Layout::Invalidate(Object());
}

void Label::SetText(std::string text) { ShowText(std::move(text), false); }
void Label::SetMarkup(std::string text) { ShowText(std::move(text), true); }

// The key is kept but no longer shown, because Text looks at showsKey_ first.
void Label::ShowText(std::string text, bool hasMarkup) {
    SetField(text_, std::move(text));
    SetField(hasMarkup_, hasMarkup);
    SetField(showsKey_, false);
}

// Markup is always on for keys, so translations can contain tags.
void Label::SetKey(TextKey key, TextArguments arguments) {
    SetField(key_, std::move(key));
    SetField(arguments_, std::move(arguments));
    SetField(hasMarkup_, true);
    SetField(showsKey_, true);
    SetField(text_, {});
}

// Translates on each call. Without a name for the key, the plain text is shown.
std::string Label::Text() const {
    return showsKey_ && !key_.name.empty() ? Language::Translate(key_.name, arguments_) : text_;
}

void Label::SetSize(float size) { SetField(size_, size); }
void Label::SetFont(std::shared_ptr<const Font> font) { SetField(font_, std::move(font)); }

// Independent of size and width, so all layouts of this label, including those for measuring, can
// share the result.
const std::shared_ptr<const ShapedText>& Label::Shaped() {
    if (!shaped_) {
        const StyledText text = hasMarkup_ ? ReadMarkup(Text()) : ReadPlain(Text());
        shaped_ = std::make_shared<const ShapedText>(Shape(text, font_ ? *font_ : *Language::GetFont()));
    }
    return shaped_;
}

// Templates have sizes for Latin letters. This adapts them to the player's language.
float Label::ScaledForLanguage(float size) const { return font_ ? size : size * Language::SizeFactor(); }

// A label with a font of its own keeps its size. Otherwise, with a language factor of 0.9, a size
// of 40 becomes 36.
TextFormat Label::Format(float width) const {
    return {.size = ScaledForLanguage(size_),
            .width = width,
            .wraps = wraps_,
            .balanced = balanced_,
            .lineSpacing = lineSpacing_,
            .side = alignment_.side.x};
}

const TextLayout& Label::GetTextLayout() {
    const Vec2 size = Object().GetRectTransform().Size();
    // The size of the object can change without a call to this label, so it is compared on each
    // use.
    if (!layout_ || size != layoutSize_) {
        layoutSize_ = size;
        positionedGlyphs_.clear();
        const TextFormat format = Format(size.x);
        // The lower limit is scaled like the size itself, so that their ratio is the same in all
        // languages.
        layout_ = minSize_ > 0 ? TextLayout::ShrinkToFit(Shaped(), format, ScaledForLanguage(minSize_), size.y)
                               : TextLayout(Shaped(), format);
    }
    return *layout_;
}

// Position of the text layout's origin in local space: the left end of the first line's top.
Vec2 Label::LinesOrigin() {
    const Rect& rect = Object().GetRectTransform().Rect();
    const float height = GetTextLayout().Size().y;
    return {rect.min.x, rect.min.y + height + (rect.Size().y - height) * alignment_.side.y};
}

Rect Label::CaretAt(int offset) {
    const Rect caret = GetTextLayout().CaretAt(offset);
    return {LinesOrigin() + caret.min, LinesOrigin() + caret.max};
}

int Label::OffsetAt(const Vec2& point) { return GetTextLayout().OffsetAt(point - LinesOrigin()); }

const std::vector<Label::PositionedGlyph>& Label::PositionedGlyphs() {
    // Has to come before the check of the cache, because making a new layout clears the old
    // glyphs.
    const TextLayout& layout = GetTextLayout();
    // If the atlas put off some glyphs, the list is made again on each call until it is complete.
    // Those already in the atlas are found at once.
    if (!positionedGlyphs_.empty() && !lacksGlyphs_) return positionedGlyphs_;
    positionedGlyphs_.clear();
    lacksGlyphs_ = false;
    for (std::size_t i = 0; i < layout.Positions().size(); ++i) {
        const ShapedText::Glyph& glyph = layout.Text().glyphs[i];
        const GlyphAtlas::Entry* image = GlyphAtlas::Instance().Get(*glyph.file, glyph.index);
        if (!image) lacksGlyphs_ = true;
        // No image means that the glyph comes in a later frame, no page that there is nothing to
        // draw, as for a space.
        if (!image || !image->page) continue;
        const Vec2 position = layout.Positions()[i] + glyph.offset * layout.Format().size;
        const float size = layout.Format().size * glyph.style.scale;
        // The style is a pointer into the shaped text, so this list must not outlive the layout
        // that holds it.
        positionedGlyphs_.push_back(
            {image, {position + image->area.min * size, position + image->area.max * size}, &glyph.style});
    }
    return positionedGlyphs_;
}

void Label::Draw(Painter& painter) {
    // All outlines are drawn before the letters, so that they don't cover them.
    if (style_ == LabelStyle::Outline) DrawGlyphs(painter, true);
    DrawGlyphs(painter, false);
}

// Runs once for outlines and once for letters. Pictures have no outline, so the first pass leaves
// them out.
void Label::DrawGlyphs(Painter& painter, bool outlines) {
    const Material& material = GetMaterial() ? *GetMaterial() : *GlyphAtlas::Instance().GetMaterial();
    const Mat3x2 toWorld = To2D(Object().LocalToWorld());
    const Vec2 origin = LinesOrigin();
    const Color32 defaultColor = ToColor32(ColorOf({}, outlines));
    for (const PositionedGlyph& glyph : PositionedGlyphs()) {
        const bool isPicture = glyph.image->isPicture;
        if (isPicture && outlines) continue;
        const Color32 color = glyph.style->color ? ToColor32(ColorOf(*glyph.style, outlines)) : defaultColor;
        // The shader finds the kind in the integer part: the outline of a bold letter at u = 0.25
        // gets 2 + 1 + 0.25 = 3.25.
        const Vec2 part(isPicture ? OwnColors : (glyph.style->bold ? BoldBody : Body) + (outlines ? Outline : Body), 0);
        SetQuad(painter.Quads(1, glyph.image->page, &material), toWorld,
                {origin + glyph.area.min, origin + glyph.area.max},
                {glyph.image->uv.min + part, glyph.image->uv.max + part}, color);
    }
}

// Tags can set another colour, but the alpha of the label also applies to it.
Color Label::ColorOf(const LetterStyle& style, bool outline) const {
    Color color = GetColor();
    if (style.color) color = {style.color->r, style.color->g, style.color->b, style.color->a * color.a};
    // The outline fades with its letter: a tag's alpha of 0.5 on a label with 0.8 gives 0.4 for
    // both.
    if (outline) color = {OutlineColor.r, OutlineColor.g, OutlineColor.b, color.a};
    return Tinted(color);
}

// The width is that of the text without wrapping, the height depends on the object's current
// width. Both use the full size, even if the label may shrink its text.
SizeHint Label::Measure(int axis) {
    TextFormat format = Format(axis == 0 ? 0 : Object().GetRectTransform().Size().x);
    if (axis == 0) format.wraps = false;
    auto& measured = measured_[axis];
    // For the width, format.width is always 0, so that result stays until Refresh. The height is
    // measured again when the object's width changes.
    if (!measured || measured->width != format.width) {
        measured = {format.width, TextLayout(Shaped(), format).Size()[axis]};
    }
    return {0, measured->length};
}

// Whether the text has markup or comes from the key isn't a field here; the setters decide that.
void Label::Fields(FieldReader& f) {
    Graphic::Fields(f);
    f("text", text_)("key", key_)("size", size_)("minSize", minSize_);
    f("lineSpacing", lineSpacing_)("wraps", wraps_)("balanced", balanced_)("align", alignment_)("font", font_)("style",
                                                                                                               style_);
}

}  // namespace Engine
