#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/base/Format.h"

namespace Brimwick {

// Where a component on the screen gets its texts in the player's language. Each has one of its own.
class ILocalizer {
public:
    virtual ~ILocalizer() = default;

    virtual std::string GetLocalizedText(std::string_view key,
                                         std::span<const Engine::FormatArgument> arguments = {}) const = 0;

    Engine::Event<> OnLanguageChanged;
};

}  // namespace Brimwick
