#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// Small values that stay from one run to the next: device options, switches, marks of what was shown. They stand in
// settings.xml among the player's files, where a change arrives within a few frames, and before the app pauses or ends.
// Main thread only.
class Settings {
public:
    // What there is under the key, if it is of the kind that is asked for.
    static std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0);
    static std::string GetText(std::string_view key, std::string_view otherwise = "");

    static void SetInt(std::string_view key, std::int32_t value);
    static void SetText(std::string_view key, std::string_view value);

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();

    struct State;
};

}  // namespace Engine
