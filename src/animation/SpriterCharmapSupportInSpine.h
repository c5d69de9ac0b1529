#pragma once

#include <string_view>

namespace Engine {
class Figure;
struct ScmlCharacterMap;
}  // namespace Engine

namespace Qarn {

// Character maps for figures that draw all of their parts at once. Those put on later lie over the earlier ones.
class SpriterCharmapSupportInSpine {
public:
    static void ApplySkin(Engine::Figure& skeleton, const Engine::ScmlCharacterMap* skin);
    // False if the figure has no such map.
    static bool ApplySkinByName(Engine::Figure& skeleton, std::string_view skinName);
    // Those that each figure wears from the beginning.
    static void ApplyDefaultGeneratedSkins(Engine::Figure& skeleton);
};

}  // namespace Qarn
