#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "audio/SoundVector.h"
#include "battle/autoplay/VersusAIHints.h"
#include "cards/CommonCardTypeData.h"
#include "combat/towers/TowerItems.h"
#include "combat/towers/TowerSlugData.h"
#include "combat/towers/TowerUpgrade.h"
#include "combat/units/UnitType.h"

namespace Qarn {

// The stats of a tower card. Distances are in units of the map, times in seconds.
struct TowerType final : ICardTypeObject, IZothgridRowParser {
    CommonCardTypeData commonCardTypeData;

    // --- Shots
    std::vector<TowerSlugData> slugs;               // its projectiles
    float minRange = 0, maxRange = 0;               // targets are between these
    Allegiance targetAllegiance = Allegiance::END;  // whom it shoots at; END for the tower's enemies
    float reload = 0;
    float reloadRandom = 0.1f;    // how much longer it may take by chance
    std::int32_t burstShots = 0;  // shots before it reloads; 0 for one
    float burstReload = 0;        // between these
    float launchDelay = 0;        // from the beginning of its animation to the shot
    float manaBonusOnKill = 0;    // the share of the mana for its victims that is paid once more

    // --- Battery: some shots drain it, and some do more damage the fuller it is
    float batteryValue = 0;               // at first
    float batteryCapacity = 0;            // at most
    float batteryRefCapacity = 0;         // for which projectiles say how much more damage they do
    float batteryRechargeRate = 0;        // a second
    float batteryRechargeOnKillRate = 0;  // for each life that the victim would have cost the player

    // --- Units that it summons
    std::string summon;                      // the key of their type; empty for none
    std::optional<UnitType> summonUnitType;  // as the card changes it
    std::int32_t summonLimit = 0;            // at a time
    float summonDuration = 0;                // until they go; 0 for never
    float summonHealth = 0;
    Damage summonDamage;
    bool necromancer = false;  // they rise where units have died

    // --- Upgrades during the battle
    std::vector<TowerUpgrade> upgrades;
    std::vector<std::int32_t> upgradeLimits;  // how many levels of each this card has

    // --- Other abilities
    float cardCooldown = 0;          // by how much sooner all cards are ready again: 0.1 for 10%
    bool isRevealInvisible = false;  // shows the invisible in its range to all
    bool isBase = false;             // units can't disable it, and a touch prefers heroes beside it
    bool undisableable = false;      // units can't disable it
    VersusAIHints versusAIHints;

    // --- Looks and sounds. Positions are relative to the tower's own.
    std::string scmlPath;  // the folder of its figures
    std::vector<PngTowerItem> pngItems;
    std::vector<WendleTowerItem> wendleItems;
    std::vector<std::size_t> launchers;  // the indexes of those that projectiles come from, which take turns
    Engine::Vec2 offset{0, 0};           // of all items and the shadow
    Engine::Vec2 center{0, 0};           // where players touch it, and effects show
    std::string shadowName;
    Engine::Vec2 shadowAnchor{0, 0};  // the point of the shadow that is at the tower, in parts of its size
    FlareSetup flareAlive;
    SoundVector soundVector;  // 1 is heard at each shot

    const CommonCardTypeData& CommonData() const override { return commonCardTypeData; }

    void Parse(RowParams row) override;
    // Moves what grows with the card's level toward another type. The factor may lie beyond 1.
    void Lerp(const TowerType& other, float factor);
    void ApplyDuplicateBonuses(std::int32_t duplicates);
    void ApplyUpgradeLimits();

    // The stats of one card. Throws if a file of the tower is missing.
    static TowerType FuseEvolveLoad(const std::string& baseName, std::int32_t rarity, std::int32_t rank,
                                    std::int32_t level, std::int32_t duplicates);
};

}  // namespace Qarn
