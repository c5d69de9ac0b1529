/*
 * Hashes texts and examines them character by character. Both loops take characters off the front
 * of their own view, so the caller's text stays unchanged.
 */
#include "shell/utils/StringExtensions.h"

#include <unicode/uchar.h>

#include "engine/base/Hash.h"
#include "engine/base/Text.h"

namespace Qarn {

std::string StringExtensions::ToMD5(std::string_view text) { return Engine::ToUpper(Engine::ToHex(Engine::Md5(text))); }

std::string StringExtensions::RemoveUTF16(std::string_view text) {
    constexpr char32_t FirstWithSurrogatePair = 0x10000;
    std::string kept;
    while (!text.empty()) {
        const char32_t character = Engine::TakeCharacter(text);
        // Keeps U+20AC, for example, but drops U+1F600.
        if (character < FirstWithSurrogatePair) Engine::AppendCharacter(kept, character);
    }
    return kept;
}

bool StringExtensions::IsVisible(std::string_view text) {
    // Separators, marks, control and format characters. A text of only these, or an empty one,
    // isn't visible.
    constexpr std::uint32_t Invisible = U_GC_Z_MASK | U_GC_M_MASK | U_GC_CC_MASK | U_GC_CF_MASK;
    while (!text.empty()) {
        if (!(U_GET_GC_MASK(static_cast<UChar32>(Engine::TakeCharacter(text))) & Invisible)) return true;
    }
    return false;
}

}  // namespace Qarn
