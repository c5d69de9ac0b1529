#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "battle/DamageSource.h"
#include "battle/units/RevealCirclesController.h"
#include "combat/Allegiance.h"
#include "combat/Damage.h"
#include "combat/FactionMultipliers.h"
#include "combat/units/UnitType.h"
#include "engine/base/Ref.h"
#include "engine/tween/Tween.h"
#include "levels/geometry/Pathway.h"

namespace Qarn {

class AliveEffect;
class FightController;
class FlareData;
class IEffect;
class SlugModel;
class SpriteNode;
class UnitView;
struct SlugSetup;

// How a unit enters a battle.
struct UnitSetup {
    Qarn::Allegiance allegiance = Qarn::Allegiance::ENEMY;
    std::int32_t powerLevel = 1;
    std::int32_t strengthPercentage = 100;  // below 100 for enemies that the player has had weakened
    Engine::Vec2 position{0, 0};
    Engine::Vec2 defendPosition{0, 0};  // where the unit waits for enemies
    const Pathway* path = nullptr;      // null for a unit that doesn't walk
    float diverg = 0;                   // sideways from the middle of the path
    bool isHero = false;
    bool flip = false;
    bool playSpawnAnimation = true;
};

// A unit of a battle: an enemy, a hero, or a soldier that was summoned. It lives until the battle is reset, so pointers
// to it stay valid after its death.
//
// Each step, UnitsController lets all units act. What a unit does between its decisions, such as walking a segment of
// its path or swinging a sword, is its view tween: there is only one at a time, and it follows the unit's speed.
// Distances are those of Geometrics::AsqDist, times are in seconds.
class UnitModel final : public Engine::WeakTarget {
    using Vec2 = Engine::Vec2;

public:
    UnitModel(FightController& fight, UnitView& view, const UnitType& type, const UnitSetup& setup);
    ~UnitModel();

    const UnitType& Type() const { return *type_; }
    Qarn::Allegiance Allegiance() const { return allegiance_; }
    bool IsHero() const { return isHero_; }
    float Power() const { return power_; }  // factor for health and damage
    // Null once the view was handed back, which is after the end of the death animation.
    UnitView* View() const { return view_.Get(); }
    const Vec2& LevelPosition() const { return levelPosition_; }
    void SetLevelPosition(const Vec2& position);

    float CurrentHealth() const { return currentHealth_; }
    float MaxHealth() const { return maxHealth_; }
    bool Dead() const { return currentHealth_ <= 0; }
    // The part of the health bar that is filled.
    float GetCurrentHealthPercentage() const;

    // --- Values that others set
    const Card* sourceCard = nullptr;   // the card that the unit comes from
    std::int32_t tag = 0;               // by which the level's script finds the unit; 0 for none
    float reload = 0;                   // until the next decision; for a dead hero, until it revives
    float specialReload = 0;            // until the next special ability
    float summonTimer = 0;              // until a summoned unit vanishes; 0 for never, negative when the time is up
    bool hasRewardForDeath = true;      // whether its killer gets mana
    bool remain = false;                // stays on the field at the end of its path
    bool escaped = false;               // has left the field there, and counts as dead without being killed
    std::int32_t necromancedCount = 0;  // how often the dead unit was raised
    std::int32_t throwCount = 0;        // how often projectiles have thrown it back
    std::int32_t freezeCount = 0;       // how often projectiles have frozen it
    UnitModel* trackedUnit = nullptr;   // the enemy that a defender was sent against, or that shot at it
    std::unique_ptr<Qarn::RevealCircle> revealCircle;  // in which invisible enemies become visible
    // Temporary changes, which UnitModsController makes.
    Damage modDamage, modIntervalDamage;
    Resistance modResistance;
    FactionMultipliers modFactionMultipliers;

    // --- The steps of each frame, in the order of UnitsController
    void UpdateReload(float dt) {
        if (reload >= 0) reload -= dt;
    }
    void RegenerateHp(float dt);
    void ProcessDamageOverTime(float dt);
    void UpdateInvisibility(float dt);
    void HandleDefender(const std::vector<UnitModel*>& enemies, float dt);
    void HandleRangedEnemy(const std::vector<UnitModel*>& defenders);
    void HandleSpecialEnemy(float dt);
    void HandleAuraUnit(float dt, const std::vector<UnitModel*>* affectedUnits);
    void HandleBomberUnit(const std::vector<UnitModel*>* potentialTargets);
    void HandleTimedSummon(float dt);

