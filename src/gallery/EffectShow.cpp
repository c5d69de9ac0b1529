/*
 * Plays the effects of the effect manager again and again, each on its own unit in a grid.
 * ShowFirst waits for the configuration, connects the toggle and calls ShowByNight, which loads a
 * level for day or night, starts a fight and fills acts_ with pairs of effect and unit. OnUpdate
 * counts down and replays all pairs. The units belong to the fight of the loaded level, so acts_
 * must be refilled whenever the level changes.
 */
#include "gallery/EffectShow.h"

#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitsController.h"
#include "battle/units/views/UnitView.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/LevelData.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/GameManager.h"
#include "spells/effects/EffectManager.h"

namespace Gallery {

using namespace Qarn;
using Engine::Vec2;

ENGINE_COMPONENT(EffectShow);

void EffectShow::OnStart() { StartRoutine(ShowFirst()); }

Engine::Routine EffectShow::ShowFirst() {
    co_await GameManager::Instance()->ConfigurationLoaded();
    night_->Changed.Add(this, &EffectShow::ShowByNight);
    ShowByNight(false);
}

void EffectShow::ShowByNight(bool isNight) {
    const std::string unit = "mino/grunt";
    const auto location = std::make_shared<TestBattleLocation>(isNight ? "level/arena_lanterns" : "level/first_steps");
    FightController& fight = *FightController::Instance();
    fight.InitAndRenderLevel(LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle), location, 0);
    fight.StartFight({});
    // Nothing may hide the effects.
    Brimwick::Extensions::DestroyChildren(fight.LevelLocationHolder().LevelObjectsParent());
    Brimwick::Extensions::DestroyChildren(fight.LevelLocationHolder().ShadowsParent());

    constexpr int Columns = 9;
    constexpr Vec2 First{72, 670}, Step{110, -150};
    // With no time left, the first show begins in the next update instead of up to 3 seconds
    // later.
    timeLeft_ = 0;
    acts_.clear();
    const UnitType& type = *UnitType::GetBestiaryUnitType(unit);
    for (const auto& [name, effect] : GameManager::Instance()->EffectManager()->Effects()) {
        const int index = static_cast<int>(acts_.size());
        // Index 10 is column 1 of row 1, at (182, 520). Rows 0 to 3 hold 36 effects; row 4, at a y
        // of 70, is the one that the marks use.
        const Vec2 position = First + Step * Vec2(index % Columns, index / Columns);
        acts_.push_back({&effect, &fight.UnitsController().CreateNeutral(type, position, 0, 0)});
    }

    // The marks of units are in the last row.
    const auto createView = [&](float x) -> UnitView& {
        // The view is used right away, so the unit must have one as soon as it is created.
        return *fight.UnitsController().CreateNeutral(type, {x, First.y + 4 * Step.y}, 0, 0).View();
    };
    UnitView& hero = createView(400);
    hero.CreateHeroMarker("hero_marker");
    hero.SetHpBarValue(0.7f);
    UnitView& selectedHero = createView(520);
    selectedHero.CreateHeroMarker("hero_marker");
    selectedHero.ShowHeroSelectedHighlight(type.effectScale, type.center);
    UnitView& enemy = createView(640);
    enemy.ShowEnemySelectedHighlight(type.effectScale);
    enemy.SetHpBarValue(0.3f);
}

void EffectShow::OnUpdate(float dt) {
    timeLeft_ -= dt;
    if (timeLeft_ > 0) return;
    // Set anew and not increased, so a long frame leads to one show and not to several in a row.
    timeLeft_ = Interval;
    EffectPlayer& player = FightController::Instance()->EffectPlayer();
    for (const Act& act : acts_) {
        // Clears what the last show left, so that effects don't pile up on the unit.
        player.RemoveAttachedEffects(act.unit->View()->EffectsRoot());
        // Effects without a length of their own last as long as the state that they show.
        const bool isLasting = act.effect->times > 0 || act.effect->perpetual;
        // A lasting effect gets 3 - 0.5 = 2.5 seconds, which leaves a pause of half a second
        // before it is played again.
        player.PlayEffect(*act.unit, act.effect->name, isLasting ? Interval - 0.5f : 0);
    }
}

void EffectShow::Fields(Engine::FieldReader& f) { f("night", night_); }

}  // namespace Gallery
