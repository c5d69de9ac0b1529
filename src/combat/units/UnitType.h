#pragma once

#include <bitset>
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "audio/SoundVector.h"
#include "cards/CommonCardTypeData.h"
#include "cards/equipment/EquipmentSetup.h"
#include "combat/Damage.h"
#include "combat/FactionMultipliers.h"
#include "combat/FactionTypeUtils.h"
#include "combat/HurtType.h"
#include "combat/ImmunityType.h"
#include "combat/SummonMinionsData.h"
#include "combat/VersusAIHints.h"
#include "combat/units/UnitAction.h"
#include "combat/units/UnitActionType.h"
#include "spells/FlareSetup.h"

namespace Engine {
struct ScmlEntity;
}

namespace Qarn {

struct EquipmentType;
struct FuseEvolveEquipmentTypeUnitActionSubstitute;

// A type of unit: an enemy, a hero, a soldier of a tower or a summoned minion. Distances are in map units, times in
// seconds, chances and shares go from 0 to 1. Names of effects, sprites and texts are empty where there are none.
struct UnitType : IZothgridRowParser, ICardTypeObject {
    // Each type of action can have variations, of which units play a random one.
    template <class Key>
    using ActionTable = Engine::OrderedMap<Key, std::vector<UnitAction>>;

    std::string name;  // "wolf/runner"; "templar_1_2_min" for a card
    CommonCardTypeData commonCardTypeData;

    // --- Health
    float health = 0;       // the maximum
    float spawnHealth = 0;  // when the unit enters the battle
    float fakeHealth = 0;   // the health bar shows this much more than there is
    Resistance resist;
    float evasion = 0;                        // the chance that a hit misses
    float regenerationRate = 0;               // health per second; a unit with a negative rate dies by itself
    bool isRegenerationByPowerLevel = false;  // units of stronger levels regenerate faster
    std::int32_t healCount = 0;               // how many times the unit heals itself
    float healThreshold = 0;                  // it does so when its health falls below this
    float healPoints = 0;                     // health that it restores each time
    std::string healEffectName;

    // --- Movement
    float velocity = 0;
    std::int32_t size = 0;  // half of the body's width
    bool immobile = false;  // never leaves its position, not even to fight
    // The square of the distance from which on the unit teleports when a player moves it. By default it always walks.
    float sqRelocateTeleportThreshold = std::numeric_limits<float>::max();
    bool forwardBlinkOnHit = false;  // a hit lets the unit jump ahead on its path
    std::int32_t forwardBlinkCharges = 0;
    float forwardBlinkDistance = 0;
    std::string forwardBlinkBeginEffectName, forwardBlinkEndEffectName;

    // --- Fight
    bool isRanged = false;
    float range = 0;   // of ranged attacks
    float reload = 0;  // between attacks
    float meleeCriticalChance = 0, rangedCriticalChance = 0;
    bool hasCritSkill = false;  // critical hits are skills, and shown as such
    bool isStunner = false;     // the attributes show how long the unit stuns
    FactionMultipliers factionMultipliers = FactionMultipliers::AssignOne();
    bool targetInvisible = false;     // can attack invisible units
    float revealInvisibleRadius = 0;  // invisible enemies within it become visible
    bool rage = false;                // the unit can become enraged when it is hurt
    std::string rageCMap, rageEffectName;

    // --- Mana and lives
    std::int32_t wards = 0;            // lives that the player loses when the unit reaches the end of its path
    float manaBonusOnDefeat = 0;       // for the player who kills the unit
    float manaBonusOnDefeatFinal = 0;  // the same bonus as the attributes show it
    float manaBonusOnKill = 0;         // share of its victims' bonus that the unit earns on top
    float generateMana = 0;            // per second, while the unit lives
    float respawn = 0;                 // time until a dead hero revives

    // --- Nature
    FactionType faction = FactionType::UNKNOWN;
    bool boss = false;
    bool ethereal = false;          // can't be hurt, and projectiles pass through
    bool isNecroImmuned = false;    // necromancers can't raise the dead unit
    std::bitset<32> immunityFlags;  // indexed by ImmunityType
    float resistFreezeDuration = 0, resistSlowDuration = 0, resistSlowValue = 0, resistTeleportBackDistance = 0;

    // --- Invisibility
    bool invisible = false;             // the unit enters the battle invisible
    std::int32_t invisibleCharges = 0;  // how many times it can become invisible again
    bool invisibleOnHit = false;
    float invisibleOnHitDuration = 0;
    bool invisiblePeriodic = false;
    float invisiblePeriodicDurationOn = 0, invisiblePeriodicDurationOff = 0;

    // --- Actions
    ActionTable<UnitActionType> actions;
    ActionTable<HurtType> deathActions;  // by the kind of hurt that killed the unit
    std::vector<UnitAction> specialActions;
    bool specialShuffle = false;  // special actions come in random order

