/*
 * Describes the device from what the system reports: uname gives name and release, and the
 * platform name decides the type.
 */
#include "engine/platform/Device.h"

#include <SDL_platform.h>
#include <sys/utsname.h>

#include <fstream>
#include <string_view>

namespace Engine {

Device Device::Current() {
    utsname system{};
    uname(&system);
    std::string model;
    // If this file can't be read, as on systems other than Linux, model stays empty and the
    // processor from uname replaces it.
    std::getline(std::ifstream("/sys/class/dmi/id/product_name"), model);
    const std::string_view platform = SDL_GetPlatform();
    const bool isHandheld = platform == "Android" || platform == "iOS";
    return {.system = std::string(system.sysname) + ' ' + system.release,
            .model = model.empty() ? system.machine : model,
            .type = isHandheld ? "Handheld" : "Desktop"};
}

}  // namespace Engine
