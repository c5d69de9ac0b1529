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

constexpr Color Ink{0x3D / 255.0f, 0x24 / 255.0f, 0x40 / 255.0f, 1};

// What the shader is to draw of a glyph: it is told so by the whole part of a vertex's u. Bold ones have outlines too.
constexpr float Body = 0, Outline = 1, BoldBody = 2;

}  // namespace

template <class T>
void Label::Change(T& field, T value) {
    if (field == value) return;
    field = std::move(value);
    Refresh();
}

void Label::Refresh() {
    shaped_.reset();
    layout_.reset();
    for (auto& known : measured_) known.reset();
    Layout::Changed(Object());
}

void Label::SetText(std::string text) { Show(std::move(text), false); }
void Label::SetMarkup(std::string text) { Show(std::move(text), true); }

void Label::Show(std::string text, bool hasMarkup) {
    Change(text_, std::move(text));
    Change(hasMarkup_, hasMarkup);
    Change(showsKey_, false);
}

void Label::SetKey(TextKey key, TextArguments arguments) {
    Change(key_, std::move(key));
    Change(arguments_, std::move(arguments));
    Change(hasMarkup_, true);
    Change(showsKey_, true);
    Change(text_, {});
}

std::string Label::Text() const {
    return showsKey_ && !key_.name.empty() ? Language::Translate(key_.name, arguments_) : text_;
}

void Label::SetSize(float size) { Change(size_, size); }
void Label::SetSmallestSize(float size) { Change(smallestSize_, size); }
void Label::SetLineSpacing(float spacing) { Change(lineSpacing_, spacing); }
void Label::SetWraps(bool wraps) { Change(wraps_, wraps); }
void Label::SetAlignment(const Alignment& alignment) { Change(alignment_, alignment); }
void Label::SetFont(std::shared_ptr<const Font> font) { Change(font_, std::move(font)); }

const std::shared_ptr<const ShapedText>& Label::Shaped() {
    if (!shaped_) {
        const StyledText text = hasMarkup_ ? ReadMarkup(Text()) : ReadPlain(Text());
        shaped_ = std::make_shared<const ShapedText>(Shape(text, font_ ? *font_ : *Language::GetFont()));
    }
    return shaped_;
}

// Sizes that are said for Latin letters, for those of the player's language.
float Label::Adapted(float size) const { return font_ ? size : size * Language::SizeFactor(); }

TextFormat Label::Format(float width) const {
    return {.size = Adapted(size_),
            .width = width,
            .wraps = wraps_,
            .lineSpacing = lineSpacing_,
            .side = alignment_.side.x};
}

const TextLayout& Label::Arranged() {
    const Vec2 room = Object().GetRectTransform().Size();
    if (!layout_ || room != room_) {
        room_ = room;
        shownGlyphs_.clear();
        const TextFormat format = Format(room.x);
        layout_ = smallestSize_ > 0 ? TextLayout::Fitted(Shaped(), format, Adapted(smallestSize_), room.y)
                                    : TextLayout(Shaped(), format);
    }
    return *layout_;
}

// Where the lines' left and top are zero.
Vec2 Label::LinesOrigin() {
    const Rect& rect = Object().GetRectTransform().Rect();
    const float height = Arranged().Extent().y;
    return {rect.min.x, rect.min.y + height + (rect.Size().y - height) * alignment_.side.y};
}

Rect Label::CaretAt(int offset) {
    const Rect caret = Arranged().CaretAt(offset);
    return {LinesOrigin() + caret.min, LinesOrigin() + caret.max};
}

int Label::OffsetAt(const Vec2& point) { return Arranged().OffsetAt(point - LinesOrigin()); }

const std::vector<Label::ShownGlyph>& Label::ShownGlyphs() {
    const TextLayout& layout = Arranged();
    if (!shownGlyphs_.empty()) return shownGlyphs_;
    for (std::size_t i = 0; i < layout.Positions().size(); ++i) {
        const ShapedText::Glyph& glyph = layout.Text().glyphs[i];
        const GlyphAtlas::Entry& image = GlyphAtlas::Instance().Get(*glyph.file, glyph.index);
        if (!image.page) continue;
        const Vec2 position = layout.Positions()[i] + glyph.offset * layout.Format().size;
        const float size = layout.Format().size * glyph.style.scale;
        shownGlyphs_.push_back(
            {&image, {position + image.area.min * size, position + image.area.max * size}, &glyph.style});
    }
    return shownGlyphs_;
}

void Label::Draw(Painter& painter) {
    // All outlines lie behind all letters.
    if (style_ == LabelStyle::Outline) DrawGlyphs(painter, true);
    DrawGlyphs(painter, false);
}

void Label::DrawGlyphs(Painter& painter, bool outlines) {
    const Material& material = GetMaterial() ? *GetMaterial() : *GlyphAtlas::Instance().GetMaterial();
    const Mat3x2 toWorld = To2D(Object().LocalToWorld());
    const Vec2 origin = LinesOrigin();
    const Color32 defaultColor = ToColor32(ColorOf({}, outlines));
    for (const ShownGlyph& glyph : ShownGlyphs()) {
        const Color32 color = glyph.style->color ? ToColor32(ColorOf(*glyph.style, outlines)) : defaultColor;
        const Vec2 part((glyph.style->bold ? BoldBody : Body) + (outlines ? Outline : Body), 0);
        SetQuad(painter.Quads(1, glyph.image->page, &material), toWorld,
                {origin + glyph.area.min, origin + glyph.area.max},
                {glyph.image->uv.min + part, glyph.image->uv.max + part}, color);
    }
}

// Tags choose a colour, but letters fade together with their label.
Color Label::ColorOf(const LetterStyle& style, bool outline) const {
    Color color = GetColor();
    if (style.color) color = {style.color->r, style.color->g, style.color->b, style.color->a * color.a};
    if (outline) color = {Ink.r, Ink.g, Ink.b, color.a};
    return Tinted(color);
}

Extent Label::Measure(int axis) {
    TextFormat format = Format(axis == 0 ? 0 : Object().GetRectTransform().Size().x);
    if (axis == 0) format.wraps = false;
    auto& known = measured_[axis];
    if (!known || known->room != format.width) {
        known = {format.width, TextLayout(Shaped(), format).Extent()[axis]};
    }
    return {0, known->length};
}

void Label::Fields(FieldReader& f) {
    Graphic::Fields(f);
    f("text", text_)("key", key_)("size", size_)("smallestSize", smallestSize_);
    f("lineSpacing", lineSpacing_)("wraps", wraps_)("align", alignment_)("font", font_)("style", style_);
}

}  // namespace Engine