    // --- Special abilities
    bool specialEnemy = false;  // has special actions or abilities, which take turns
    float specialDelay = 0;     // time until the first of them
    std::optional<SummonMinionsData> summonMinionsData;
    std::optional<GroupLevelData> deathSpawnGroup;  // units that appear where this one dies
    bool specialAttack = false;
    float sqSpecialAttackRange = 0;
    bool buff = false;
    bool hasBombard = false;
    const SlugType* bombardSlugType = nullptr;
    std::int32_t bombardCount = 0;  // projectiles per bombardment
    float bombardRadius = 0;        // how far from the target they may land
    float bombardReload = 0, bombardRange = 0, bombardHitHeight = 0;
    bool doesFreezeCards = false;
    std::int32_t freezeCardsCount = 0;
    float freezeCardsDuration = 0, freezeCardsReload = 0;
    bool doesDisableTowers = false, doesDisableTowersOnDeath = false;
    float disableTowersRadius = 0;
    std::int32_t disableTowersCap = 0;  // how many towers at once
    float disableTowersDuration = 0, disableTowersReload = 0;
    std::string disableTowersEffectName;
    bool isActiveBomber = false;   // the living unit explodes near its targets
    bool isPassiveBomber = false;  // the unit explodes when it is killed
    const SlugType* bomberSlug = nullptr;

    // --- Aura: pulses that act on the units around
    bool aura = false;
    float auraInterval = 0, auraRadius = 0;
    float auraTimer = 0;  // time until the first pulse
    Allegiance auraTargetAllegiance = Allegiance::END;
    FactionTypeMask auraTargetFactionMask = FactionTypeMask::ALL;
    bool auraHasDamage = false, auraHasIntervalDamage = false;
    Damage auraDamage, auraIntervalDamage;
    HurtType auraIntervalHurtType = HurtType::UNDEFINED;  // of all damage that the aura does
    bool auraAttenuation = false;                         // damage falls with the distance
    bool auraHasMod = false;                              // the aura changes stats of its targets for a while
    float auraModDuration = 0;
    bool auraHasModDamage = false, auraHasModResist = false, auraHasModSpeed = false, auraHasModMultipliers = false;
    Damage auraModDamage;
    Resistance auraModResist;
    float auraModSpeed = 0;
    FactionMultipliers auraModMultipliers;
    bool auraHasHeal = false;
    float auraHealPoints = 0;       // most health that one unit gets per pulse
    float auraHealPointsTotal = 0;  // health that each pulse shares out
    std::string auraUnitEffectName;
    float auraUnitEffectDuration = 0;

    // --- Looks and sounds
    std::string scmlPath, spriteAnimEntityName;           // the skeleton's file and entity
    std::vector<std::string> basicMapping;                // character maps that all units of the type wear
    std::vector<std::vector<std::string>> xalternatives;  // each unit also wears a random one of every list
    std::string cmapFlipOff, cmapFlipOn;                  // character maps for units that face either way
    bool flop = false;                                    // drawn mirrored by default
    bool noflip = false;                                  // always faces the same way
    Engine::Vec2 offset{0, 0}, compactOffset{0, 0};
    Engine::Vec2 center{0, 0};   // the middle of the body; projectiles aim at its height
    Engine::Vec2 touchPt{0, 0};  // where taps and searches for targets find the unit
    std::string shadowName;
    Engine::Vec2 shadowAnchor{0, 0};
    bool flipShadow = false;
    std::string hpBarBackgroundSpriteName, hpBarFillSpriteName;
    float hpBarOffsetY = 0;
    std::string heroMarker, battleIcon;
    bool hasGlow = false;    // keeps its brightness at night
    bool noFadeout = false;  // the dead body vanishes at once instead of fading
    std::string effectHitName;
    float effectHitDuration = 0;  // the chance that a melee hit plays this effect, despite the name
    float effectScale = 1;
    std::string scorchEffectName;  // takes the place of the body after a generic death
    std::string zapEffectName;     // shows that lightning hits the unit, which is stunned as long as it plays
    std::string aliveEffectName;
    Engine::Vec2 aliveEffectOffset{0, 0};
    std::bitset<32> genericDeathFlags;                  // indexed by HurtType: hurts with a generic death
    Engine::OrderedSet<std::string> ignoreEffectNames;  // effects that are never played on the unit
    Engine::Vec2 shieldOffset{0, 0};
    std::int32_t shieldZ = 0;
    std::int32_t shieldCount = 0;  // hits that the shield absorbs
    std::string shieldScmlPath, shieldSpriteAnimEntityName;
    std::vector<std::string> shieldAnimationNames;
    FlareSetup flareAlive, flareRanged, flareMelee;
    SoundVector soundVector;

