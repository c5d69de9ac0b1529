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

// Shows a text in an object's rectangle. A material of its own needs a shader that reads glyphs as text.glsl does.
class Label final : public Graphic, public Measured, public EditableText {
public:
    // As it is: for whatever a player or the server wrote.
    void SetText(std::string text) override;
    // With tags, which only the game's own texts may have.
    void SetMarkup(std::string text);
    // From the player's language, with tags. Arguments fill its places: {0}, {1} ...
    void SetKey(TextKey key, TextArguments arguments = {});
    // What SetKey was last given, also while another text is shown.
    const TextKey& Key() const { return key_; }
    const TextArguments& Arguments() const { return arguments_; }
    std::string Text() const;

    float Size() const { return size_; }
    void SetSize(float size);
    // A text that doesn't fit is shown smaller, down to this size; zero keeps its size.
    float SmallestSize() const { return smallestSize_; }
    void SetSmallestSize(float size);
    float LineSpacing() const { return lineSpacing_; }
    void SetLineSpacing(float spacing);  // times the usual
    void SetWraps(bool wraps);
    void SetAlignment(const Alignment& alignment);

    // None is that of the player's language.
    void SetFont(std::shared_ptr<const Font> font);
    void SetStyle(LabelStyle style) { style_ = style; }

    const TextLayout& Arranged();
    Rect CaretAt(int offset) override;
    int OffsetAt(const Vec2& point) override;

    void Draw(Painter& painter) override;
    Extent Measure(int axis) override;
    void Fields(FieldReader& f) override;

private:
    friend class Language;
    template <class T>
    void Change(T& field, T value);
    void Refresh();
    void Show(std::string text, bool hasMarkup);
    const std::shared_ptr<const ShapedText>& Shaped();
    float Adapted(float size) const;
    TextFormat Format(float width) const;
    Vec2 LinesOrigin();

    struct ShownGlyph {
        const GlyphAtlas::Entry* image;
        Rect area;  // seen from the origin of the lines
        const LetterStyle* style;
    };
    const std::vector<ShownGlyph>& ShownGlyphs();
    void DrawGlyphs(Painter& painter, bool outlines);
    Color ColorOf(const LetterStyle& style, bool outline) const;

    std::string text_;
    bool hasMarkup_ = true;  // templates are the game's own
    TextKey key_;
    TextArguments arguments_;
    bool showsKey_ = true;  // if there is one
    float size_ = 40, smallestSize_ = 0, lineSpacing_ = 1;
    bool wraps_ = true;
    Alignment alignment_;
    std::shared_ptr<const Font> font_;
    LabelStyle style_ = LabelStyle::Outline;

    std::shared_ptr<const ShapedText> shaped_;  // none if something has changed
    std::optional<TextLayout> layout_;
    Vec2 room_{0, 0};  // that the lines were made for
    std::vector<ShownGlyph> shownGlyphs_;

    // A layout asks for both again and again, whenever something in it has changed.
    struct KnownLength {
        float room, length;
    };
    std::optional<KnownLength> measured_[2];  // of its width and height; none if something has changed
};

}  // namespace Engine