    // --- Movement (UnitMovement.cpp)
    const Pathway* Path() const { return path_; }
    std::int32_t NextNodeIndex() const { return nextNodeIndex_; }  // the node of its path to which it walks
    float Diverg() const { return diverg_; }
    // Whether projectiles and traps spare the unit where it is.
    bool Safe() const;
    // Whether the unit faces right. Figures are drawn facing left.
    bool Flipped() const { return flipped_; }
    void FlipX(bool flip);
    // The way that is left to the end of the path. Endless without a path, or on one that loops.
    float Dist() const;
    // Returns the curve that the unit walks from a node of its path to the next one.
    BezierConfig GetBezierConfig(std::int32_t nodeIndex) const;
    // 0 is normal, -1 stands still.
    float SpeedModifier() const { return speedModifier_; }
    void SetSpeedModifier(float modifier);
    // Sends the unit to a point. `busy` units ignore enemies on the way; a permanent point becomes the one to defend.
    // Returns false if the unit can't get there.
    bool Relocate(const Vec2& point, bool busy, bool permanent);
    void SetDefendPosition(const Vec2& position) { defendPosition_ = position; }
    void SetPathAndDefendPos(const Pathway* path, const Vec2& defendPosition);
    // Moves the unit along its path at once.
    void TeleportAhead(float distance);
    // It is back at once, but is seen to slide there.
    void TeleportBack(float distance);
    void Face(const Vec2& point);
    // Ends what the unit is doing. It does nothing more until somebody sends it on.
    void StandStill();

    // --- Engagement (UnitEngagement.cpp)
    UnitModel* Opponent() const { return opponent_; }
    bool Busy() const { return busy_; }
    std::int32_t Hogs() const { return hogs_; }  // how many units fight this one in melee
    void Disengage();
    // Stops fighting and goes on.
    void NoOpponent();
    // The player sent the unit against this enemy.
    void TrackSnappedEnemy(UnitModel& enemy, const std::vector<UnitModel*>& enemies);
    // Returns the enemy at the point that the unit may fight, or null.
    UnitModel* GetNearestEnemy(const Vec2& point, const std::vector<UnitModel*>& enemies) const;
    void HandleSlugHit(const SlugModel& slug);

    // --- Attacks (UnitAttacks.cpp)
    void RunUnitAction(UnitActionType action);
    void AttackOrNoOpponent();

    // --- Damage and healing (UnitDamage.cpp)
    // Returns the damage that was taken, without its fraction.
    std::int32_t Hurt(const Damage& damage, const Resistance& pierce, HurtType hurt, float factor,
                      const DamageSource& source);
    // The damage is spread over its interval.
    void DotHurt(const Damage& damage, const Resistance& pierce, HurtType hurt, float factor,
                 const DamageSource& source);
    // Takes health without regard to armour, shields and evasion.
    void HurtDirect(float health, HurtType hurt, const DamageSource& source);
    void Cure(float health, const Card* source);
    void ApplySlugModifiers(const SlugType& slug);
    // Whether poison would hurt the unit, and it isn't poisoned yet.
    bool IsValidForPoisonSlugTargeting() const;

    // --- Death and revival (UnitDeath.cpp)
    void Die(HurtType hurt, const DamageSource& source);
    void Respawn();
    // Vanishes without being killed.
    void Despawn();
    // Ends all that the unit does and suffers. From now on it counts as dead.
    void LeaveFight();
    // The unit isn't shown any more.
    void HandBackView();

    // --- Special abilities (UnitAbilities.cpp)
    void RunSpecialUnitAction(std::int32_t index);
    // These play the ability's animation. Towers and cards are disabled when it hits.
    void DisableTowers();
    void FreezeCards();
    // Lets the projectile of this action fly to a tower that the unit disables, if there is one.
    void LaunchAtDisabledTower(const TowerModel& tower);

