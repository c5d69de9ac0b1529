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
#include "battle/autoplay/VersusAIHints.h"
#include "cards/CommonCardTypeData.h"
#include "combat/Damage.h"
#include "combat/FactionMultipliers.h"
#include "combat/FactionTypeUtils.h"
#include "combat/HurtType.h"
#include "combat/ImmunityType.h"
#include "combat/SummonMinionsData.h"
#include "combat/units/UnitAction.h"
#include "combat/units/UnitActionType.h"
#include "spells/FlareSetup.h"

namespace Engine {
struct ScmlEntity;
}

namespace Qarn {

// A kind of unit: an enemy, a hero, a soldier of a tower, a summoned minion. Distances are in units of the map, times
// in seconds, chances and shares go from 0 to 1. Names of effects, sprites and texts are empty where there are none.
struct UnitType : IZothgridRowParser, ICardTypeObject {
    // The actions of each type, of which one is played by chance.
    template <class Key>
    using ActionTable = Engine::OrderedMap<Key, std::vector<UnitAction>>;

    std::string name;  // "wolf/runner"; "templar_1_2_min" for a card
    CommonCardTypeData commonCardTypeData;

    // --- Health
    float health = 0;       // at most
    float spawnHealth = 0;  // at first
    float fakeHealth = 0;   // more that the health bar shows, so that the unit seems to die early
    Resistance resist;
    float evasion = 0;  // the chance that a hit misses the unit
    float regenerationRate = 0;
    bool isRegenerationByPowerLevel = false;
    std::int32_t healCount = 0;  // how often it heals itself
    float healThreshold = 0;     // once it has less health than this
    float healPoints = 0;
    std::string healEffectName;

    // --- Movement
    float velocity = 0;
    std::int32_t size = 0;  // half of the body's width
    bool immobile = false;
    float sqRelocateTeleportThreshold = std::numeric_limits<float>::max();  // over longer ways it teleports
    bool forwardBlinkOnHit = false;                                         // jumps ahead on its path when it is hit
    std::int32_t forwardBlinkCharges = 0;
    float forwardBlinkDistance = 0;
    std::string forwardBlinkBeginEffectName, forwardBlinkEndEffectName;

    // --- Fight
    bool isRanged = false;
    float range = 0;   // of ranged attacks
    float reload = 0;  // between attacks
    float meleeCriticalChance = 0, rangedCriticalChance = 0;
    bool hasCritSkill = false;  // its critical hits are skills
    bool isStunner = false;     // its attributes tell for how long it stuns
    FactionMultipliers factionMultipliers = FactionMultipliers::AssignOne();
    bool targetInvisible = false;     // sees the invisible
    float revealInvisibleRadius = 0;  // and shows them to others so far around
    bool rage = false;                // can get enraged
    std::string rageCMap, rageEffectName;

    // --- What a player gains and loses by it
    std::int32_t wards = 0;            // lives lost when it gets through
    float manaBonusOnDefeat = 0;       // paid for its death
    float manaBonusOnDefeatFinal = 0;  // what the player is told
    float manaBonusOnKill = 0;         // the share of the mana for a victim that its killer adds
    float generateMana = 0;            // a second
    float respawn = 0;                 // until a dead hero comes back

    // --- Nature
    FactionType faction = FactionType::UNKNOWN;
    bool boss = false;
    bool ethereal = false;          // nothing hurts it
    bool isNecroImmuned = false;    // can't be raised from the dead
    std::bitset<32> immunityFlags;  // by ImmunityType
    float resistFreezeDuration = 0, resistSlowDuration = 0, resistSlowValue = 0, resistTeleportBackDistance = 0;

    // --- Invisibility
    bool invisible = false;  // from the start
    std::int32_t invisibleCharges = 0;
    bool invisibleOnHit = false;
    float invisibleOnHitDuration = 0;
    bool invisiblePeriodic = false;
    float invisiblePeriodicDurationOn = 0, invisiblePeriodicDurationOff = 0;

