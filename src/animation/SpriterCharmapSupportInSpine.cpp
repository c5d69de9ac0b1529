/*
 * Applies character maps, which replace files of a project by others, to a figure. The search by
 * name and the pass over the default maps both end in ApplySkin, which logs replaced base files
 * before it hands the map to the figure.
 */
#include "animation/SpriterCharmapSupportInSpine.h"

#include <algorithm>

#include "engine/animation/Figure.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

void SpriterCharmapSupportInSpine::ApplySkin(Engine::Figure& skeleton, const Engine::ScmlCharacterMap* skin) {
    Logging::Assert(skin != nullptr);
    if (!skin) return;
    const auto& files = skeleton.Data()->Project().files;
    for (const auto& [from, to] : skin->files) {
        if (files[from].name.starts_with("base.")) {
            // A negative target stands for no file and can't be used as an index, so an empty name
            // is logged.
            Logging::LogFormat("MODIFYING BASE {0}", to < 0 ? "" : files[to].name);
        }
    }
    skeleton.ApplySkin(*skin);
}

bool SpriterCharmapSupportInSpine::ApplySkinByName(Engine::Figure& skeleton, std::string_view skinName) {
    const auto& skins = skeleton.Data()->Entity().characterMaps;
    const auto skin = std::ranges::find(skins, skinName, &Engine::ScmlCharacterMap::name);
    if (skin == skins.end()) return false;
    ApplySkin(skeleton, &*skin);
    return true;
}

void SpriterCharmapSupportInSpine::ApplyDefaultGeneratedSkins(Engine::Figure& skeleton) {
    // Goes in the order of the entity's list, which decides the winner if two default maps replace
    // the same file.
    for (const Engine::ScmlCharacterMap& skin : skeleton.Data()->Entity().characterMaps) {
        if (skin.name.starts_with("default_generated_")) ApplySkin(skeleton, &skin);
    }
}

}  // namespace Qarn
