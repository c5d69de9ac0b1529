/*
 * Runs one tower through a battle: each step charges the battery, counts down the reload, looks
 * for a target and fires. A shot goes from UpdateTick to FireAt, which sets the cooldown and
 * chooses the following projectile, then to LaunchSlug or LaunchSlugAt, and ends in
 * LaunchSlugCommon, which drains the battery and switches to the chosen projectile. Upgrades
 * rebuild the values from the type and append new equipment, so projectiles in flight keep what
 * they point to. Deaths of units arrive separately and may let the tower raise a unit.
 */
#include "battle/towers/TowerModel.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "battle/effects/EffectPlayer.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/slugs/SlugModel.h"
#include "battle/slugs/SlugsController.h"
#include "battle/towers/TowerView.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitsController.h"
#include "cards/Card.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "framework/Logging.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/SpriteNode.h"
#include "shell/utils/Geometrics.h"
#include "shell/utils/MathUtils.h"
#include "shell/utils/SpriteUtils.h"
#include "spells/FlareData.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::Vec2;

TowerModel::TowerModel(FightController& fight, const TowerType& type, TowerView& view, const Card& source)
    : fight_(fight),
      type_(&type),
      view_(&view),
      sourceCard_(&source),
      levelPosition_(view.Object().LocalPosition()),
      batteryValue_(type.batteryValue),
      burstShots_(type.burstShots),
      slugCooldowns_(type.slugs.size()) {
    // END leaves the default, ENEMY. The side must be settled before HandleManaUpdated below,
    // which shows costs only for towers that target enemies.
    if (type.targetAllegiance != Allegiance::END) targetAllegiance_ = type.targetAllegiance;
    // All ranks are still 0, so this takes the plain values of the type and creates the first
    // equipment. The other methods read equipment_.back() without a check and rely on that.
    SetUpgrades();

    if (SpriteNode* shadow = fight.SpawnShadowNode(type.shadowName)) {
        fight.LevelController().AttachShadow(*shadow);
        shadow->SetPosition(levelPosition_ + type.offset -
                            SpriteUtils::GetPivotDelta(shadow->Renderer().GetSprite(), type.shadowAnchor));
    }
    if (type.flareAlive.enabled) {
        auto flare = std::make_shared<FlareData>(type.flareAlive, Vec2(view.Object().Position()));
        flare->SetAlways();
        fight.AddFlare(std::move(flare));
    }
    for (WendleTowerItemView* item : view.Items()) {
        item->BatteryAnimationCompleted.Add(
            this, [this](WendleTowerItemView& item) { item.UpgradeBatteryIndicator(batteryValue_); });
        item->UpgradeBatteryIndicator(batteryValue_);
    }
    HandleManaUpdated(fight.ManaController().CurrentMana());
}

// --- Upgrades

void TowerModel::SetUpgrades() {
    // Starts again from the type, so that calling this repeatedly doesn't pile up changes. With
    // rank 2 of 3, levels[0] and levels[1] are applied in that order, and the later one wins where
    // both set a value.
    reloadSecondsMax_ = type_->reload;
    minRange_ = type_->minRange;
    maxRange_ = type_->maxRange;
    cardCooldown_ = type_->cardCooldown;
    bonusManaOnKill_ = type_->manaBonusOnKill;
    batteryCapacity_ = type_->batteryCapacity;
    batteryRechargeRate_ = type_->batteryRechargeRate;
    batteryRefCapacity_ = type_->batteryRefCapacity;
    // Adds an entry instead of changing the last one, because projectiles hold pointers into it. A
    // deque leaves its elements in place when one is added at the end; a vector may move them.
    Equipment& equipment = equipment_.emplace_back(Equipment{type_->slugs, type_->summonUnitType});
    for (std::size_t i = 0; i < type_->upgrades.size(); ++i) {
        const std::vector<TowerUpgradeLevel>& levels = type_->upgrades[i].levels;
        const auto rank = std::min(static_cast<std::size_t>(GetUpgradeRank(i)), levels.size());
        for (std::size_t level = 0; level < rank; ++level) ApplyUpgradeLevel(levels[level], equipment);
    }
}

