// What happens to units and cards in a battle.
#include <cmath>

#include "audio/AudioManager.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "battle/hub/SpawnItemsController.h"
#include "battle/hud/field/BattlePointersController.h"
#include "battle/hud/field/RangeCirclesController.h"
#include "battle/input/BattleTouchHandler.h"
#include "battle/scripting/BattleActionsController.h"
#include "battle/scripting/BattleTriggersController.h"
#include "battle/slugs/SlugView.h"
#include "battle/slugs/SlugsController.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"
#include "battle/waves/WaveController.h"
#include "cards/Card.h"
#include "combat/BattleEvents.h"
#include "engine/base/Numbers.h"
#include "framework/Logging.h"
#include "levels/LevelAssetContainer.h"
#include "levels/locations/BattleLocation.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "spells/SpellType.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::Vec2;

// --- Units

// Ends the selection of a hero who has left the field. The finger that sends him mustn't move the view now.
static void Deselect(const UnitModel& unit, FightController& fight) {
    // Anyone but the active hero may go without disturbing the player's touch or the open context.
    // The address is compared, so another unit of the same type doesn't count.
    if (fight.UnitsController().ActiveHero() != &unit) return;
    fight.BattleTouchHandler().CancelTouch();
    fight.CloseContext();
}

// The triggers run first because they can change the unit's fate. The check after them reads what
// they left: a unit that remains or is dead costs no lives here and isn't put on the erase list.
void FightController::ProcessEndOfPath(UnitModel& unit) {
    BattleTriggersController().HandleEndPathTriggers(unit);
    if (unit.remain || unit.Dead()) return;
    // Cleared so that ViolentDeath would pay no mana for a unit that got through.
    unit.hasRewardForDeath = false;
    unit.escaped = true;
    // Only enemies cost lives, as many as their type's `wards`, and none once the battle has
    // ended.
    if (unit.Allegiance() == Allegiance::ENEMY && !battleEnded_) LifeController().TakeDamage(unit.Type().wards);
    unit.LeaveFight();
    Deselect(unit, *this);
    UnitsController().AddUnitToEraseList(unit);
    unit.HandBackView();
}

// The reward is settled first, then listeners are told of the kill, and only then is the victim
// taken out of the fight, so they still see it before ProcessDead has changed its state.
void FightController::ViolentDeath(UnitModel& victim, HurtType, const DamageSource& source) {
    if (source.tower) source.tower->TryRechargeBatteryOnUnitDeath(victim.Type());
    if (victim.hasRewardForDeath && victim.Allegiance() == Allegiance::ENEMY && !battleEnded_) {
        const float reward = victim.Type().manaBonusOnDefeat;
        // The location scales the base reward by a fraction: a reward of 10 with 3 over 2 gives
        // 15.
        std::int32_t mana = Engine::ToInt(reward * static_cast<float>(battleLocation_->ManaNominator()) /
                                          static_cast<float>(battleLocation_->ManaDenominator()));
        // Shares are taken from the unscaled reward and each is rounded down by itself. With a
        // reward of 10, a killer's share of 0.25 adds 2; if the tower has 0.25 too, it adds
        // another 2, not 5 in all.
        const auto addBonus = [&](float share) {
            if (share > 0) mana += Engine::ToInt(std::floor(reward * share));
        };
        if (source.unit) addBonus(source.unit->Type().manaBonusOnKill);
        if (source.tower) addBonus(source.tower->BonusManaOnKill());
        ManaController().AddMana(mana, source.card);
        if (mana > 0) EnemyRewarded(victim, mana);
        // Counts just the enemies that passed the reward check, so those who escaped or carry no
        // reward are left out.
        totalEnemyHitPoints_ += victim.MaxHealth();
    }
    UnitKilled(victim);
    Reported(
        {.event = QuestEvent::Kill, .card = source.card, .unit = &victim.Type(), .allegiance = victim.Allegiance()});
    // Must come before the check for the last enemy: a group that the victim leaves behind is
    // queued in here, so LastEnemyKilled can't run ahead of it.
    ProcessDead(victim);
    if (battleStarted_ && !battleEnded_ && UnitsController().IsLastToKill(victim) &&
        !WaveController().HasMoreEnemies()) {
        LastEnemyKilled(victim);
    }
}

