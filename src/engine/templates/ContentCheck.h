#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Reads every template, scene and clip of the content folder, also those that nothing uses, and tells what is wrong in
// them.
struct ContentCheck {
    std::function<bool(std::string_view key)> hasText;  // whether the language tables have a text

    // Each fault once: "content/templates/ui/Yes.xml:12: ..."
    std::vector<std::string> Run() const;
};

}  // namespace Engine
