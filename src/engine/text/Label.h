#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/templates/TextKey.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextArgument.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/EditableText.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

class Font;

ENGINE_ENUM(LabelStyle, std::int32_t, Outline, Plain);

// Draws a text in the object's rectangle. Custom materials need a shader that reads glyphs like text.glsl.
class Label final : public Graphic, public Measurable, public EditableText {
public:
    // Shows a text without markup, such as a name that a player or the server has set.
    void SetText(std::string text) override;
    // Shows a text with markup tags. Only the game's own texts may have these.
    void SetMarkup(std::string text);
    // Shows a text in the player's language, which may have markup. Arguments replace its placeholders {0}, {1} ...
    void SetKey(TextKey key, TextArguments arguments = {});
    // The last arguments of SetKey, even if another text is shown now.
    const TextKey& Key() const { return key_; }
    const TextArguments& Arguments() const { return arguments_; }
    std::string Text() const;

    float Size() const { return size_; }
    void SetSize(float size);
    // If the text doesn't fit into the rectangle, its size is reduced down to this minimum. 0 keeps the size.
    float MinSize() const { return minSize_; }

    // Null uses the font of the player's language.
    void SetFont(std::shared_ptr<const Font> font);
    void SetStyle(LabelStyle style) { style_ = style; }

    const TextLayout& GetTextLayout();
    Rect CaretAt(int offset) override;
    int OffsetAt(const Vec2& point) override;

    void Draw(Painter& painter) override;
    SizeHint Measure(int axis) override;
    void Fields(FieldReader& f) override;

private:
    friend class Language;
    template <class T>
    void SetField(T& field, T value);
    void Refresh();
    void ShowText(std::string text, bool hasMarkup);
    const std::shared_ptr<const ShapedText>& Shaped();
    float ScaledForLanguage(float size) const;
    TextFormat Format(float width) const;  // for a rectangle of this width
    Vec2 LinesOrigin();

    struct PositionedGlyph {
        const GlyphAtlas::Entry* image;
        Rect area;  // relative to LinesOrigin
        const LetterStyle* style;
    };
    const std::vector<PositionedGlyph>& PositionedGlyphs();
    void DrawGlyphs(Painter& painter, bool outlines);
    Color ColorOf(const LetterStyle& style, bool outline) const;

    std::string text_;
    bool hasMarkup_ = true;  // default for texts in templates
    TextKey key_;
    TextArguments arguments_;
    bool showsKey_ = true;  // unless key_ is empty
    float size_ = 40, minSize_ = 0, lineSpacing_ = 1;
    bool wraps_ = true, balanced_ = false;
    Alignment alignment_;
    std::shared_ptr<const Font> font_;
    LabelStyle style_ = LabelStyle::Outline;

    std::shared_ptr<const ShapedText> shaped_;  // null after a change
    std::optional<TextLayout> layout_;
    Vec2 layoutSize_{0, 0};  // size of the rectangle for which layout_ was computed
    std::vector<PositionedGlyph> positionedGlyphs_;
    bool lacksGlyphs_ = false;  // the atlas adds some in the next frame

    // Cached results of Measure, because layouts call it often. For the height, `width` is the width of the rectangle.
    struct Measurement {
        float width, length;
    };
    std::optional<Measurement> measured_[2];  // for each axis; none after a change
};

}  // namespace Engine