void TowerModel::ApplyUpgradeLevel(const TowerUpgradeLevel& level, Equipment& equipment) {
    // Pairs each optional change with the field that it replaces. A reload of 2 with a change to
    // 1.5 becomes 1.5, and a later level without a reload keeps 1.5.
    const std::pair<const std::optional<float>&, float&> changes[] = {
        {level.reload, reloadSecondsMax_},
        {level.rangeMin, minRange_},
        {level.rangeMax, maxRange_},
        {level.cardCooldown, cardCooldown_},
        {level.batteryCapacity, batteryCapacity_},
        {level.batteryRefCapacity, batteryRefCapacity_},
        {level.batteryRechargeRate, batteryRechargeRate_},
        {level.manaBonusOnKill, bonusManaOnKill_},
    };
    for (const auto& [change, value] : changes) value = change.value_or(value);
    if (equipment.summonUnitType) {
        UnitType& unit = *equipment.summonUnitType;
        if (level.summonHealth) unit.health = unit.spawnHealth = *level.summonHealth;
        if (level.summonDamage) unit.SetDamages(*level.summonDamage);
    }
    if (!level.characterMapName.empty()) view_->ApplyWendleItemsCharacterMap(level.characterMapName);
    for (std::size_t i = 0; i < std::min(equipment.slugs.size(), level.slugUpgrades.size()); ++i) {
        ApplyUpgrade(equipment.slugs[i], level.slugUpgrades[i]);
    }
}

// The rank is the new total, not a step up. An unknown index is ignored. The indicators are
// redrawn at the end because the next level can have another cost.
void TowerModel::Upgrade(std::size_t upgradeIndex, std::int32_t rank) {
    if (upgradeIndex >= upgradeRanks_.size()) return;
    upgradeRanks_[upgradeIndex] = rank;
    SetUpgrades();
    HandleManaUpdated(fight_.ManaController().CurrentMana());
}

std::int32_t TowerModel::GetUpgradeRank(std::size_t upgradeIndex) const {
    return upgradeIndex < upgradeRanks_.size() ? upgradeRanks_[upgradeIndex] : 0;
}

// The rank is also the index of the next level, since levels count from 0: at rank 1 levels[1]
// comes next, and at rank levels.size() there is none.
const TowerUpgradeLevel* TowerModel::GetNextUpgradeLevel(std::size_t upgradeIndex) const {
    if (upgradeIndex >= type_->upgrades.size()) return nullptr;
    const std::vector<TowerUpgradeLevel>& levels = type_->upgrades[upgradeIndex].levels;
    const auto rank = static_cast<std::size_t>(GetUpgradeRank(upgradeIndex));
    return rank < levels.size() ? &levels[rank] : nullptr;
}

bool TowerModel::HasUpgradesLeft() const {
    for (std::size_t i = 0; i < upgradeRanks_.size(); ++i) {
        if (GetNextUpgradeLevel(i)) return true;
    }
    return false;
}

TowerUpgradeLevel TowerModel::CurrentValues() const {
    TowerUpgradeLevel values;
    values.reload = reloadSecondsMax_;
    values.rangeMin = minRange_;
    values.rangeMax = maxRange_;
    values.cardCooldown = cardCooldown_;
    values.batteryCapacity = batteryCapacity_;
    values.batteryRefCapacity = batteryRefCapacity_;
    values.batteryRechargeRate = batteryRechargeRate_;
    values.manaBonusOnKill = bonusManaOnKill_;
    const Equipment& equipment = equipment_.back();
    if (equipment.summonUnitType) {
        values.summonHealth = equipment.summonUnitType->health;
        values.summonDamage = equipment.summonUnitType->GetAverageMeleeDamage();
    }
    for (const TowerSlugData& slug : equipment.slugs) values.slugUpgrades.emplace_back().values = slug;
    return values;
}

