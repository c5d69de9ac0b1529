/*
 * Moves projectiles through the air and carries out what they do on landing. SpawnSlugView builds
 * a view below the slugs parent, and AddSlugModel takes over a model that already has its view.
 * UpdateTick steps the models and hands the landed ones to Hit, which picks a blast, a chain or a
 * single unit. These three ways end in HitUnit, where damage, modifiers and throw-backs are
 * applied. HitBlast and HitChain share the list targets_, so a hit must not start another blast or
 * chain before it returns.
 */
#include "battle/slugs/SlugsController.h"

#include <algorithm>

#include "battle/BattlePrefabContainer.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/effects/FlashController.h"
#include "battle/effects/LightningController.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/hub/SpawnItemsController.h"
#include "battle/slugs/ScmlSlugView.h"
#include "battle/slugs/SpriteSlugView.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitsController.h"
#include "combat/SpawnUnitData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "framework/Logging.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/LevelAssetContainer.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/GameManager.h"
#include "shell/utils/Geometrics.h"
#include "spells/FlareData.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::Vec2;

// The view becomes a child of the slugs parent, which ResetBattle relies on when it clears that
// parent. The caller gets a plain reference and doesn't own the object.
SlugView& SlugsController::SpawnSlugView(const SlugType& type) {
    Engine::SceneObject& parent = fight_.LevelLocationHolder().SlugsParent();
    const BattlePrefabContainer& prefabs = fight_.BattlePrefabContainer();
    SlugView* view;
    // The animation name alone decides between the two prefabs. From here on the code works with
    // the SlugView interface only.
    if (type.wendleFlyAnimationName.empty()) {
        view = &Instantiate(prefabs.SpriteSlugPrefab(), &parent);
    } else {
        view = &Instantiate(prefabs.ScmlSlugPrefab(), &parent);
    }
    view->Init(type);

    const NightLevelData& night = fight_.Level().Night();
    // At night there are three cases. A projectile without glow gets the night material, one with
    // a glowScale above 0 gets a halo, and one that glows with a scale of 0 keeps the look that
    // Init gave it.
    if (night.activated && !type.hasGlow) {
        view->SetMaterial(GameManager::Instance()->LevelAssetContainer()->NightMaterial());
    } else if (night.activated && type.glowScale > 0) {
        // The halo is a child of the view's object, so it flies along and goes away together with
        // it.
        Engine::SpriteRenderer& halo = Instantiate(prefabs.NightHaloPrefab(), &view->Object());
        halo.Object().SetLocalScale({type.glowScale, type.glowScale, 1});
        Engine::Color color = ToColor(type.glowColor);
        // The brighter the night, the weaker the halo. With an alpha of 0.8 and an ambient light
        // of 0.25 the result is 0.8 * 0.75 = 0.6.
        color.a *= 1 - night.ambientLight;
        halo.SetColor(color);
    }
    return *view;
}

// The view must already be at the launch point, because its local position is taken as the start
// of the lightning and the ray.
void SlugsController::AddSlugModel(std::unique_ptr<SlugModel> slug) {
    const SlugType& type = slug->Type();
    const Vec2 from = slug->View().Object().LocalPosition();
    // The destination is a point on the ground. Lightning and ray end above it by EndHeight, while
    // the aim effect below is played on the ground point itself.
    const Vec2 to = slug->Destination() + Vec2(0, slug->EndHeight());
    if (type.isLightningBolt) {
        LightningShape shape{.start = from, .end = to, .width = 16};
        // Without a frame name the shape keeps its default texture.
        if (!type.lightningBoltSpriteFrameName.empty()) shape.textureName = type.lightningBoltSpriteFrameName;
        fight_.LightningController().GetLightningBolt().Init(shape);
    }
    if (type.isDeathray) DrawRay(type.deathray, from, to, Constants::DeathRay::LBOLT_TEX_NAME);
    fight_.EffectPlayer().PlayEffect(type.aimEffectName, slug->Destination(), false, slug->TotalFlightTime());
    // This must stay last, since slug is null after the move and the lines above still read from
    // it.
    slugs_.push_back(std::move(slug));
}

void SlugsController::DrawRay(const BeamSetup& beam, const Vec2& from, const Vec2& to, std::string_view textureName) {
    fight_.LightningController().GetDeathRay().InitDeathRay({.from = from,
                                                             .to = to,
                                                             .textureName = textureName,
                                                             .width = beam.width,
                                                             .cap = beam.cap,
                                                             .fadeIn = beam.fadein,
                                                             .linger = beam.linger,
                                                             .fadeOut = beam.fadeout});
}

