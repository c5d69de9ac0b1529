#pragma once

#include <concepts>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Format.h"
#include "engine/text/Markup.h"

namespace Engine {

// What fills a place in a text of the player's language. Texts are shown as they are, whatever a player has written in
// them; only Markup may hold tags.
class TextArgument : public FormatArgument {
public:
    template <class Value>
    requires(std::constructible_from<FormatArgument, const Value&> && !std::derived_from<Value, FormatArgument>)
        TextArgument(const Value& value)
        : FormatArgument(Shown(value)) {}
    TextArgument(Markup markup) : FormatArgument(std::move(markup.text)) {}

    // For a text that runs in one direction: a name that runs in the other mustn't pull along the signs and numbers
    // beside it, or the whole text.
    FormatArgument Among(bool rightToLeft) const;

private:
    static decltype(auto) Shown(const auto& value) {
        if constexpr (std::convertible_to<decltype(value), std::string_view>) {
            return EscapeMarkup(value);
        } else {
            return value;
        }
    }
};

using TextArguments = std::vector<TextArgument>;

}  // namespace Engine