// A cost stays empty if the upgrade has no further level or the tower doesn't target enemies, and
// the view hides the indicator of an empty cost.
void TowerModel::HandleManaUpdated(std::int32_t mana) {
    std::array<std::optional<std::int32_t>, Constants::Tower::MAX_TOWER_UPGRADES> costs;
    for (std::size_t i = 0; i < costs.size(); ++i) {
        const TowerUpgradeLevel* next = GetNextUpgradeLevel(i);
        if (next && targetAllegiance_ == Allegiance::ENEMY) costs[i] = next->cost;
    }
    view_->RedrawUpgradeIndicators(costs, mana);
}

// --- The step

void TowerModel::UpdateTick(float dt) {
    // Comes before the returns below so that the battery also charges during a reload.
    ChargeBattery(batteryRechargeRate_ * dt);
    if (reloadSeconds_ > 0) {
        // The step that ends the reload doesn't fire yet. With 0.5 left and steps of 0.25, two
        // steps count down and the third one fires.
        reloadSeconds_ -= dt;
        return;
    }
    // An upgrade can have disabled the projectile.
    if (!GetCurrentSlug()) currentSlugIndex_ = CalculateNextSlugIndex();
    const TowerSlugData* slug = GetCurrentSlug();
    if (!slug) {
        // Nothing can be fired, so the tower waits a full reload before it looks again.
        reloadSeconds_ = reloadSecondsMax_;
        return;
    }
    // No reload is set here, so the tower tries again in the next step. A charge equal to the
    // drain is enough.
    if (slug->batteryDrain > 0 && slug->batteryDrain > batteryValue_) return;

    // This kind needs no target. Before the battle has started nothing is fired, but burst and
    // reload run on.
    if (slug->targeting == SlugTargeting::NONE) {
        if (fight_.BattleStarted()) FireAt(nullptr);
        ProcessBurstShots();
    } else if (UnitModel* target = FindTarget()) {
        FireAt(target);
        ProcessBurstShots();
    } else {
        ProcessBurstShotsNoTarget();
    }
}

void TowerModel::ChargeBattery(float charge) {
    // A negative charge drains the battery. What exceeds the capacity is lost: 8 plus 5 with a
    // capacity of 10 gives 10.
    batteryValue_ = MathUtils::LegacyClamp(batteryValue_ + charge, 0.0f, batteryCapacity_);
}

void TowerModel::TryRechargeBatteryOnUnitDeath(const UnitType& victim) {
    if (type_->batteryRechargeOnKillRate <= 0) return;
    ChargeBattery(type_->batteryRechargeOnKillRate * static_cast<float>(victim.wards));
}

void TowerModel::ProcessBurstShots() {
    // Called after a shot. A burst of 3 counts 3, 2, 1 with the short burstReload after the first
    // two shots; after the third it is refilled and the full reload follows, plus a random part of
    // reloadRandom.
    if (burstShots_ > 1) {
        --burstShots_;
        reloadSeconds_ = type_->burstReload;
    } else {
        burstShots_ = type_->burstShots;
        reloadSeconds_ = reloadSecondsMax_ + fight_.Random().Float() * type_->reloadRandom;
    }
}

void TowerModel::ProcessBurstShotsNoTarget() {
    if (burstShots_ < type_->burstShots) {
        // A tower that has only fired a part of its burst reloads that part.
        const auto fired = static_cast<float>(type_->burstShots - burstShots_);
        // After 1 shot of a burst of 4 and with a full reload of 2 seconds, the tower waits 1 / 4
        // * 2 = 0.5 seconds and then has all 4 shots again.
        reloadSeconds_ = fired / static_cast<float>(type_->burstShots) * reloadSecondsMax_;
        burstShots_ = type_->burstShots;
    } else {
        reloadSeconds_ = BURST_SHOTS_RELOAD_SECONDS_NO_TARGET;
    }
}

// --- Shots

const TowerSlugData* TowerModel::GetCurrentSlug() const {
    const std::vector<TowerSlugData>& slugs = equipment_.back().slugs;
    // The test of the index also covers a tower without projectiles, for which the index 0 is
    // already out of range.
    return currentSlugIndex_ < slugs.size() && !slugs[currentSlugIndex_].disabled ? &slugs[currentSlugIndex_] : nullptr;
}

