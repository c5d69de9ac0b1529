#include "spells/EffectManager.h"

#include <algorithm>

#include "data/ResourcesPaths.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "framework/Logging.h"

namespace Qarn {

EffectManager::EffectManager() {
    ZothgridFileLoader::ParseFromResources(Constants::ResourcesPaths::EFFECT_FILE_PATH, *this);
}

void EffectManager::Parse(RowParams row) {
    // Rows that begin with one of the first three define no effect. The last is an effect that the game doesn't use.
    static constexpr std::string_view NoEffects[] = {"avec", "psys", "svec", "versus_smokecloud"};
    const std::string_view name = row[0];
    if (std::ranges::find(NoEffects, name) != std::end(NoEffects)) return;
    if (!effects_.Add(name)) Brimwick::Logging::LogErrorFormat("Duplicate effect data for effect name {0}", name);
}

}  // namespace Qarn
