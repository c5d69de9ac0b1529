#pragma once

#include <string>

namespace Engine {

// What the game runs on, for reports to the support.
struct Device {
    std::string system;  // with its version: "Linux 6.1.0"
    std::string model;   // or at least its processor
    std::string type;    // "Handheld" or "Desktop"

    static Device Current();
};

}  // namespace Engine
