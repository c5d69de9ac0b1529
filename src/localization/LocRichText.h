#pragma once

#include "framework/localization/BaseLocText.h"

namespace Qarn {

// Component with which the game's code changes a label's key and arguments, or temporarily shows another text.
class LocRichText final : public Brimwick::BaseLocText {
public:
    // Shows a text until the key or its arguments are set again, or the language changes.
    void SetRawText(const Engine::TextArgument& text) { TextComponent().SetMarkup(text.ToText()); }
};

}  // namespace Qarn
