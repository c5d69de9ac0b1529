#include "engine/text/TextArgument.h"

#include <unicode/ubidi.h>

namespace Engine {

FormatArgument TextArgument::Among(bool rightToLeft) const {
    const std::string text = ToText();
    const std::u16string units = ReadMarkup(text).units;
    const UBiDiDirection own = ubidi_getBaseDirection(units.data(), static_cast<int>(units.size()));
    const bool isStrange = own == (rightToLeft ? UBIDI_LTR : UBIDI_RTL);
    return isStrange ? "\u2068" + text + "\u2069" : FormatArgument(*this);  // which isolate it
}

}  // namespace Engine
