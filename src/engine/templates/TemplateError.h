#pragma once

#include <stdexcept>

namespace Engine {

// Thrown for files with errors. The message has a line for each error: "content/templates/ui/Yes.xml:12: ...".
struct TemplateError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

}  // namespace Engine