    // --- Actions
    ActionTable<UnitActionType> actions;
    ActionTable<HurtType> deathActions;  // by the wound that killed the unit
    std::vector<UnitAction> specialActions;
    bool specialShuffle = false;  // by chance in place of one after the other

    // --- Special abilities
    bool specialEnemy = false;  // has any that need a turn of their own
    float specialDelay = 0;     // until the first turn
    std::optional<SummonMinionsData> summonMinionsData;
    std::optional<GroupLevelData> deathSpawnGroup;  // comes out of the dead unit
    bool specialAttack = false;
    float sqSpecialAttackRange = 0;
    bool buff = false;
    bool hasBombard = false;
    const SlugType* bombardSlugType = nullptr;
    std::int32_t bombardCount = 0;  // projectiles at a time
    float bombardRadius = 0;        // how far from the target they fall
    float bombardReload = 0, bombardRange = 0, bombardHitHeight = 0;
    bool doesFreezeCards = false;
    std::int32_t freezeCardsCount = 0;
    float freezeCardsDuration = 0, freezeCardsReload = 0;
    bool doesDisableTowers = false, doesDisableTowersOnDeath = false;
    float disableTowersRadius = 0;
    std::int32_t disableTowersCap = 0;  // towers at a time
    float disableTowersDuration = 0, disableTowersReload = 0;
    std::string disableTowersEffectName;
    bool isActiveBomber = false;   // explodes beside its targets
    bool isPassiveBomber = false;  // explodes when it is killed
    const SlugType* bomberSlug = nullptr;

    // --- Aura: what the unit does again and again to those around it
    bool aura = false;
    float auraInterval = 0, auraRadius = 0;
    float auraTimer = 0;  // until the first time
    Allegiance auraTargetAllegiance = Allegiance::END;
    FactionTypeMask auraTargetFactionMask = FactionTypeMask::ALL;
    bool auraHasDamage = false, auraHasIntervalDamage = false;
    Damage auraDamage, auraIntervalDamage;
    HurtType auraIntervalHurtType = HurtType::UNDEFINED;  // of both
    bool auraAttenuation = false;                         // who is further away is hurt less
    bool auraHasMod = false;                              // changes for a while, each only if it is there
    float auraModDuration = 0;
    bool auraHasModDamage = false, auraHasModResist = false, auraHasModSpeed = false, auraHasModMultipliers = false;
    Damage auraModDamage;
    Resistance auraModResist;
    float auraModSpeed = 0;
    FactionMultipliers auraModMultipliers;
    bool auraHasHeal = false;
    float auraHealPoints = 0;       // for one unit at most
    float auraHealPointsTotal = 0;  // for all together
    std::string auraUnitEffectName;
    float auraUnitEffectDuration = 0;

    // --- Looks and sounds
    std::string scmlPath, spriteAnimEntityName;           // the skeleton
    std::vector<std::string> basicMapping;                // its character maps
    std::vector<std::vector<std::string>> xalternatives;  // further ones, of which each list gives one by chance
    std::string cmapFlipOff, cmapFlipOn;
    bool flop = false;    // mirrored from the start
    bool noflip = false;  // and never mirrored
    Engine::Vec2 offset{0, 0}, compactOffset{0, 0};
    Engine::Vec2 center{0, 0};   // from the unit's feet
    Engine::Vec2 touchPt{0, 0};  // where players and projectiles find it
    std::string shadowName;
    Engine::Vec2 shadowAnchor{0, 0};
    bool flipShadow = false;
    std::string hpBarBackgroundSpriteName, hpBarFillSpriteName;
    float hpBarOffsetY = 0;
    std::string heroMarker, battleIcon;
    bool hasGlow = false;    // is as bright at night
    bool noFadeout = false;  // its body stays
    std::string effectHitName;
    float effectHitDuration = 0;  // the chance that a blow shows this effect
    float effectScale = 1;
    std::string scorchEffectName, zapEffectName;  // of a death by fire or lightning
    std::string aliveEffectName;
    Engine::Vec2 aliveEffectOffset{0, 0};
    std::bitset<32> genericDeathFlags;                  // by HurtType: wounds for which it has no death of its own
    Engine::OrderedSet<std::string> ignoreEffectNames;  // aren't shown on it
    Engine::Vec2 shieldOffset{0, 0};
    std::int32_t shieldZ = 0;
    std::int32_t shieldCount = 0;  // hits that the shield absorbs
    std::string shieldScmlPath, shieldSpriteAnimEntityName;
    std::vector<std::string> shieldAnimationNames;
    FlareSetup flareAlive, flareRanged, flareMelee;
    SoundVector soundVector;

