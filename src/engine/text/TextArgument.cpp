/*
 * Puts isolating characters around an argument if its first letter with a direction, ignoring
 * tags, runs against the text; one without such letters, like a number, stays unchanged.
 */
#include "engine/text/TextArgument.h"

#include <unicode/ubidi.h>

namespace Engine {

FormatArgument TextArgument::Isolated(bool rightToLeft) const {
    const std::string text = ToText();
    const std::u16string units = ReadMarkup(text).units;
    const UBiDiDirection own = ubidi_getBaseDirection(units.data(), static_cast<int>(units.size()));
    const bool isOpposite = own == (rightToLeft ? UBIDI_LTR : UBIDI_RTL);
    return isOpposite ? "\u2068" + text + "\u2069" : FormatArgument(*this);  // the characters that isolate it
}

}  // namespace Engine
