#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// Small values that are saved between runs: device options, or whether something was shown already. They are stored in
// settings.xml among the player's files. Changes are written within a few frames, and before the app is paused or ends.
// Main thread only.
class Settings {
public:
    // The value, or the default if there is none or it has another type.
    static std::int32_t GetInt(std::string_view key, std::int32_t defaultValue = 0);
    static std::string GetText(std::string_view key, std::string_view defaultValue = "");

    static void SetInt(std::string_view key, std::int32_t value);
    static void SetText(std::string_view key, std::string_view value);

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);

    struct State;
};

}  // namespace Engine
