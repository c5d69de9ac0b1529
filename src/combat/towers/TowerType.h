#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "audio/SoundVector.h"
#include "cards/CommonCardTypeData.h"
#include "combat/VersusAIHints.h"
#include "combat/towers/TowerItems.h"
#include "combat/towers/TowerSlugData.h"
#include "combat/towers/TowerUpgrade.h"
#include "combat/units/UnitType.h"

namespace Qarn {

// The stats of a tower card. Distances are in map units, times in seconds.
struct TowerType final : ICardTypeObject, IZothgridRowParser {
    CommonCardTypeData commonCardTypeData;

    // --- Shots
    std::vector<TowerSlugData> slugs;               // projectiles
    float minRange = 0, maxRange = 0;               // how near and how far targets can be
    Allegiance targetAllegiance = Allegiance::END;  // the side that it shoots at; END for the default, ENEMY
    float reload = 0;
    float reloadRandom = 0.1f;    // most time that chance adds to the reload
    std::int32_t burstShots = 0;  // shots before it reloads; 0 for one
    float burstReload = 0;        // time between the shots of a burst
    float launchDelay = 0;        // time from the start of the attack animation to the shot
    float manaBonusOnKill = 0;    // share of its victims' mana that the player gets on top

    // --- Battery. Some projectiles drain it, and some do more damage the fuller it is.
    float batteryValue = 0;               // charge of a new tower
    float batteryCapacity = 0;            // highest charge
    float batteryRefCapacity = 0;         // charge at which projectiles get all of their additional damage
    float batteryRechargeRate = 0;        // charge per second
    float batteryRechargeOnKillRate = 0;  // charge for each life that a victim would have cost the player

    // --- Units that it summons
    std::string summon;                      // key of the unit type; empty for none
    std::optional<UnitType> summonUnitType;  // the unit type with the health and damage of this card
    std::int32_t summonLimit = 0;            // most units at the same time
    float summonDuration = 0;                // time until a unit disappears; 0 for never
    float summonHealth = 0;
    Damage summonDamage;
    bool necromancer = false;  // the units rise where others have died

    // --- Upgrades during the battle
    std::vector<TowerUpgrade> upgrades;
    std::vector<std::int32_t> upgradeLimits;  // number of levels that the card has of each upgrade

    // --- Other abilities
    float cardCooldown = 0;          // how much faster all cards cool down: 0.1 for 10%
    bool isRevealInvisible = false;  // invisible units in its range become visible
    bool isBase = false;             // units can't disable it, and taps select a hero beside it first
    bool undisableable = false;      // units can't disable it
    VersusAIHints versusAIHints;

    // --- Looks and sounds. Positions are relative to the tower's own.
    std::string scmlPath;  // file of its figures
    std::vector<PngTowerItem> pngItems;
    std::vector<WendleTowerItem> wendleItems;
    std::vector<std::size_t> launchers;  // indexes of the wendleItems that fire, which take turns
    Engine::Vec2 offset{0, 0};           // moves all items and the shadow
    Engine::Vec2 center{0, 0};           // middle of the tower, for taps and effects
    std::string shadowName;
    // The point of the shadow that is at the tower's position, as fractions of its size.
    Engine::Vec2 shadowAnchor{0, 0};
    FlareSetup flareAlive;
    SoundVector soundVector;  // 1 plays at each shot

    const CommonCardTypeData& CommonData() const override { return commonCardTypeData; }

    void Parse(RowParams row) override;
    // Interpolates the values that grow with the card's level. The factor can be greater than 1.
    void Lerp(const TowerType& other, float factor);
    void ApplyDuplicateBonuses(std::int32_t duplicates);
    void ApplyUpgradeLimits();

    // Returns the stats of a card. Throws if one of its files is missing.
    static TowerType FuseEvolveLoad(const std::string& baseName, std::int32_t rarity, std::int32_t rank,
                                    std::int32_t level, std::int32_t duplicates);
};

}  // namespace Qarn
