#pragma once

#include <concepts>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Format.h"
#include "engine/text/Markup.h"

namespace Engine {

// An argument for a text in the player's language. Strings are escaped, so that tags in a player's name are shown as
// text; only Markup may contain tags.
class TextArgument : public FormatArgument {
public:
    template <class Value>
        requires(std::constructible_from<FormatArgument, const Value&> && !std::derived_from<Value, FormatArgument>)
    TextArgument(const Value& value) : FormatArgument(Shown(value)) {}
    TextArgument(Markup markup) : FormatArgument(std::move(markup.text)) {}

    // For use in a text of the given direction: isolates an argument of the other direction, which would change the
    // order of the words around it.
    FormatArgument Isolated(bool rightToLeft) const;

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