// Splits the projectiles into those still in flight and those that landed, and handles the hits
// only after the split is complete.
void SlugsController::UpdateTick(float dt) {
    std::size_t inFlight = 0;
    // Projectiles in flight are moved towards the front in their old order, and inFlight never
    // gets ahead of the one being read. If the first of three lands, the other two move to places
    // 0 and 1. When nothing has landed yet, a pointer is moved onto itself, which leaves a
    // unique_ptr intact.
    for (auto& slug : slugs_) {
        slug->UpdateTick(dt);
        (slug->TotalFlightTime() > 0 ? slugs_[inFlight++] : landed_.emplace_back()) = std::move(slug);
    }
    // Cuts off the emptied places at the end. This has to come before the hits, because
    // projectiles that they add would otherwise stand behind null entries and be cut off too.
    slugs_.resize(inFlight);
    // A hit can launch new projectiles.
    for (auto& slug : landed_) Hit(*slug);
    // Frees the models. Their views were already destroyed at the end of Hit.
    landed_.clear();
}

// Runs the effects of one landing in a fixed order: spawned units, damage, visuals and sound,
// mana, and last the notice to the target.
void SlugsController::Hit(SlugModel& slug) {
    const SlugType& type = slug.Type();
    const SlugSetup& setup = slug.Setup();
    if (type.spawnGroup) SpawnGroup(slug);
    // Only one of the three ways is taken, and blast comes first. A type with both a blast and a
    // chainCount therefore never chains. Without blast, chain or target unit nobody is hurt, but
    // the effects below still play.
    if (type.blast > 0) {
        HitBlast(slug);
    } else if (type.chainCount >= 1) {
        HitChain(slug);
    } else if (setup.unit) {
        HitUnit(slug, *setup.unit, 1);
    }

    if (type.isMoonray) {
        // A ray that does more damage than the ones before it is wider, too.
        BeamSetup ray = type.moonray;
        const float damage = Damage::CalculateAvgDamage(type.damage);
        // Half of the relative extra damage goes into the width: 100 base and 50 extra damage give
        // a factor of 1 + 0.5 / 2 = 1.25. The check avoids a division by 0.
        if (damage > 0) ray.width *= 1 + Damage::CalculateAvgDamage(setup.auxDamage) / damage / 2;
        // The slope has a y of 1, so multiplying it by this height gives a start just above the
        // field. With a field 640 high, a hit at y = 200 and a cap of 20 the ray starts 460
        // higher, and at 15 degrees about 123 to the side.
        const float height = fight_.LevelController().battlefield.y - slug.Destination().y + type.moonray.cap;
        DrawRay(ray, slug.Destination() + height * moonraySlope_, slug.Destination(),
                Constants::DeathRay::MOONRAY_TEX_NAME);
    }
    fight_.EffectPlayer().PlayEffect(type.hitEffectName, slug.Destination(), false, type.effectHitDuration);
    constexpr int FlashIntensity = 96;
    if (type.hasFlash) fight_.FlashController().DoFlash(FlashIntensity);
    constexpr int HitSound = 1;
    type.soundVector.Play(HitSound);
    if (type.flareSetup.enabled) {
        fight_.AddFlare(std::make_shared<FlareData>(type.flareSetup, Vec2(slug.View().Object().Position())));
    }

    if (type.generateMana != 0) fight_.ManaController().AccumulateGeneratedMana(setup.source.card, type.generateMana);
    if (setup.unit) {
        // Comes after the damage, so the unit is told about a hit whose effects have already been
        // applied.
        setup.unit->HandleSlugHit(slug);
        // Towers that are obsessed with a target keep it marked.
        if (setup.useTargetIcon && setup.source.tower && setup.targeting != SlugTargeting::OBSESSIVE) {
            setup.unit->RemoveTargetedIcon(*setup.source.tower);
        }
    }
    // The view's position is still needed above for the flare and in HitChain, so its object is
    // destroyed last.
    Destroy(slug.View().Object());
}

