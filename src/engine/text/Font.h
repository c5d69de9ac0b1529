#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/AssetFiles.h"

struct hb_language_impl_t;
struct UBreakIterator;

namespace Engine {

class FontFile;

// The fonts for a language: its own font file, others for characters that it lacks, and the language's rules for letter
// shapes and line breaks.
class Font {
public:
    static constexpr AssetFiles Files{"font", "fonts/", ""};
    // "latin", or "chinese zh-Hant" with the code of a language.
    static std::shared_ptr<Font> ReadAsset(const std::string& name);

    // The first font file that has the character.
    const FontFile& FindFile(char32_t character) const;
    const hb_language_impl_t* Language() const { return language_; }
    bool IsRightToLeft() const { return rightToLeft_; }

    // For each UTF-16 unit, whether a new line may start with it.
    std::vector<bool> LineStarts(const std::u16string& text) const;

private:
    explicit Font(std::string_view name);

    struct Close {
        void operator()(UBreakIterator* lineStarts) const;
    };

    std::vector<std::string> names_;              // of the files, in the order in which they are searched
    mutable std::vector<const FontFile*> files_;  // the ones loaded so far
    const hb_language_impl_t* language_;
    bool rightToLeft_;
    std::unique_ptr<UBreakIterator, Close> lineStarts_;
};

void ReadText(std::string_view text, std::shared_ptr<const Font>& font);

}  // namespace Engine
