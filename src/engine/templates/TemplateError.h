#pragma once

#include <stdexcept>

namespace Engine {

// Says what is wrong with a template or scene, a line for each fault: "content/templates/ui/Yes.xml:12: ...".
struct TemplateError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

}  // namespace Engine
