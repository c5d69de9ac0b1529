/*
 * Turns hits into lost health and starts the reactions to them. Hurt and DotHurt both ask
 * TryGetDamageValue whether and how hard a hit lands; the first takes the health at once, the
 * second stores it for ProcessDamageOverTime to hand out in steps. All losses end in HurtDirect,
 * which decides between death and reactions such as stun, rage, healing or hiding. Gains go
 * through Cure, which keeps health within its maximum.
 */
#include <algorithm>

#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitModsController.h"
#include "battle/units/views/UnitView.h"
#include "cards/Card.h"
#include "engine/base/Numbers.h"
#include "shell/GameManager.h"
#include "spells/effects/EffectManager.h"

// How a unit is hurt and healed, and how it reacts.
namespace Qarn {

// No value means that the hit didn't land, which differs from a hit that does 0. The call spends a
// shield charge and draws random numbers, so it has to be made once for each hit.
std::optional<float> UnitModel::TryGetDamageValue(const Damage& damage, const Resistance& pierce, float factor,
                                                  const Card* source) {
    if (Dead() || type_->ethereal) return {};
    // Shields come before evasion, so a charge is lost even to a hit that the unit might have
    // dodged.
    if (shieldCount_ > 0) {
        --shieldCount_;
        if (view_) view_->ShieldAnimate(shieldCount_, type_->shieldAnimationNames);
        return {};
    }
    if (fight_.Random().Fraction() < type_->evasion) return {};

    if (source) factor *= fight_.Level().AffinityFactors()[source->CardDescriptor().base.domain];
    float luck = 0;  // of who hurts the unit
    if (allegiance_ == Allegiance::ENEMY) luck = fight_.Luck();
    // Luck is on the side of the defenders, so it counts against whoever hurts them.
    if (allegiance_ == Allegiance::DEFENDER) luck = -fight_.Luck();
    return factor * Damage::CalculateDamage(damage, pierce, type_->resist + modResistance, luck, fight_.Random());
}

std::int32_t UnitModel::Hurt(const Damage& damage, const Resistance& pierce, HurtType hurt, float factor,
                             const DamageSource& source) {
    const std::optional<float> taken = TryGetDamageValue(damage, pierce, factor, source.card);
    if (!taken) return 0;
    if (view_ && *taken > 0) view_->Animatable().Flash();
    HurtDirect(*taken, hurt, source);
    if (forwardBlinkCharges_ > 0) BlinkForward();
    // This is the calculated damage, which can exceed the health that was left.
    return Engine::ToInt(*taken);
}

void UnitModel::DotHurt(const Damage& damage, const Resistance& pierce, HurtType hurt, float factor,
                        const DamageSource& source) {
    const std::optional<float> taken = TryGetDamageValue(damage, pierce, factor, source.card);
    if (!taken) return;
    // Without an interval there is nothing to spread, so the damage is dealt at once.
    if (damage.interval <= 0) return HurtDirect(*taken, hurt, source);
    dotInfo_.source = source;
    if (*taken <= 0) return;

    if (dotInfo_.damageLeft <= 0) dotInfo_.damageLeft = dotInfo_.timeLeft = 0;
    // Damage adds up, but time doesn't: 20 over 2 seconds on top of 30 with 3 seconds left makes
    // 50 over 3 seconds. Only an effect that lasts longer than the rest sets a new time and type.
    dotInfo_.damageLeft += *taken;
    if (damage.interval > dotInfo_.timeLeft) {
        dotInfo_.hurtType = hurt;
        dotInfo_.timeLeft = damage.interval;
    }
    if (hurt == HurtType::SCORCH) fight_.EffectPlayer().PlayEffect(*this, EffectManager::FIRE_UNIT, dotInfo_.timeLeft);
    if (hurt == HurtType::POISON) fight_.EffectPlayer().PlayEffect(*this, EffectManager::POISON, dotInfo_.timeLeft);
}

void UnitModel::ProcessDamageOverTime(float dt) {
    if (dotInfo_.timeLeft <= 0) return;
    // Damage and time shrink together, so the rate stays even: 50 over 2 seconds is 2.5 in a step
    // of 0.1, and the 47.5 over 1.9 seconds that remain give the same.
    const float share = dotInfo_.damageLeft / dotInfo_.timeLeft * dt;
    dotInfo_.damageLeft -= share;
    dotInfo_.timeLeft -= dt;
    if (dotInfo_.timeLeft <= 0) dotInfo_.source = {};
    const DamageSource source = dotInfo_.source;  // a death resets it
    HurtDirect(share, dotInfo_.hurtType, source);
}

// Goes past shields, evasion and resistance. Callers have applied them already or, like negative
// regeneration, don't want them.
void UnitModel::HurtDirect(float health, HurtType hurt, const DamageSource& source) {
    if (Dead()) return;
    currentHealth_ -= health;
    UpdateHpBar();
    if (Dead()) return Die(hurt, source);
    if (hurt == HurtType::ZAP) Zap();
    // A frozen unit loses health but doesn't react to it.
    if (frozen_) return;

    // The flag lets rage start only once, although later hits also find the health below half.
    if (type_->rage && !rage_ && GetCurrentHealthPercentage() < 0.5f) {
        rage_ = true;
        fight_.EffectPlayer().PlayEffect(*this, type_->rageEffectName, type_->offset, Flipped());
        if (view_) view_->Animatable().ApplyCharacterMap(type_->rageCMap);
    }
    TryHealOnHurt();
    if (type_->invisibleOnHit && !invisible_ && invisibleCharges_ > 0) {
        --invisibleCharges_;
        MakeInvisible();
        invisibleTimer_ = type_->invisibleOnHitDuration;
    }
}

// Only hits send a unit ahead. Fire and poison hurt in each step, and would use up all of its charges at once.
void UnitModel::BlinkForward() {
    if (!type_->forwardBlinkOnHit || Dead() || frozen_) return;
    // Paid only after the checks, so a hit on a frozen unit doesn't cost a charge.
    --forwardBlinkCharges_;
    EffectPlayer& effects = fight_.EffectPlayer();
    effects.PlayEffect(type_->forwardBlinkBeginEffectName, levelPosition_, Flipped());
    TeleportAhead(type_->forwardBlinkDistance);
    // The position has changed by now, so this effect appears where the unit arrives.
    effects.PlayEffect(type_->forwardBlinkEndEffectName, levelPosition_, Flipped());
}

void UnitModel::UpdateHpBar() {
    if (view_) view_->SetHpBarValue(GetCurrentHealthPercentage());
}

// Lightning stuns a unit for as long as its effect lasts.
void UnitModel::Zap() {
    if (frozen_ || type_->IsImmune(ImmunityType::ZAP)) return;
    const EffectData* effect = GameManager::Instance()->EffectManager()->GetEffectData(type_->zapEffectName);
    if (!effect) return;
    StopAnimations();
    // Takes the longer of the two, so a short stun can't cut a reload.
    reload = std::max(reload, effect->duration);
    specialReload = std::max(specialReload, effect->duration);
    fight_.EffectPlayer().PlayEffect(*this, type_->zapEffectName);
    RunActionWithDelay(effect->duration, &UnitModel::AttackOrNoOpponent);
    viewTween_.SetTimeScale(1);  // slow units aren't stunned for longer
}

void UnitModel::Cure(float health, const Card* source) {
    if (Dead() || currentHealth_ >= maxHealth_) return;
    const float cured = std::min(health, maxHealth_ - currentHealth_);
    currentHealth_ += cured;
    // Only the health really gained is reported: a cure of 30 at 90 of 100 counts as 10. Gains
    // below 1, such as the small steps of regeneration, aren't reported.
    if (allegiance_ == Allegiance::DEFENDER && cured >= 1) {
        fight_.Reported({.event = QuestEvent::Cure, .amount = Engine::ToInt(cured), .card = source});
    }
    UpdateHpBar();
}

void UnitModel::TryHealOnHurt() {
    // The reload also keeps further hits from starting the heal again while its animation plays.
    if (healCount_ <= 0 || currentHealth_ >= healThreshold_ || reload > 0) return;
    const UnitAction* action = GetAction(UnitActionType::HEAL);
    const float length = action ? AnimationLength(*action) : 0;
    if (length <= 0) return;
    reload = length;
    specialReload = std::max(specialReload, length);
    RunActionWithCallback(*action, {this, &UnitModel::Heal});
}

void UnitModel::Heal() {
    // The charge is spent when the action hits, so a heal that never gets that far costs nothing.
    --healCount_;
    Cure(type_->healPoints * power_, nullptr);
    fight_.EffectPlayer().PlayEffect(*this, type_->healEffectName);
}

void UnitModel::RegenerateHp(float dt) {
    if (type_->regenerationRate == 0 || Dead() || !fight_.BattleStarted()) return;
    float health = type_->regenerationRate * dt;
    if (type_->isRegenerationByPowerLevel) health *= UnitType::PowerOfLevel(fight_.Level().PowerLevel());
    if (health > 0) {
        // Has to come before the cure, because it shows nothing at full health and would miss the
        // step that fills it up.
        ShowRegeneration(dt);
        Cure(health, sourceCard);
    } else {
        // A negative rate drains the unit and can kill it.
        HurtDirect(-health, HurtType::MELEE, {.card = sourceCard});
    }
}

void UnitModel::ShowRegeneration(float dt) {
    constexpr float INTERVAL = 1;
    // The timer runs only while health is missing, as the first condition skips the subtraction.
    if (currentHealth_ >= maxHealth_ || (regenerationEffectTimer_ -= dt) > 0) return;
    regenerationEffectTimer_ = INTERVAL;
    fight_.EffectPlayer().PlayEffect(*this, type_->healEffectName);
}

void UnitModel::ApplySlugModifiers(const SlugType& slug) {
    if (slug.modDuration <= 0 || Dead()) return;
    UnitModsController& mods = fight_.ModsController();
    const float duration = slug.modDuration;
    if (slug.hasFreezeModifier) {
        // Counted before FreezeShare reads it, so the share includes this freeze.
        ++freezeCount;
        mods.AddModFreeze(*this, duration * FreezeShare(), slug.modFreezeTag);
    }
    if (slug.speedModifier != 0) mods.AddModSpeed(*this, slug.speedModifier, duration, slug.modSpeedTag);
    if (!Damage::IsDamageNone(slug.damageModifier)) {
        mods.AddModDamage(*this, slug.damageModifier, duration, slug.modDamageTag);
    }
    if (!Damage::IsDamageNone(slug.intervalDamageModifier)) {
        mods.AddModIntervalDamage(*this, slug.intervalDamageModifier, duration, slug.modIdamageTag);
    }
    if (!slug.resistModifier.IsZero()) mods.AddModResist(*this, slug.resistModifier, duration, slug.modResistTag);
    if (!slug.multipliersModifier.IsZero()) {
        mods.AddModMultipliers(*this, slug.multipliersModifier, duration, slug.modMultipliersTag);
    }
}

// Who was frozen often is held for less and less time. Otherwise a weak tower could hold for ever who heals faster than
// it hurts.
float UnitModel::FreezeShare() const {
    constexpr float FULL_FREEZES = 40;
    // The first 40 freezes last their full time, the 80th half and the 160th a quarter. The lower
    // bound of 1 avoids a division by zero.
    return std::min(FULL_FREEZES / static_cast<float>(std::max(freezeCount, 1)), 1.0f);
}

bool UnitModel::IsValidForPoisonSlugTargeting() const {
    if (dotInfo_.damageLeft > 0 && dotInfo_.hurtType == HurtType::POISON) return false;
    // Poison is pointless from a total resistance of 1: 0.75 of the type and 0.25 from modifiers
    // rule the unit out.
    return type_->resist[DamageType::POISON] + modResistance[DamageType::POISON] < 1;
}

}  // namespace Qarn