    // --- Bestiary, reports and the game's own player
    std::string bestiaryTitleKey, bestiaryTitlePluralKey, bestiaryInfoKey;
    std::string bestiaryReferUnitTypeKey;                // the bestiary counts the unit as this one
    bool bestiaryIgnore = false;                         // has no entry in the bestiary
    FactionType bestiaryFaction = FactionType::UNKNOWN;  // where it differs from `faction`
    std::int32_t bestiarySortOrder = 0;
    std::string reportType;  // the name under which quests and statistics count kills
    VersusAIHints versusAIHints;

    UnitType();
    void Parse(RowParams row) override;
    const CommonCardTypeData& CommonData() const override { return commonCardTypeData; }

    // Returns the type of a file in the folder "unitData", which is read once and shared. Logs an error and returns
    // null if there is none.
    static const UnitType* GetBestiaryUnitType(const std::string& key);
    // Returns whether there is a file for this key.
    static bool HasBestiaryUnitType(const std::string& key);
    // Returns the stats of a hero card. Throws if one of its files is missing.
    static UnitType FuseEvolveLoad(const std::string& file, std::int32_t rarity, std::int32_t rank, std::int32_t level,
                                   std::int32_t duplicates);
    // Returns the player's avatar without the effects of its level and equipment.
    static UnitType CreateUnaugmentedAvatarUnitType();
    // Returns the player's avatar. Slots that hold another kind of card have no effect.
    static UnitType CreateAvatarUnit(std::int32_t avatarLevel, const EquipmentSetup& equipment);

    // Interpolates the values that grow with a card's level. The factor can be greater than 1.
    void Lerp(const UnitType& other, float factor);
    // Has to be called once all rows are read. Moves `center` and `touchPt` by `offset`.
    void PostprocessParse();
    // Applies the bonuses for duplicates that the card has absorbed.
    void ApplyDuplicateBonuses(std::int32_t duplicates);

    // These change all variations of an action.
    template <class Modify>
    void ModifyActions(UnitActionType type, Modify&& modify) {
        if (auto* variations = actions.Find(type)) {
            for (UnitAction& action : *variations) modify(action);
        }
    }
    void AddDamage(const Damage& damage, UnitActionType type);
    void AddIntervalDamage(const Damage& damage, UnitActionType type);
    void MultiplyDamage(float factor, UnitActionType type);
    void MultiplyIntervalDamage(float factor, UnitActionType type);
    void SetDamages(const Damage& damage);     // of melee, ranged and teleport attacks
    void AddPierce(const Resistance& pierce);  // to melee and ranged attacks

    // Returns the factor for health and damage of enemies.
    static float PowerOfLevel(std::int32_t powerLevel) { return 1 + 0.1f * static_cast<float>(powerLevel - 1); }
    bool IsImmune(ImmunityType type) const { return immunityFlags[static_cast<std::size_t>(type)]; }
    bool IsGenericDeath(HurtType hurt) const { return genericDeathFlags[static_cast<std::size_t>(hurt)]; }
    bool IsIgnoreEffect(std::string_view effectName) const { return ignoreEffectNames.Contains(effectName); }
    FactionType BestiaryFaction() const { return bestiaryFaction == FactionType::UNKNOWN ? faction : bestiaryFaction; }

    // These return the stats that players see, which are those of the first variation.
    Damage GetAverageMeleeDamage() const;
    Damage GetAverageCriticalMeleeDamage() const;
    Damage GetAverageRangedDamage() const;  // with the damage of the projectile
    Damage GetAverageCriticalRangedDamage() const;
    float GetAttackRate() const;  // seconds from one attack to the next
    float GetBlastRadiusForSlug(UnitActionType type) const;

    // These return a random variation of an action, or null if the unit doesn't have the action. Deaths can only be
    // found by the kind of hurt.
    const UnitAction* GetAction(UnitActionType type, Engine::Random& random) const;
    const UnitAction* GetDeathAction(HurtType hurt, Engine::Random& random) const;
    // Returns the variation with the given index, which wraps around.
    const UnitAction* GetAction(UnitActionType type, std::int32_t index) const;
    // Returns null if there aren't that many.
    const UnitAction* GetSpecialAction(std::int32_t index) const;

    // Adds missing actions for standing, walking, boredom and death if the skeleton has animations with the usual
    // names, such as "idle". Only the first call has an effect.
    void GenerateFallbackUnitActions(const Engine::ScmlEntity& skeleton) const;

private:
    const std::vector<UnitAction>& Variations(UnitActionType type) const;
    void AddEquipment(const EquipmentType& equipment);
    void UnitActionSubstitute(const FuseEvolveEquipmentTypeUnitActionSubstitute& substitute);

    // These are mutable because they are found when a view first shows the type, which is shared as const.
    mutable bool fallbackGenerationDone_ = false;
    mutable ActionTable<UnitActionType> fallbackActions_;
    mutable std::vector<UnitAction> fallbackDeaths_;
};

}  // namespace Qarn
