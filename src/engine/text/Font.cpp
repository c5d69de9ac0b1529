/*
 * Picks a font file for each character and finds the places where lines may break. A font starts
 * with its own file and loads the fallback files one after another, when a character is missing in
 * all files before them. The language code in its name selects the rules for shaping, direction
 * and line breaks.
 */
#include "engine/text/Font.h"

#include <hb.h>
#include <unicode/ubrk.h>
#include <unicode/uloc.h>

#include <stdexcept>

#include "engine/base/Names.h"
#include "engine/files/Assets.h"
#include "engine/text/FontFile.h"

namespace Engine {

namespace {

// Fonts for characters that a language's own font lacks. The Chinese one has the most characters, and is the largest
// file.
constexpr const char* FallbackFonts[] = {"latin", "arabic", "thai", "korean", "chinese", "emoji"};

// Complete syllables only. They all fit into a single UTF-16 unit.
bool IsHangul(char16_t unit) { return unit >= 0xAC00 && unit <= 0xD7A3; }

}  // namespace

std::shared_ptr<Font> Font::ReadAsset(const std::string& name) {
    const bool exists = Assets::Find<FontFile>(SplitOnce(name, ' ').first) != nullptr;
    return exists ? std::shared_ptr<Font>(new Font(name)) : nullptr;
}

Font::Font(std::string_view name) {
    const auto [file, code] = SplitOnce(name, ' ');
    names_.assign(1, std::string(file));
    names_.insert(names_.end(), std::begin(FallbackFonts), std::end(FallbackFonts));
    // Loaded at once, so that FindFile has a file to return even if none has the character.
    files_.push_back(Assets::Require<FontFile>(names_.front()).get());

    const std::string language(code);
    language_ = hb_language_from_string(language.c_str(), -1);
    rightToLeft_ = uloc_isRightToLeft(language.c_str());
    UErrorCode error = U_ZERO_ERROR;
    // Lines in Japanese break only between phrases.
    lineStarts_.reset(ubrk_open(UBRK_LINE, (language + "@lw=phrase").c_str(), nullptr, 0, &error));
    // Warnings, such as one about falling back to default rules, don't count as failures.
    if (U_FAILURE(error)) throw std::runtime_error("there are no rules for line breaks");
}

void Font::Close::operator()(UBreakIterator* lineStarts) const { ubrk_close(lineStarts); }

const FontFile& Font::FindFile(char32_t character) const {
    for (std::size_t i = 0; i < names_.size(); ++i) {
        // Files are loaded in the order of names_, so i never exceeds the number of loaded ones.
        if (i == files_.size()) files_.push_back(Assets::Require<FontFile>(names_[i]).get());
        if (files_[i]->Has(character)) return *files_[i];
    }
    return *files_.front();
}

// Moves the shared iterator although it is const, so two threads must not call it on the same
// font.
std::vector<bool> Font::LineStarts(const std::u16string& text) const {
    std::vector<bool> starts(text.size());
    UErrorCode error = U_ZERO_ERROR;
    ubrk_setText(lineStarts_.get(), text.data(), static_cast<int>(text.size()), &error);
    for (int offset = ubrk_next(lineStarts_.get()); offset != UBRK_DONE; offset = ubrk_next(lineStarts_.get())) {
        // The end of the text is also reported as a break, but has no element in the result.
        if (offset == static_cast<int>(text.size())) break;
        // Korean allows breaks between any letters, but whole words are easier to read.
        starts[offset] = !IsHangul(text[offset - 1]) || !IsHangul(text[offset]);
    }
    return starts;
}

void ReadText(std::string_view text, std::shared_ptr<const Font>& font) { font = Assets::Require<Font>(text); }

}  // namespace Engine