    // --- Status (UnitStatus.cpp)
    bool Invisible() const { return invisible_; }
    bool Frozen() const { return frozen_; }
    // How much of the time works for which a projectile freezes.
    float FreezeShare() const;
    void SetFrozen(bool frozen);
    void Minimize(float duration);
    // Marks the unit as a tower's target.
    void AddTargetedIcon(const TowerModel& tower, const std::string& effectName);
    void RemoveTargetedIcon(const TowerModel& tower);

private:
    using Action = void (UnitModel::*)();

    // Damage that is dealt bit by bit.
    struct DotInfo {
        float damageLeft = 0, timeLeft = 0;
        Qarn::HurtType hurtType = Qarn::HurtType::UNDEFINED;
        DamageSource source;
    };

    // --- View tween and animations (UnitMovement.cpp)
    void RunViewTween(Engine::Tween tween);
    void RunActionWithDelay(float delay, Action action);
    void StopMovement();
    void StopAnimations();
    void AnimateForever(UnitActionType type);
    void PlayAnimation(const UnitAction& action, bool loops);
    void ForceAnimateOnce(const UnitAction& action);
    void ForceAnimateOnce(const UnitAction& action, Action then);
    void ForceAnimateOnceUnitAction(const UnitAction* first, const UnitAction* forever);
    float AnimationLength(const UnitAction& action) const;
    // Returns a random variation, or null.
    const UnitAction* GetAction(UnitActionType type) const;
    void PlaySound(const UnitAction& action, float delay) const;
    void PlayShadowAnimation(const UnitAction& action);
    void FaceOpponent();

    float WalkTime(float distance, float weight) const;
    void SetSpawnPosition(const Vec2& point);
    void PerformInitAnimation(bool playSpawnAnimation);
    void GenerateMovementSequence();
    std::int32_t FindSegment() const;
    void GenerateResumeMovementSequence();
    void MoveTo(const Vec2& point, Action then);
    void WalkTo(const Vec2& point, Action then);
    void IdleState();
    void WalkToDefendPos();
    float WalkMeasure() const;
    void LongWalk();
    void TeleportOut();
    void TeleportIn();

    // --- Engagement
    void Engage(UnitModel& target, bool isRanged, bool isManual);
    void EngageUnitRanged(UnitModel& target, bool isManual);
    void EngageUnitMelee(UnitModel& target, bool isManual);
    bool CheckMeleeRange(const UnitModel& other) const;
    bool CheckRangedRange(const UnitModel& target) const;
    // Walks up to an enemy, which stops and waits unless it fights somebody else.
    void LockOn(UnitModel& enemy, bool isManual);
    void AttackTrackedUnit();
    // Lets the opponent fight back if it is free to.
    void InviteOpponent();
    void WaitForDefenderLoop(UnitModel& defender);
    // Returns where the unit stands when it fights the other one in melee.
    Vec2 PositionBeside(const UnitModel& target) const;
    bool CanSee(const UnitModel& other) const { return !other.invisible_ || type_->targetInvisible; }

    // --- Attacks
    void Attack();
    void AttackAction(const UnitAction* action, const FlareSetup& flare);
    // Adds what is shown during an action on the unit and on its target, which may be null.
    void AddActionEffects(Engine::Sequence& sequence, const UnitAction& action, UnitModel* target);
    const std::vector<UnitModel*>& Foes() const;
    // Returns the time from the beginning of an action to its first hit.
    float FirstHitTime(const UnitAction& action) const {
        return action.hitDelay.empty() ? 0 : AnimationLength(action) * action.hitDelay.front();
    }
    void FindStrafeTargets(const UnitAction& action);
    void RangedLaunch(const UnitAction& action, std::int32_t hit);
    void FireActionSlug(const UnitAction& action, UnitModel& target);
    // Returns a projectile that is as strong as the unit.
    SlugSetup CreateSlugSetup(const SlugType& type, const UnitAction& action);
    void LaunchSlug(const SlugSetup& setup, const Vec2& launchPoint, const Vec2& target, float targetHeight);
    // Mirrors an offset from the unit if the unit is mirrored.
    Vec2 Mirrored(const Vec2& offset) const { return Flipped() ? Vec2(-offset.x, offset.y) : offset; }
    void HurtOpponentMelee(const UnitAction& action);
    void Backstab();

