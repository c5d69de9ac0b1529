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

// What a language is written with: the letters of one font, those that it lacks from the others, and the language's own
// rules about their shapes and where lines may end.
class Font {
public:
    static constexpr AssetFiles Files{"font", "fonts/", ""};
    // "latin", or "chinese zh-Hant" with the code of the language.
    static std::shared_ptr<Font> ReadAsset(const std::string& name);

    const FontFile& FileWith(char32_t character) const;
    const hb_language_impl_t* Language() const { return language_; }
    bool IsRightToLeft() const { return rightToLeft_; }

    // For each unit, whether a line may begin with it.
    std::vector<bool> LineStarts(const std::u16string& text) const;

private:
    explicit Font(std::string_view name);

    struct Close {
        void operator()(UBreakIterator* lineStarts) const;
    };

    std::vector<std::string> names_;              // of the files, in the order in which they are asked
    mutable std::vector<const FontFile*> files_;  // the first of them, as far as they were needed
    const hb_language_impl_t* language_;
    bool rightToLeft_;
    std::unique_ptr<UBreakIterator, Close> lineStarts_;
};

void ReadText(std::string_view text, std::shared_ptr<const Font>& font);

}  // namespace Engine
