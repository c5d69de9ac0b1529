#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Checks all templates, scenes and clips of the content folder, including unused ones, for errors.
struct ContentCheck {
    std::function<bool(std::string_view key)> hasText;  // whether the language tables have a text with this key

    // Returns each error once: "content/templates/ui/Yes.xml:12: ..."
    std::vector<std::string> Run() const;
};

}  // namespace Engine