// A hero goes on both the revive list and the erase list, other units on the erase list alone.
// While he is dead, his `reload` holds the time until his return, which HandleCooldownsReduced can
// shorten.
void FightController::ProcessDead(UnitModel& unit) {
    ProcessDeathSpawn(unit);
    if (unit.tag != 0) BattleTriggersController().OnTagUnitKilled();
    if (unit.IsHero()) {
        Deselect(unit, *this);
        unit.trackedUnit = nullptr;
        unit.reload = unit.Type().respawn;
        UnitsController().AddUnitToRevivesList(unit);
    }
    UnitsController().AddUnitToEraseList(unit);
    TowersController().HandleUnitDead(unit);
}

void FightController::ProcessDeathSpawn(UnitModel& unit) {
    if (!unit.Type().deathSpawnGroup) return;
    // A copy, because the flip, tag and divergence of this one unit must not end up in the group
    // that belongs to its type.
    GroupLevelData group = *unit.Type().deathSpawnGroup;
    group.ModifyFromUnit(unit.Flipped(), unit.tag, unit.Diverg());
    // The path may be null, in which case SpawnGroup looks for the nearest one.
    SpawnGroup(group, unit.LevelPosition(), unit.Path());
}

// Until the delay is over, the projectile is hidden and SlugsController doesn't know it. The
// callback alone keeps it alive, so it is freed with the last copy of the callback if the call
// never comes.
void FightController::LaunchSlug(std::unique_ptr<SlugModel> slug, float delay) {
    slug->View().Object().SetActive(false);
    // Tweens copy their callbacks, but nobody else owns the projectile.
    auto waiting = std::make_shared<std::unique_ptr<SlugModel>>(std::move(slug));
    // The move empties the shared pointer, so the callback can do its work only once.
    Engine::Tween::Call(delay, this, [this, waiting] {
        (*waiting)->View().Object().SetActive(true);
        SlugsController().AddSlugModel(std::move(*waiting));
    });
}

// Finds the type by its key and, without a path, the nearest continuous one to the position. If
// either is missing, it logs an error and spawns nothing.
void FightController::SpawnGroup(const GroupLevelData& group, const Vec2& position, const Pathway* path) {
    const UnitType* type = UnitType::GetBestiaryUnitType(group.bestiaryUnitTypeKey);
    if (!path) path = GetNearestContinuousPath(level_->Paths(), position);
    if (!type || !path) {
        Logging::LogErrorFormat("Failed to spawn group at position {0} for unit type key {1}", position,
                                group.bestiaryUnitTypeKey);
        return;
    }
    // Nothing enters the field here. The items get times counted from the present battle time, and
    // SpawnItemsController sends each in when the clock has passed its time.
    SpawnItemsController().AddSpawnItems(SpawnUnitData::CreateFromGroup(
        group, *type, level_->PowerLevel(), position, group.offsetRandom, path, BattleTimer().BattleTime(), random_));
}

// Here the caller has already settled the type and the path, so there is no lookup that could
// fail.
void FightController::SpawnGroup(const GroupLevelData& group, const UnitType& type, const Pathway& path) {
    SpawnItemsController().AddSpawnItems(
        SpawnUnitData::CreateFromGroup(group, type, level_->PowerLevel(), path, BattleTimer().BattleTime(), random_));
}

// --- Cards

bool FightController::IsCastable(const BattleCard& battleCard) const {
    // Asked at the start of each method that plays a card from the hand. If the answer is no, they
    // return before anything is created or the card is used.
    return battleCard.IsCastable(ManaController().CurrentMana());
}

void FightController::PlaceTower(const BattleCard& battleCard, TowerSlot& slot) {
    if (!IsCastable(battleCard)) return;
    const Card& card = battleCard.GetCard();
    // The card must be a tower card, as its type is dereferenced unchecked. The tower is built
    // from the slot, so the slot can be destroyed only afterwards.
    TowerModel& tower = TowersController().CreateTower(*card.GetTowerType(), slot, card);
    TowerSlotsController().DestroySlot(slot);
    BattleCardsController().UseCard(battleCard);
    if (tower.Type().isRevealInvisible) {
        tower.revealCircle = std::make_unique<RevealCircle>(tower.LevelPosition(), tower.MaxRange());
        RevealCirclesController().AddRevealCircle(*tower.revealCircle);
    }
    // Comes after the tower is created, so that the new one is counted too.
    TowersController().CalculateCardCooldownSpeedBonus();
    Logging::ProductionLogFormat("[Tower] Place | TowerCard: {0}, LevelPosition: {1}", card.CardDescriptor().LogName(),
                                 tower.LevelPosition());
}