// Returns the projectile that is ready first, even if it isn't ready yet. If the battery is too low for all, the tower
// waits for the first one that it has.
std::size_t TowerModel::CalculateNextSlugIndex() const {
    const std::vector<TowerSlugData>& slugs = equipment_.back().slugs;
    const auto first = std::ranges::find(slugs, false, &TowerSlugData::disabled);
    // This fallback is 0 if all are disabled, so callers that can't rule that out must still check
    // GetCurrentSlug().
    std::size_t next = first == slugs.end() ? 0 : static_cast<std::size_t>(first - slugs.begin());
    float earliest = std::numeric_limits<float>::max();
    for (std::size_t i = 0; i < slugs.size(); ++i) {
        const bool hasCharge = slugs[i].batteryDrain <= 0 || slugs[i].batteryDrain < batteryValue_;
        // With ready times of 12, 9 and 10 the second projectile wins. Because of >=, the one with
        // the lower index wins a tie.
        if (slugs[i].disabled || !hasCharge || slugCooldowns_[i] >= earliest) continue;
        earliest = slugCooldowns_[i];
        next = i;
    }
    return next;
}

void TowerModel::FireAt(UnitModel* unit) {
    // Must be stored before the next projectile is chosen, or the current one would still count as
    // ready. At time 10 with a cooldown of 3 it is ready at 13, so another one that is ready at 11
    // goes first. The caller must have checked that there is a current projectile.
    slugCooldowns_[currentSlugIndex_] = fight_.BattleTimer().BattleTime() + GetCurrentSlug()->cooldown;
    nextSlugIndex_ = CalculateNextSlugIndex();
    const TowerSlugData& nextSlug = equipment_.back().slugs[nextSlugIndex_];
    const Vec2 aimPoint = unit ? unit->LevelPosition() : levelPosition_;
    FireOtherItems(aimPoint, &nextSlug);
    constexpr int ShotSound = 1;
    type_->soundVector.Play(ShotSound);

    // The first shot at a unit counts 0 repeats, the second 1, the third 2. Another target, or a
    // shot without one, sets the count back to 0.
    const bool isRepeated = unit && unit == previousTarget_;
    previousTargetRepeats_ = isRepeated ? previousTargetRepeats_ + 1 : 0;
    previousTarget_ = unit;

    if (!unit) {
        LaunchSlug();
    } else if (type_->launchers.empty()) {
        LaunchSlugAt(*unit);
    } else {
        // Must run before the launch is scheduled, because FireItem can kill the pending calls of
        // this tower and would take the new launch with them. The current projectile and launcher
        // change only at the launch, so the delayed call still finds those of this shot.
        FireItem(*view_->Items()[type_->launchers[launcherIndex_]], aimPoint, &nextSlug);
        Engine::Tween::Call(type_->launchDelay, this, [this, unit] { LaunchSlugAt(*unit); });
    }
    Logging::ProductionLogFormat("[Tower] Fire slug | TowerCard: {0}, TargetUnitType: {1}",
                                 sourceCard_->CardDescriptor().LogName(), unit ? unit->Type().name : "Null");
}

void TowerModel::FireOtherItems(const Vec2& aimPoint, const TowerSlugData* nextSlug) {
    for (WendleTowerItemView* item : view_->Items()) {
        if (!item->Item().isLauncher) FireItem(*item, aimPoint, nextSlug);
    }
}

