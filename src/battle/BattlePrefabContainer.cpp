#include "battle/BattlePrefabContainer.h"

#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(BattlePrefabContainer);

void BattlePrefabContainer::Fields(Engine::FieldReader& f) {
    // The classes of their roots matter to those who use them.
    const auto prefab = [&f](std::string_view name, Engine::Template& field) { f(name, field); };
    prefab("unitPrefab", unitPrefab_);
    prefab("towerPrefab", towerPrefab_);
    prefab("scmlSlugPrefab", scmlSlugPrefab_);
    prefab("spriteSlugPrefab", spriteSlugPrefab_);
    prefab("waveIndicatorPrefab", waveIndicatorPrefab_);
    prefab("defendIndicatorPrefab", defendIndicatorPrefab_);
    prefab("heroIconPrefab", heroIconPrefab_);
    prefab("wavePointerPrefab", wavePointerPrefab_);
    prefab("rangeCirclePrefab", rangeCirclePrefab_);
    prefab("scmlEffectPrefab", scmlEffectPrefab_);
    prefab("footmarkPrefab", footmarkPrefab_);
    prefab("lightningBoltPrefab", lightningBoltPrefab_);
    prefab("trapPrefab", trapPrefab_);
    prefab("totemPrefab", totemPrefab_);
    prefab("hazardIndicatorPrefab", hazardIndicatorPrefab_);
    prefab("flashPrefab", flashPrefab_);
    prefab("deathRayPrefab", deathRayPrefab_);
    prefab("pointerPrefab", pointerPrefab_);
    prefab("rainPrefab", rainPrefab_);
    prefab("dragonViewPrefab", dragonViewPrefab_);
    prefab("nightHaloPrefab", nightHaloPrefab_);
}

}  // namespace Qarn