// Lets the units of a group appear where the projectile landed. Without a known unit type or a
// path it logs an error and spawns nobody, and the rest of the hit goes on.
void SlugsController::SpawnGroup(const SlugModel& slug) {
    // A copy, because ModifyFromUnit changes the group and the slug type must stay as it is for
    // later hits.
    GroupLevelData group = *slug.Type().spawnGroup;
    const UnitType* type = UnitType::GetBestiaryUnitType(group.bestiaryUnitTypeKey);
    if (!type) {
        return Logging::LogErrorFormat("Spawn group on slug hit failed: cannot get unit type for key {0}",
                                       group.bestiaryUnitTypeKey);
    }
    const Pathway* path = nullptr;
    // Units launched by another unit take over its path. The nearest continuous path to the
    // landing point is the fallback, for projectiles without a source unit or when that unit has
    // no path.
    if (const UnitModel* source = slug.Setup().source.unit) {
        group.ModifyFromUnit(source->Flipped(), source->tag, source->Diverg());
        path = source->Path();
    }
    const LevelData& level = fight_.Level();
    if (!path) path = GetNearestContinuousPath(level.Paths(), slug.Destination());
    if (!path) return Logging::LogError("Spawn group on slug hit failed: no valid path");
    for (std::int32_t i = 0; i < group.number; ++i) {
        fight_.SpawnItemsController().AddSpawnItem(
            SpawnUnitData::CreateSingle(group, *type, level.PowerLevel(), slug.Destination(), path, fight_.Random()));
    }
}

// The returned pointer refers to the controller's own list, so it isn't a snapshot.
const std::vector<UnitModel*>* SlugsController::GetUnits(Allegiance allegiance) const {
    const UnitsController& units = fight_.UnitsController();
    if (allegiance == Allegiance::ENEMY) return &units.Enemies();
    if (allegiance == Allegiance::DEFENDER) return &units.Defenders();
    return nullptr;
}

void SlugsController::HitBlast(const SlugModel& slug) {
    const SlugType& type = slug.Type();
    const Allegiance allegiance = slug.Setup().targetAllegiance;
    // Neutrals can be hit by blasts only. GetUnits returns null for them, which makes HitChain
    // give up.
    const auto* units = allegiance == Allegiance::NEUTRAL ? &fight_.UnitsController().Neutrals() : GetUnits(allegiance);
    if (!units) return Logging::LogErrorFormat("Not supported allefiance type {0}", allegiance);

    // The targets are collected before the first one is hurt, because the limit below needs the
    // sum of all shares.
    targets_.clear();
    float sum = 0;
    for (UnitModel* unit : *units) {
        const float sqDistance = Geometrics::AsqDist(slug.Destination(), unit->LevelPosition());
        const float sqRadius = type.blast * type.blast;
        // A unit exactly on the edge is left out, so a collected share is always above 0.
        if (sqDistance >= sqRadius || unit->Dead() || unit->Safe()) continue;
        // With attenuation the share falls with the squared distance. For a blast of 100 and a
        // squared distance of 2500 it is 1 - 2500 / 10000 = 0.75.
        const float factor = type.isBlastAttenuation ? 1 - sqDistance / sqRadius : 1;
        targets_.push_back({unit, factor});
        sum += factor;
    }
    // Caps the total of the shares. A limit of 3 and a sum of 5 scale each share by 0.6, while a
    // sum of 2 leaves them unchanged. With no targets the division gives infinity, min turns it
    // into 1, and the loop below has nothing to do.
    const float limit = type.blastDamageLimitFactor > 0 ? std::min(type.blastDamageLimitFactor / sum, 1.0f) : 1;
    for (const auto& [unit, factor] : targets_) HitUnit(slug, *unit, limit * factor);
}

