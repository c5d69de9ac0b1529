/*
 * Keeps the language that the player chose as text in the engine's settings, and reads it back as
 * an optional value.
 */
#pragma once

#include <optional>

#include "data/json/StringEnumMapper.h"
#include "engine/files/Settings.h"
#include "localization/GameLanguage.h"

namespace Qarn {

// Settings of the player that override those of the device.
class PlayerSettings {
public:
    // Both functions below must use this exact text: with another spelling, languages stored
    // earlier would no longer be found.
    static constexpr const char* OVERRIDE_LANGUAGE_KEY = "Qarn.PlayerSettings.OverrideLanguge";

    static std::optional<GameLanguage> TryGetOverrideLanguage() {
        if (!Engine::Settings::Has(OVERRIDE_LANGUAGE_KEY)) return std::nullopt;
        return StringEnumMapper::TryParseEnumString<GameLanguage>(Engine::Settings::GetText(OVERRIDE_LANGUAGE_KEY));
    }
    static void SetOverrideLanguage(GameLanguage language) {
        Engine::Settings::SetText(OVERRIDE_LANGUAGE_KEY, StringEnumMapper::GetEnumString(language));
    }
};

}  // namespace Qarn