void TowerModel::FireItem(WendleTowerItemView& item, const Vec2& aimPoint, const TowerSlugData* nextSlug) {
    // The figure turns to the target even if it has no attack animation or is still busy with the
    // last one.
    FlipItem(item, aimPoint);
    Animatable& animatable = item.Animatable();
    if (!animatable.HasAnimation(item.Item().fireAnimationName)) return;
    if (!item.Item().interruptibleFireAnim && !item.IsNotPlayingFireAnimation()) return;
    // A shot that hasn't left the tower yet is lost.
    Engine::Tween::KillAll(*this);

    const bool hasIdle = animatable.HasAnimation(item.Item().idleAnimationName);
    if (nextSlug && !nextSlug->cmap.empty()) {
        // The name is copied into the function because the call can come later. A figure with an
        // idle animation changes its look after cmapDelay, one without changes it at once.
        const auto dress = [&animatable, cmap = nextSlug->cmap] { animatable.ApplyCharacterMap(cmap); };
        if (hasIdle) {
            Engine::Tween::Call(nextSlug->cmapDelay, this, dress);
        } else {
            dress();
        }
    }
    item.PlayFireAnimation();
    if (hasIdle) item.QueueIdleAnimation();
}

void TowerModel::FlipItem(WendleTowerItemView& view, const Vec2& aimPoint) const {
    const WendleTowerItem& item = view.Item();
    if (!item.flip) return;
    const bool isTargetLeft = aimPoint.x < levelPosition_.x + item.pos.x;
    // A figure that isn't lefty is mirrored for a target on its left, a lefty one for a target on
    // its right. A target exactly above or below the figure counts as right.
    const bool isMirrored = item.lefty != isTargetLeft;
    view.Object().SetLocalScale({isMirrored ? -1 : 1, 1, 1});
    const std::string& characterMap = isMirrored ? item.cmapFlipOn : item.cmapFlipOff;
    if (!characterMap.empty()) view.Animatable().ApplyCharacterMap(characterMap);
}

void TowerModel::LaunchSlug() {
    const SlugType& type = equipment_.back().slugs[currentSlugIndex_].type;
    auto slug = std::make_unique<SlugModel>(
        fight_, SlugSetup{.type = &type, .targetAllegiance = targetAllegiance_, .source = {sourceCard_, this}});
    // Without a target the projectile starts and ends at the tower itself.
    slug->LaunchFrom(levelPosition_, 0, levelPosition_, 0);
    LaunchSlugCommon(std::move(slug));
}

void TowerModel::LaunchSlugAt(UnitModel& unit) {
    UnitModel* target = &unit;
    // The target can die during the launch delay. The shot then goes to another unit and the
    // repeats start again; if there is none, it still flies to where the dead unit is.
    if (unit.Dead()) {
        if (UnitModel* other = FindTarget()) {
            previousTarget_ = target = other;
            previousTargetRepeats_ = 0;
        }
    }
    const TowerSlugData& data = equipment_.back().slugs[currentSlugIndex_];
    SlugSetup setup{.type = &data.type,
                    .targetAllegiance = targetAllegiance_,
                    .unit = target,
                    .source = {sourceCard_, this},
                    .useTargetIcon = data.useTargetIcon,
                    .targeting = data.targeting};
    // The extra damage grows with the charge, which is read here before this shot drains it. A
    // charge of 30 with a reference of 60 gives 0.5, so a rate of 8 adds 4. The test for a
    // positive reference prevents a division by 0.
    if (data.doBatteryRateDamage && batteryRefCapacity_ > 0) {
        const float charge = batteryValue_ / batteryRefCapacity_;
        setup.auxDamage = data.batteryRateDamage * charge;
        setup.auxIntervalDamage = data.batteryRateIdamage * charge;
    }
    if (data.doRepetitiveDamage) {
        // Comes on top of the battery's share. With 5 repeats, a cap of 3 and a value of 0.2 the
        // factor is 0.6, so a damage of 10 gains 6.
        const auto repeats = static_cast<float>(std::min(previousTargetRepeats_, data.repetitiveDamageCap));
        const float factor = data.repetitiveDamageValue * repeats;
        setup.auxDamage = setup.auxDamage + data.type.damage * factor;
        setup.auxIntervalDamage = setup.auxIntervalDamage + data.type.intervalDamage * factor;
    }

    Vec2 muzzle = type_->center;  // relative to the tower
    if (!type_->launchers.empty()) {
        WendleTowerItemView& launcher = *view_->Items()[type_->launchers[launcherIndex_]];
        // Turned again because the target may have moved or changed since FireAt, and before the
        // scale is read below.
        FlipItem(launcher, target->LevelPosition());
        const WendleTowerItem& item = launcher.Item();
        // A mirrored figure has a scale of -1, which moves its launch point to the other side:
        // with pos (10, 30) and launch (20, 5) the muzzle is at (-10, 35) instead of (30, 35).
        muzzle = item.pos + item.launch * Vec2(launcher.Object().LocalScale().x, 1);
    }
    auto slug = std::make_unique<SlugModel>(fight_, setup);
    slug->LaunchFrom(levelPosition_ + muzzle, muzzle.y, target->LevelPosition(), target->Type().center.y);
    LaunchSlugCommon(std::move(slug));
}

