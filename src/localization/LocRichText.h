#pragma once

#include "framework/localization/BaseLocText.h"

namespace Qarn {

// Lets the game's code change the key of a label and what fills its places, or show another text for a while.
class LocRichText final : public Brimwick::BaseLocText {
public:
    // Until the key or its arguments are set again, or the language changes.
    void SetRawText(const Engine::TextArgument& text) { TextComponent().SetMarkup(text.ToText()); }
};

}  // namespace Qarn
