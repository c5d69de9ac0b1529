#include "engine/text/TextArgument.h"

#include <unicode/ubidi.h>

namespace Engine {

FormatArgument TextArgument::AmongRightToLeft() const {
    const std::string text = ToText();
    const std::u16string units = ReadMarkup(text).units;
    const bool hasDirection = ubidi_getBaseDirection(units.data(), static_cast<int>(units.size())) == UBIDI_LTR;
    return hasDirection ? "\u2066" + text + "\u2069" : FormatArgument(*this);  // an isolate
}

}  // namespace Engine
