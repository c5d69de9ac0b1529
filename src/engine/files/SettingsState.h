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

struct Settings::State : AppState<Settings::State> {
    State();
    ~State() { SaveNow(); }

    // Begins to write what changed, on another thread; while that lasts, further changes gather.
    void SaveSoon();
    // Returns when all is written.
    void SaveNow();

    using Value = std::variant<std::int32_t, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;
    // None if there is no such value, or one of the other kind.
    template <class T>
    const T* Find(std::string_view key) const {
        const auto found = values.find(key);
        return found == values.end() ? nullptr : std::get_if<T>(&found->second);
    }
    void Set(std::string_view key, Value value);

    void BeginWrite();
    void AwaitWrite();

    Values values;
    bool changed = false;     // since the last write began
    std::future<void> write;  // the one under way
    bool writeFailed = false;
};

}  // namespace Engine
