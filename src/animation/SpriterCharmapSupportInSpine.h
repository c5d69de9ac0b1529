#pragma once

#include <string_view>

namespace Engine {
class Figure;
struct ScmlCharacterMap;
}  // namespace Engine

namespace Qarn {

// Applies character maps to skeletons. Later ones take precedence over earlier ones.
class SpriterCharmapSupportInSpine {
public:
    static void ApplySkin(Engine::Figure& skeleton, const Engine::ScmlCharacterMap* skin);
    // Returns false if the figure has no such character map.
    static bool ApplySkinByName(Engine::Figure& skeleton, std::string_view skinName);
    // Applies the character maps that are active from the start.
    static void ApplyDefaultGeneratedSkins(Engine::Figure& skeleton);
};

}  // namespace Qarn
