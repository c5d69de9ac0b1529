#include "spells/effects/EffectManager.h"

#include "data/ResourcesPaths.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "framework/Logging.h"

namespace Qarn {

EffectManager::EffectManager(const EffectTemplateCollection* templates) : templates_(templates) {
    ZothgridFileLoader::ParseFromResources(Constants::ResourcesPaths::EFFECT_FILE_PATH, *this);
}

void EffectManager::Parse(RowParams row) {
    const std::string_view name = row[0];
    if (name == "svec") return soundVector_.Insert(row);
    // Rows of older files that define no effect, and an effect that the game doesn't use.
    if (name == "avec" || name == "psys" || name == "versus_smokecloud") return;
    if (HasEffectData(name)) {
        return Brimwick::Logging::LogErrorFormat("Duplicate effect data for effect name {0}", name);
    }
    effects_.Add(std::string(name), EffectData(row, templates_));
}

}  // namespace Qarn