    // --- Bestiary, reports and the game's own player
    std::string bestiaryTitleKey, bestiaryTitlePluralKey, bestiaryInfoKey;
    std::string bestiaryReferUnitTypeKey;  // counts as this other unit
    bool bestiaryIgnore = false;
    FactionType bestiaryFaction = FactionType::UNKNOWN;  // if it isn't `faction`
    std::int32_t bestiarySortOrder = 0;
    std::string reportType;  // the name under which quests and statistics count it
    VersusAIHints versusAIHints;

    UnitType();
    void Parse(RowParams row) override;
    const CommonCardTypeData& CommonData() const override { return commonCardTypeData; }

    // The type of a file of the folder "unitData", read once and shared. None, and a line in the log, if there is no
    // such file.
    static const UnitType* GetBestiaryUnitType(const std::string& key);
    // Whether there is such a file, or was until it was read.
    static bool HasBestiaryUnitType(const std::string& key);
    // The unit of a card in the folder "cards/unit".
    static UnitType FuseEvolveLoad(const std::string& file, std::int32_t rarity, std::int32_t rank, std::int32_t level,
                                   std::int32_t duplicates);

    // The player's hero without level and equipment.
    static UnitType CreateUnaugmentedAvatarUnitType();

    // Moves what grows with a card's level toward another type. The factor may lie beyond 1.
    void Lerp(const UnitType& other, float factor);
    // Completes a type once all its rows are read.
    void PostprocessParse();
    // Raises the stats that the card's duplicates raise.
    void ApplyDuplicateBonuses(std::int32_t duplicates);

    // Calls `modify` with each action of a type. The functions below do the same.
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

    bool IsImmune(ImmunityType type) const { return immunityFlags[static_cast<std::size_t>(type)]; }
    bool IsGenericDeath(HurtType hurt) const { return genericDeathFlags[static_cast<std::size_t>(hurt)]; }
    bool IsIgnoreEffect(std::string_view effectName) const { return ignoreEffectNames.Contains(effectName); }
    FactionType BestiaryFaction() const { return bestiaryFaction == FactionType::UNKNOWN ? faction : bestiaryFaction; }

    // What the player is told, of the first action of each type.
    Damage GetAverageMeleeDamage() const;
    Damage GetAverageCriticalMeleeDamage() const;
    Damage GetAverageRangedDamage() const;  // together with the projectile's
    Damage GetAverageCriticalRangedDamage() const;
    float GetAttackRate() const;  // seconds from one attack to the next
    float GetBlastRadiusForSlug(UnitActionType type) const;

    // One of the type's actions by chance; none if there are none. Deaths are found by the wound alone.
    const UnitAction* GetAction(UnitActionType type, Engine::Random& random) const;
    const UnitAction* GetDeathAction(HurtType hurt, Engine::Random& random) const;
    // Indexes beyond the last action start again at the first.
    const UnitAction* GetAction(UnitActionType type, std::int32_t index) const;
    // None beyond the last one.
    const UnitAction* GetSpecialAction(std::int32_t index) const;

    // Finds animations for standing, walking, being bored and dying where the file has no such actions. Done once a
    // type, when its skeleton is known.
    void GenerateFallbackUnitActions(const Engine::ScmlEntity& skeleton) const;

private:
    const std::vector<UnitAction>& Variations(UnitActionType type) const;

    // Types are shared as const, and yet complete these.
    mutable bool fallbackGenerationDone_ = false;
    mutable ActionTable<UnitActionType> fallbackActions_;
    mutable std::vector<UnitAction> fallbackDeaths_;
};

}  // namespace Qarn