    // --- Damage
    // Returns no value if the hit does nothing.
    std::optional<float> TryGetDamageValue(const Damage& damage, const Resistance& pierce, float factor,
                                           const Card* sourceCard);
    void UpdateHpBar();
    void BlinkForward();
    void ShowRegeneration(float dt);
    void TryHealOnHurt();
    void Heal();
    void Zap();

    // --- Death
    void PlayDieSequence(HurtType hurt, bool explodes);
    void ShakeGround();
    Engine::Tween Hurl(const UnitAction& death, float length);
    void Fadeout(Action then);
    void FadeoutBody();
    Action AfterDeath() const;
    void PlayRecoverAnimation();
    void ShowCharacter();
    void RemoveEffects();

    // --- Special abilities
    void InitSpecialActions();
    // Plays an action, with a callback when it hits. Without the action it calls back at once.
    void RunActionWithCallback(UnitActionType type, Engine::Delegate<void()> callback);
    void RunActionWithCallback(const UnitAction& action, Engine::Delegate<void()> callback);
    void TryDisableTowers();
    void TryFreezeCards();
    void SummonMinions();
    void Bombard();
    void LaunchShell(const UnitAction& action);
    void SpecialAttack();
    void Buff();
    void AuraOnList(const std::vector<UnitModel*>& affectedUnits);
    void AuraOnUnit(UnitModel& unit, float& remainingHeal);

    // --- Status
    // These change the figure and its shadow, which is normally as dark as the level's shadows.
    void SetAlpha(float alpha);
    void SetShadowAlpha(float alpha);
    void UpdateEdgeOpacity();
    void MakeInvisible();
    void UnmakeInvisible();
    void SetupAliveEffect();
    void InitFlare();
    // Returns null by day, and if the light is disabled.
    std::shared_ptr<FlareData> AddFlare(const FlareSetup& setup);

    FightController& fight_;
    const UnitType* type_;
    Engine::Ref<UnitView> view_;
    Engine::Ref<SpriteNode> shadowNode_;
    Qarn::Allegiance allegiance_;
    bool isHero_;
    float power_;

    float currentHealth_ = 0, maxHealth_ = 0, spawnHealth_ = 0, fakeHealth_ = 0;
    float healThreshold_ = 0;
    std::int32_t healCount_ = 0, shieldCount_ = 0;
    float regenerationEffectTimer_ = 0;  // until the next one
    DotInfo dotInfo_;

    const Pathway* path_;
    std::int32_t nextNodeIndex_ = 0;
    float diverg_;
    Vec2 levelPosition_{0, 0}, defendPosition_;
    Engine::Vec2 slide_{0};                // from its position to where it is shown, while it slides
    float opacity_ = 1, edgeOpacity_ = 1;  // as it is shown, which is the product of both
    std::vector<Vec2> walkPath_;           // the way around obstacles to walkPosition_
    std::size_t walkPathIndex_ = 0;
    Vec2 walkPosition_{0, 0};
    bool resume_ = false;  // the unit starts beside its path
    bool flipped_ = false;
    float speedModifier_ = 0;

    UnitModel* opponent_ = nullptr;
    bool engageRanged_ = false;  // the opponent is fought from afar
    bool manualEngage_ = false;  // the player chose the opponent
    bool busy_ = false;          // walks where it was sent, and ignores enemies
    std::int32_t hogs_ = 0;
    float trackedTimer_ = 0;  // until another defender may attack this boss
    std::vector<UnitModel*> strafeTargets_;

    std::vector<Action> specialActions_;  // abilities of the type; those of its file come after them
    std::int32_t lastRunSpecialActionIndex_ = 0;
    float auraTimer_ = 0;

    bool frozen_ = false, rage_ = false, invisible_ = false;
    std::int32_t invisibleCharges_ = 0, forwardBlinkCharges_ = 0;
    float invisibleTimer_ = 0, visibleTimer_ = 0;

    Engine::Tween viewTween_, shadowTween_, minimizeTween_, fadeTween_, slideTween_;
    Engine::Ref<Qarn::AliveEffect> aliveEffect_;
    std::shared_ptr<FlareData> flareAlive_;
    std::vector<std::pair<const TowerModel*, Engine::Ref<IEffect>>> targeters_;
};

}  // namespace Qarn
