#pragma once

#include <cstdint>
#include <memory>

#include "audio/SFXUtils.h"
#include "cards/CommonCardTypeData.h"
#include "cards/library/FuseEvolveCardDescriptor.h"

namespace Qarn {

class FuseEvolveCardLibrary;
struct EquipmentType;
struct SpellType;
struct TowerType;
struct UnitType;
struct VersusAIHints;

// A card that somebody owns. Materials raise its level up to the last one of its rank, and then its rank, which begins
// at the first level again. Duplicates of it bring bonuses. A copy keeps its stats when the original is upgraded.
class Card {
public:
    static constexpr std::int32_t MINIMUM_RANK = 1, MINIMUM_LEVEL = 1;

    explicit Card(const FuseEvolveCardDescriptor& descriptor, std::int32_t rank = MINIMUM_RANK,
                  std::int32_t level = MINIMUM_LEVEL, std::int32_t dups = 0)
        : cardDescriptor_(&descriptor), rank_(rank), level_(level), dups_(dups), dupsInStats_(dups) {}
    // Creates a card with the given stats, but without rank, level and upgrades.
    Card(const FuseEvolveCardDescriptor& descriptor, std::shared_ptr<const ICardTypeObject> typeObject)
        : cardDescriptor_(&descriptor), typeObject_(std::move(typeObject)) {}
    // Returns null if the library has no such card.
    static std::unique_ptr<Card> GetCard(const FuseEvolveCardLibrary& library, const FuseEvolveCardIdent& ident,
                                         std::int32_t rank = MINIMUM_RANK, std::int32_t level = MINIMUM_LEVEL,
                                         std::int32_t dups = 0);

    const FuseEvolveCardDescriptor& CardDescriptor() const { return *cardDescriptor_; }
    // Returns whether this is the placeholder for a slot without a card.
    bool IsEmptyCard() const { return cardDescriptor_->base.baseId == CardBaseId::UNDEFINED; }

    std::int32_t Rank() const { return rank_; }
    std::int32_t Level() const { return level_; }
    std::int32_t Dups() const { return dups_; }
    // These add an entry to the player's log.
    void AddRank();
    void AddLevel();
    void AddDups();
    // The stats keep the bonus for the duplicate until the rank, the level or another duplicate changes them.
    void SubtractDups();
    // These don't.
    void SetRank(std::int32_t rank);
    void SetLevel(std::int32_t level);

    // The stats, which are loaded by the first call after each change of the card. Throws if a file is missing.
    const ICardTypeObject& TypeObject() const;
    // These return the same stats as their own class, or null if the card belongs to another group.
    const TowerType* GetTowerType() const;
    const SpellType* GetSpellType() const;
    const UnitType* GetUnitType() const;
    const EquipmentType* GetEquipmentType() const;
    // Returns null for equipment.
    const VersusAIHints* GetVersusAIHints() const;
    // Returns the seconds until a spell can be played again, and 0 for other cards.
    float GetCooldown() const;
    // The strength of the card, as players see it.
    std::int32_t Score() const;

    // These return 0 for a card without upgrades.
    std::int32_t GetMaxRank() const;
    std::int32_t GetMaxLevel() const;
    // Whether the next upgrade is another level, or another rank. The player may not be able to pay for it.
    bool IsFusePossible() const { return level_ < GetMaxLevel(); }
    bool IsEvolvePossible() const { return !IsFusePossible() && rank_ < GetMaxRank(); }
    bool IsMaxed() const { return rank_ >= GetMaxRank() && level_ >= GetMaxLevel(); }
    // Returns the price of the next level or rank. It is empty if the card has reached the last.
    FuseEvolveUpgradeCost GetUpgradeCost() const;

    // Returns the sound that plays when a player gets the card.
    SFX GetCardRaritySFXByIdent() const;

private:
    std::shared_ptr<const ICardTypeObject> CreateTypeObject() const;
    void ForgetStats();
    void AddLogEntry(const char* command, std::int32_t newValue) const;
    const FuseEvolveUpgradeRank* GetUpgradeRankObject() const;

    const FuseEvolveCardDescriptor* cardDescriptor_;
    std::int32_t rank_ = 0, level_ = 0, dups_ = 0;
    std::int32_t dupsInStats_ = 0;
    mutable std::shared_ptr<const ICardTypeObject> typeObject_;  // null until it is needed
};

}  // namespace Qarn