void TowerModel::LaunchSlugCommon(std::unique_ptr<SlugModel> slug) {
    // Read before the index moves on at the end, so drain, flare and effect belong to the
    // projectile that was just launched.
    const TowerSlugData& data = equipment_.back().slugs[currentSlugIndex_];
    if (data.batteryDrain > 0) ChargeBattery(-data.batteryDrain);
    fight_.SlugsController().AddSlugModel(std::move(slug));
    if (data.fireFlare.enabled) {
        fight_.AddFlare(std::make_shared<FlareData>(data.fireFlare, Vec2(view_->Object().Position())));
    }
    fight_.EffectPlayer().PlayEffect(*this, data.type.launchEffectName);
    // Launchers take turns: with two of them the index goes 0, 1, 0. Without launchers it stays 0.
    if (++launcherIndex_ >= type_->launchers.size()) launcherIndex_ = 0;
    currentSlugIndex_ = nextSlugIndex_;
}

void TowerModel::Disable(std::string_view effectName, float duration) {
    // Uses the reload as the waiting time and replaces what was left of it. The battery goes on
    // charging meanwhile.
    reloadSeconds_ = duration;
    fight_.EffectPlayer().PlayEffect(*this, effectName, duration);
}

bool TowerModel::CanBeDisabledByUnit(const UnitModel& unit) const {
    if (type_->undisableable || type_->isBase || targetAllegiance_ != unit.Allegiance()) return false;
    const float radius = unit.Type().disableTowersRadius;
    // Compares squares, which saves a square root. With a radius of 0 the unit can't disable
    // anything.
    return Geometrics::AsqDist(unit.LevelPosition(), levelPosition_) < radius * radius;
}

// --- Summoned units

void TowerModel::HandleUnitDead(UnitModel& unit) {
    // A unit that this tower summoned only frees its place under the limit and isn't raised again
    // by it.
    if (std::erase(summonedUnits_, &unit)) return;
    // SummonAt comes last because it creates the new unit, which may happen only when all other
    // conditions hold. The count raised afterwards keeps further towers from raising the same
    // unit.
    if (!type_->necromancer || unit.Allegiance() != targetAllegiance_ || unit.Type().isNecroImmuned ||
        unit.necromancedCount > 0 || !IsInRange(unit.LevelPosition()) || !SummonAt(unit.LevelPosition())) {
        return;
    }
    ++unit.necromancedCount;
    FireOtherItems(unit.LevelPosition(), nullptr);
}

UnitModel* TowerModel::SummonAt(const Vec2& point) {
    const std::optional<UnitType>& type = equipment_.back().summonUnitType;
    // Units that have died are already removed from the list, so the limit applies to those that
    // live at the same time.
    if (!type || std::ssize(summonedUnits_) >= type_->summonLimit) return nullptr;
    UnitsController& units = fight_.UnitsController();
    UnitModel* unit = nullptr;
    // The summoned unit fights on the side opposite to the tower's targets. For other allegiances
    // nothing is created and null is returned.
    if (targetAllegiance_ == Allegiance::DEFENDER) {
        unit = &units.CreateEnemy(*type, point, type_->summonDuration, 0, true);
    } else if (targetAllegiance_ == Allegiance::ENEMY) {
        unit = &units.CreateDefender(*type, point, type_->summonDuration, 0, sourceCard_);
    }
    if (unit) summonedUnits_.push_back(unit);
    return unit;
}

}  // namespace Qarn