void SlugsController::HitChain(const SlugModel& slug) {
    const std::vector<UnitModel*>* units = GetUnits(slug.Setup().targetAllegiance);
    if (!units) return;
    UnitModel* first = slug.Setup().unit;
    // A projectile without a target unit starts its chain at the unit nearest to its view. An
    // empty list ends the hit here.
    if (!first) {
        const Vec2 position = slug.View().Object().LocalPosition();
        const auto nearest = std::ranges::min_element(
            *units, {}, [&](const UnitModel* unit) { return Geometrics::AsqDist(unit->LevelPosition(), position); });
        if (nearest == units->end()) return;
        first = *nearest;
    }

    targets_.clear();
    for (UnitModel* unit : *units) {
        const Vec2 offset = unit->LevelPosition() - first->LevelPosition();
        // The value is the squared distance from the first unit, which is enough for sorting.
        if (unit != first) targets_.push_back({unit, dot(offset, offset)});
    }
    std::ranges::stable_sort(targets_, {}, &Target::value);
    // The first unit doesn't count as a leap, so a chainCount of 3 reaches up to four units. Hit
    // calls this only with a count of at least 1, so the cast can't meet a negative number.
    const auto leaps = std::min(targets_.size(), static_cast<std::size_t>(slug.Type().chainCount));

    HitUnit(slug, *first, 1);
    float factor = 1;
    const UnitModel* previous = first;
    for (std::size_t i = 0; i < leaps; ++i) {
        UnitModel& unit = *targets_[i].unit;
        // A skipped unit uses up a leap, but the chain goes on from the previous one with an
        // unchanged factor.
        if (unit.Safe()) continue;
        // The order follows the distance from the first unit, but the reach is measured from the
        // previous one. The first gap that is too wide ends the chain.
        if (Geometrics::ADist(previous->LevelPosition(), unit.LevelPosition()) > slug.Type().chainDistance) break;
        // The factor builds up along the chain: with a chainAmplify of 0.8 the units get 1, 0.8
        // and 0.64.
        factor *= slug.Type().chainAmplify;
        HitUnit(slug, unit, factor);
        fight_.LightningController().GetLightningBolt().Init({.start = previous->LevelPosition(),
                                                              .end = unit.LevelPosition(),
                                                              .width = 10,
                                                              .forkBase = 0,
                                                              .forkRandom = 0,
                                                              .dimWidth = 0,
                                                              .amplitudeFactor = 0.3f,
                                                              .arcCount = 1,
                                                              .nodesPerArch = 32,
                                                              .enterTime = 0,
                                                              .exitTime = 0.5f});
        previous = &unit;
    }
}

// The factor is the share from a blast or a chain, and 1 for a direct hit. It scales both the
// direct and the interval damage.
void SlugsController::HitUnit(const SlugModel& slug, UnitModel& unit, float factor) {
    const SlugType& type = slug.Type();
    const SlugSetup& setup = slug.Setup();
    // Modifiers applied here are already on the unit when Hurt is called. Otherwise they follow
    // after the damage and affect only later hits.
    if (type.isModifierPreApply) unit.ApplySlugModifiers(type);

    const Resistance pierce = type.pierce + setup.auxPierce;
    const FactionType faction = unit.Type().faction;
    // The bonus is added to the type's multiplier before the share is applied: (1 + 0.5) * 0.64 =
    // 0.96.
    const float multiplier = (type.multipliers[faction] + setup.auxMultipliers[faction]) * factor;
    unit.Hurt(type.damage + setup.auxDamage, pierce, type.hurt, multiplier, setup.source);
    const Damage intervalDamage = type.intervalDamage + setup.auxIntervalDamage;
    if (intervalDamage.interval > 0) {
        unit.DotHurt(intervalDamage, pierce, type.intervalHurt, multiplier, setup.source);
    }

    if (!type.isModifierPreApply) unit.ApplySlugModifiers(type);
    PlayHitUnitEffect(type, unit);
    if (type.teleportBack > 0) {
        // Who was thrown back often flies less far. Otherwise a tower could hold slow units for ever.
        constexpr float FULL_THROWS = 20;
        // The count is raised first. The first 20 throws have full strength, and the 25th has 20 /
        // 25 = 0.8 of it.
        const auto throws = static_cast<float>(++unit.throwCount);
        unit.TeleportBack(type.teleportBack * std::min(FULL_THROWS / throws, 1.0f));
    }
}

// Shortens the effect to match how long the unit is really held. A freeze resistance of 0.25 and a
// FreezeShare of 0.5 give 0.375, and a slow resistance of 0.8 lowers that to 0.2.
void SlugsController::PlayHitUnitEffect(const SlugType& type, UnitModel& unit) {
    float share = 1;
    if (type.hasUnitHitEffectResistFreezeDuration) share = (1 - unit.Type().resistFreezeDuration) * unit.FreezeShare();
    if (type.hasUnitHitEffectResistSlowDuration) share = std::min(share, 1 - unit.Type().resistSlowDuration);
    // With a duration of 0 the effect would play as long as its definition says.
    if (share > 0) fight_.EffectPlayer().PlayEffect(unit, type.unitHitEffectName, share * type.effectHitUnitDuration);
}

// Projectiles in flight are dropped without a hit. The models go first, since they refer to the
// views that are destroyed next.
void SlugsController::ResetBattle() {
    slugs_.clear();
    Brimwick::Extensions::DestroyChildrenImmediate(fight_.LevelLocationHolder().SlugsParent());
}

}  // namespace Qarn
