/*
 * Turns a text, with or without markup, into UTF-16 units that each have a style and the byte
 * offset they came from. For markup, FindTags first collects the valid, paired tags in text order.
 * ReadMarkup then walks through them, lets the Reader add the text between them, and works out the
 * style anew after each. Rejected tags aren't in that list, so their characters are read like any
 * other text.
 */
#include "engine/text/Markup.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "engine/base/Names.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Engine {

namespace {

constexpr int SpacesPerTab = 4;

// Applies a tag to a style. False if its value is invalid.
using Apply = bool (*)(std::string_view value, LetterStyle& style);

struct TagKind {
    std::string_view name;
    Apply apply;
};

constexpr TagKind Kinds[] = {
    {"color",
     [](std::string_view value, LetterStyle& style) {
         style.color = ParseColor(value);
         return style.color.has_value();
     }},
    {"size",
     [](std::string_view value, LetterStyle& style) {
         if (!value.ends_with('%')) return false;
         const auto percent = ParseNumber<float>(value.substr(0, value.size() - 1));
         // A number that can't be read becomes 0, which the next line rejects along with zero and
         // negative sizes. 150% gives 1.5.
         style.scale = percent.value_or(0) / 100;
         return style.scale > 0;
     }},
    {"b",
     [](std::string_view value, LetterStyle& style) {
         style.bold = true;
         return value.empty();
     }},
};
constexpr std::string_view LineBreak = "<br>";

struct Tag {
    std::size_t start, end;
    const TagKind* kind = nullptr;  // null for a line break
    std::string_view value = {};
    bool closes = false;
    bool hasPartner = false;
};

std::optional<Tag> ReadTag(std::string_view text, std::size_t start) {
    const std::size_t end = text.find('>', start);
    if (end == std::string_view::npos) return std::nullopt;
    Tag tag{.start = start, .end = end + 1};
    // A line break keeps a null kind, so it needs no partner.
    if (text.substr(start, tag.end - start) == LineBreak) return tag;

    std::string_view inside = text.substr(start + 1, end - start - 1);
    tag.closes = inside.starts_with('/');
    if (tag.closes) inside.remove_prefix(1);
    const auto [name, value] = SplitOnce(inside, '=');
    tag.value = value;
    tag.kind = std::find_if(std::begin(Kinds), std::end(Kinds), [&](auto& kind) { return kind.name == name; });
    if (tag.kind == std::end(Kinds)) return std::nullopt;
    LetterStyle ignored;
    // A closing tag must be the bare name, without a value. An opening tag is applied to a
    // throwaway style, just to learn whether its value is valid.
    const bool valid = tag.closes ? inside == name : tag.kind->apply(value, ignored);
    return valid ? std::optional(tag) : std::nullopt;
}

// Arabic texts have the closing tag of a colour before the opening one.
bool CanClose(const Tag& tag) { return tag.closes || (tag.kind && tag.kind->name == "color"); }

// If the closing tag comes first, the two swap roles and values. The earlier position then opens
// the colour and the later one closes it, so ReadMarkup needs no special case.
void Pair(Tag& first, Tag& second) {
    first.hasPartner = second.hasPartner = true;
    if (!first.closes) return;
    std::swap(first.closes, second.closes);
    std::swap(first.value, second.value);
}

std::vector<Tag> FindTags(std::string_view text) {
    std::vector<Tag> tags;
    // The search goes on right after each '<' instead of after the tag, so a stray '<' doesn't
    // hide a tag that follows it.
    for (std::size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at + 1)) {
        auto tag = ReadTag(text, at);
        if (!tag) continue;
        // Searching backwards finds the nearest unpaired tag, so tags of the same kind can be
        // nested.
        const auto partner = std::find_if(tags.rbegin(), tags.rend(), [&](const Tag& other) {
            return other.kind == tag->kind && other.closes != tag->closes && !other.hasPartner;
        });
        if (partner != tags.rend() && CanClose(*tag)) Pair(*partner, *tag);
        tags.push_back(*tag);
    }
    std::erase_if(tags, [](const Tag& tag) { return tag.kind && !tag.hasPartner; });
    return tags;
}

class Reader {
public:
    explicit Reader(std::string_view text) : text_(text) {}

    void ReadUntil(std::size_t end) {
        while (at_ < end) {
            std::string_view rest = text_.substr(at_);
            const char32_t character = TakeCharacter(rest);
            if (character == '\t') {
                for (int i = 0; i < SpacesPerTab; ++i) Add(' ');
            } else if (character >= ' ' || character == '\n') {
                Add(character);
            }
            // Moves on only after adding, so that all units of a character, such as the four
            // spaces of a tab, get the offset of its first byte.
            at_ = text_.size() - rest.size();
        }
    }
    void BreakLine() { Add('\n'); }
    void SkipTo(std::size_t offset) { at_ = offset; }
    void SetStyle(const LetterStyle& style) { style_ = style; }

    StyledText Finish() {
        ReadUntil(text_.size());
        // One more offset than units, for the end of the text.
        styled_.offsets.push_back(static_cast<int>(text_.size()));
        return std::move(styled_);
    }

private:
    void Add(char32_t character) {
        // Characters beyond 16 bits need two units: 0x1F600 becomes 0xD83D and 0xDE00.
        if (character > 0xFFFF) {
            AddUnit(static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10)));
            character = 0xDC00 + (character & 0x3FF);
        }
        AddUnit(static_cast<char16_t>(character));
    }
    void AddUnit(char16_t unit) {
        styled_.units.push_back(unit);
        styled_.offsets.push_back(static_cast<int>(at_));
        styled_.styles.push_back(style_);
    }

    std::string_view text_;
    std::size_t at_ = 0;
    LetterStyle style_;
    StyledText styled_;
};

}  // namespace

StyledText ReadPlain(std::string_view text) { return Reader(text).Finish(); }

StyledText ReadMarkup(std::string_view text) {
    Reader reader(text);
    std::vector<Tag> open;
    for (const Tag& tag : FindTags(text)) {
        reader.ReadUntil(tag.start);
        if (!tag.kind) {
            reader.BreakLine();
        } else if (tag.closes) {
            const auto partner =
                std::find_if(open.rbegin(), open.rend(), [&](auto& other) { return other.kind == tag.kind; });
            // The partner exists, because FindTags keeps a closing tag only if its own opening tag
            // is before it. The expression converts the reverse iterator to a forward one to the
            // same element.
            open.erase(std::next(partner).base());
        } else {
            open.push_back(tag);
        }
        // Starts from the default and applies the open tags in order, so inner ones win. Sizes
        // replace each other instead of multiplying: 50% inside 150% gives 0.5.
        LetterStyle style;
        for (const Tag& other : open) other.kind->apply(other.value, style);
        reader.SetStyle(style);
        reader.SkipTo(tag.end);
    }
    return reader.Finish();
}

// Tags can't contain control characters, and these aren't shown.
std::string EscapeMarkup(std::string_view text) { return Replace(text, "<", "<\x01"); }

}  // namespace Engine
