#pragma once

#include "engine/templates/Template.h"

namespace Engine {
class SpriteRenderer;
}

namespace Qarn {

class BattlePointer;
class DeathRay;
class DefendIndicator;
class DragonView;
class Flash;
class Footmark;
class HazardIndicator;
class HeroIcon;
class LightningBolt;
class Rain;
class RangeCircle;
class ScmlEffect;
class ScmlSlugView;
class SpriteSlugView;
class TotemView;
class TowerView;
class TrapView;
class UnitView;
class WaveIndicator;
class WavePointer;

// What the controllers of a battle make as it goes on.
class BattlePrefabContainer final : public Engine::Component {
    template <class T>
    using TemplateOf = Engine::TemplateOf<T>;

public:
    const TemplateOf<UnitView>& UnitPrefab() const { return unitPrefab_; }
    const TemplateOf<TowerView>& TowerPrefab() const { return towerPrefab_; }
    const TemplateOf<ScmlSlugView>& ScmlSlugPrefab() const { return scmlSlugPrefab_; }
    const TemplateOf<SpriteSlugView>& SpriteSlugPrefab() const { return spriteSlugPrefab_; }
    const TemplateOf<WaveIndicator>& WaveIndicatorPrefab() const { return waveIndicatorPrefab_; }
    const TemplateOf<DefendIndicator>& DefendIndicatorPrefab() const { return defendIndicatorPrefab_; }
    const TemplateOf<HeroIcon>& HeroIconPrefab() const { return heroIconPrefab_; }
    const TemplateOf<WavePointer>& WavePointerPrefab() const { return wavePointerPrefab_; }
    const TemplateOf<RangeCircle>& RangeCirclePrefab() const { return rangeCirclePrefab_; }
    const TemplateOf<ScmlEffect>& ScmlEffectPrefab() const { return scmlEffectPrefab_; }
    const TemplateOf<Footmark>& FootmarkPrefab() const { return footmarkPrefab_; }
    const TemplateOf<LightningBolt>& LightningBoltPrefab() const { return lightningBoltPrefab_; }
    const TemplateOf<TrapView>& TrapPrefab() const { return trapPrefab_; }
    const TemplateOf<TotemView>& TotemPrefab() const { return totemPrefab_; }
    const TemplateOf<HazardIndicator>& HazardIndicatorPrefab() const { return hazardIndicatorPrefab_; }
    const TemplateOf<Flash>& FlashPrefab() const { return flashPrefab_; }
    const TemplateOf<DeathRay>& DeathRayPrefab() const { return deathRayPrefab_; }
    const TemplateOf<BattlePointer>& PointerPrefab() const { return pointerPrefab_; }
    const TemplateOf<Rain>& RainPrefab() const { return rainPrefab_; }
    const TemplateOf<DragonView>& DragonViewPrefab() const { return dragonViewPrefab_; }
    const TemplateOf<Engine::SpriteRenderer>& NightHaloPrefab() const { return nightHaloPrefab_; }

    void Fields(Engine::FieldReader& f) override;

private:
    TemplateOf<UnitView> unitPrefab_;
    TemplateOf<TowerView> towerPrefab_;
    TemplateOf<ScmlSlugView> scmlSlugPrefab_;
    TemplateOf<SpriteSlugView> spriteSlugPrefab_;
    TemplateOf<WaveIndicator> waveIndicatorPrefab_;
    TemplateOf<DefendIndicator> defendIndicatorPrefab_;
    TemplateOf<HeroIcon> heroIconPrefab_;
    TemplateOf<WavePointer> wavePointerPrefab_;
    TemplateOf<RangeCircle> rangeCirclePrefab_;
    TemplateOf<ScmlEffect> scmlEffectPrefab_;
    TemplateOf<Footmark> footmarkPrefab_;
    TemplateOf<LightningBolt> lightningBoltPrefab_;
    TemplateOf<TrapView> trapPrefab_;
    TemplateOf<TotemView> totemPrefab_;
    TemplateOf<HazardIndicator> hazardIndicatorPrefab_;
    TemplateOf<Flash> flashPrefab_;
    TemplateOf<DeathRay> deathRayPrefab_;
    TemplateOf<BattlePointer> pointerPrefab_;
    TemplateOf<Rain> rainPrefab_;
    TemplateOf<DragonView> dragonViewPrefab_;
    TemplateOf<Engine::SpriteRenderer> nightHaloPrefab_;
};

}  // namespace Qarn
