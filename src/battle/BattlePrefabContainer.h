/*
 * Gathers the prefabs of a battle in one component, each as a typed member that is tied to the
 * container and to a string key.
 */
#pragma once

#include "shell/PrefabContainer.h"

namespace Engine {
class SpriteRenderer;
}

namespace Qarn {

// Declarations are enough for the template arguments here, so this header doesn't have to include
// those of the classes.
class BattlePointer;
class DeathRay;
class DefendIndicator;
class Footmark;
class LightningBolt;
class Rain;
class RangeCircle;
class ScmlEffect;
class ScmlSlugView;
class SpellFigure;
class SpriteSlugView;
class TowerView;
class UnitView;
class WaveIndicator;

// Component with the prefabs that are instantiated during a battle.
class BattlePrefabContainer final : public PrefabContainer {
public:
    // The base class is constructed before the members, so the PrefabContainer part of *this
    // exists when a Prefab receives it. The strings are independent of the member names: renaming
    // a member doesn't change its key.
    Prefab<UnitView> UnitPrefab{*this, "unitPrefab"};
    Prefab<TowerView> TowerPrefab{*this, "towerPrefab"};
    Prefab<ScmlSlugView> ScmlSlugPrefab{*this, "scmlSlugPrefab"};
    Prefab<SpriteSlugView> SpriteSlugPrefab{*this, "spriteSlugPrefab"};
    Prefab<WaveIndicator> WaveIndicatorPrefab{*this, "waveIndicatorPrefab"};
    Prefab<DefendIndicator> DefendIndicatorPrefab{*this, "defendIndicatorPrefab"};
    Prefab<RangeCircle> RangeCirclePrefab{*this, "rangeCirclePrefab"};
    Prefab<ScmlEffect> ScmlEffectPrefab{*this, "scmlEffectPrefab"};
    Prefab<Footmark> FootmarkPrefab{*this, "footmarkPrefab"};
    Prefab<LightningBolt> LightningBoltPrefab{*this, "lightningBoltPrefab"};
    Prefab<SpellFigure> SpellFigurePrefab{*this, "spellFigurePrefab"};
    Prefab<DeathRay> DeathRayPrefab{*this, "deathRayPrefab"};
    Prefab<BattlePointer> PointerPrefab{*this, "pointerPrefab"};
    Prefab<Rain> RainPrefab{*this, "rainPrefab"};
    Prefab<Engine::SpriteRenderer> NightHaloPrefab{*this, "nightHaloPrefab"};
};

}  // namespace Qarn