void FightController::UseActiveHeroCard(const BattleCard& battleCard, const Vec2& position) {
    if (!IsCastable(battleCard)) return;
    const Card& card = battleCard.GetCard();
    // Needs a card with a unit type; there is no check for null.
    UnitsController().CreateHero(*card.GetUnitType(), position, true, 0, &card);
    BattleCardsController().UseCard(battleCard);
    Logging::ProductionLogFormat("[Unit] Create hero | Card: {0}, DeployLevelPosition: {1}",
                                 card.CardDescriptor().LogName(), position);
}

void FightController::UseActiveSpellCard(const BattleCard& battleCard, const Vec2& position) {
    if (!IsCastable(battleCard)) return;
    const Card& card = battleCard.GetCard();
    CastSpellCard(card, Allegiance::DEFENDER, position);
    BattleCardsController().UseCard(battleCard);
}

// Neither checks mana nor uses up the card, which is left to UseActiveSpellCard. The caster is a
// parameter, so spells needn't come from the player's side.
void FightController::CastSpellCard(const Card& card, Allegiance caster, const Vec2& position) {
    const SpellType* spell = card.GetSpellType();
    if (spell && spell->handler) {
        spell->handler->Cast(*this, card, caster, position);
        Logging::ProductionLogFormat("[Spell] Cast | SpellCard: {0}, CasterAllegiance: {1}, CastLevelPosition: {2}",
                                     card.CardDescriptor().LogName(), caster, position);
    } else {
        Logging::LogErrorFormat("Failed to cast spell card with base id {0}", card.CardDescriptor().base.baseId);
    }
}

// Slots are ready only while a tower card is active. Null, a hero card or a spell card makes them
// idle.
void FightController::HandleActiveCardChanged(const Card* card) {
    if (card && card->GetTowerType()) {
        TowerSlotsController().SetSlotsReady();
    } else {
        TowerSlotsController().SetSlotsIdle();
    }
}

// Cards that are played before the first wave count when it comes, because the player can still leave the battle. So
// do upgrades.
void FightController::TrackUsedActiveCard(const Card& card) {
    usedCards_.push_back(&card);
    // The index of the card just added: for the third card the size is 3 and the index 2.
    if (battleStarted_) ReportUsedCard(usedCards_.size() - 1);
}

// The event shows the cards up to and including this one, even if more were played since: index 1
// of four cards gives the first two. The span looks into `usedCards_` itself, so it mustn't be
// kept once another card is added.
void FightController::ReportUsedCard(std::size_t index) {
    Reported(
        {.event = QuestEvent::CardUse, .card = usedCards_[index], .usedCards = std::span(usedCards_).first(index + 1)});
}

void FightController::CloseContext() {
    UnitsController().CloseContext();
    RangeCirclesController().CloseContext();
    PointersController().HidePointer(true);
    BattleCardsController().SetActiveCard(nullptr);
    BattleTouchHandler().CloseContext();
    // Told last, when units, circles, pointer, card and touch have all been closed.
    ContextClosed();
}

// --- Waves

void FightController::HandleWaveStarted(std::int32_t waveIndex) {
    // Indices start at 0, but listeners get a number from 1: index 0 is sent as 1. The actions
    // below take the index as it is, and they have been run before WaveStartedEvent goes out.
    GlobalNotifier::Instance().Trigger(WaveUpdatedEvent(waveIndex + 1));
    BattleActionsController().RunOnCallActions(waveIndex);
    if (!level_->CutScene()) Audio().PlaySfx(SFX::CALL_WAVE);
    GlobalNotifier::Instance().Trigger(WaveStartedEvent());
}

void FightController::HandleCooldownsReduced(float seconds) {
    BattleCardsController().ReduceCooldowns(seconds);
    for (UnitModel* hero : UnitsController().Heroes()) {
        // For a living hero `reload` isn't the wait for his return, so it is left alone.
        if (hero->Dead()) hero->reload -= seconds;
    }
}

}  // namespace Qarn
