#pragma once

#include <cstdint>
#include <functional>
#include <future>
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/AppState.h"
#include "engine/files/Settings.h"

namespace Engine {

// What Settings keeps while an app runs.
struct Settings::State : AppState<Settings::State> {
    State();
    ~State() { SaveNow(); }

    // Starts writing changes on another thread. Changes during a write are saved with the next one.
    void SaveSoon();
    // Saves all changes before it returns.
    void SaveNow();

    using Value = std::variant<std::int32_t, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;
    // Null if there is no such value, or if it has another type.
    template <class T>
    const T* Find(std::string_view key) const {
        const auto found = values.find(key);
        return found == values.end() ? nullptr : std::get_if<T>(&found->second);
    }
    void Set(std::string_view key, Value value);

    void StartWrite();
    void AwaitWrite();

    Values values;
    bool changed = false;     // since the start of the last write
    std::future<void> write;  // the current write
    bool writeFailed = false;
};

}  // namespace Engine
