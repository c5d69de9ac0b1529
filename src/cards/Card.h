#pragma once

#include <cstdint>
#include <memory>

#include "audio/SFXUtils.h"
#include "cards/CommonCardTypeData.h"
#include "cards/library/FuseEvolveCardDescriptor.h"

namespace Qarn {

class FuseEvolveCardLibrary;
struct SpellType;
struct TowerType;
struct UnitType;
struct VersusAIHints;

// A card that somebody owns. Materials raise its level up to the last one of its rank, and then its rank, which begins
// at the first level again. Duplicates of it bring bonuses.
class Card {
public:
    static constexpr std::int32_t MINIMUM_RANK = 1, MINIMUM_LEVEL = 1;

    explicit Card(const FuseEvolveCardDescriptor& descriptor, std::int32_t rank = MINIMUM_RANK,
                  std::int32_t level = MINIMUM_LEVEL, std::int32_t dups = 0)
        : cardDescriptor_(&descriptor), rank_(rank), level_(level), dups_(dups), dupsInStats_(dups) {}
    // A card with these stats, which has no rank, no level and no upgrades.
    Card(const FuseEvolveCardDescriptor& descriptor, std::unique_ptr<const ICardTypeObject> typeObject)
        : cardDescriptor_(&descriptor), typeObject_(std::move(typeObject)) {}
    // None if the library has no such card.
    static std::unique_ptr<Card> GetCard(const FuseEvolveCardLibrary& library, const FuseEvolveCardIdent& ident,
                                         std::int32_t rank = MINIMUM_RANK, std::int32_t level = MINIMUM_LEVEL,
                                         std::int32_t dups = 0);

    const FuseEvolveCardDescriptor& CardDescriptor() const { return *cardDescriptor_; }
    // Whether it stands for a slot without a card.
    bool IsEmptyCard() const { return cardDescriptor_->base.baseId == CardBaseId::UNDEFINED; }

    std::int32_t Rank() const { return rank_; }
    std::int32_t Level() const { return level_; }
    std::int32_t Dups() const { return dups_; }
    void AddRank();
    void AddLevel() { SetLevel(level_ + 1); }
    void SetRank(std::int32_t rank);
    void SetLevel(std::int32_t level);
    void AddDups();
    // The stats keep the bonus for it until something else changes.
    void SubtractDups() { --dups_; }

    // The stats are read when they are first asked for, and anew after a change. That throws if a file is missing.
    const ICardTypeObject& TypeObject() const;
    // The same as what they are; none for cards of other groups.
    const TowerType* GetTowerType() const;
    const SpellType* GetSpellType() const;
    const UnitType* GetUnitType() const;
    // None for equipment.
    const VersusAIHints* GetVersusAIHints() const;
    // Seconds until the card can be played again.
    float GetCooldown() const;
    // How strong the card is, in the points that players compare.
    std::int32_t Score() const;

    // 0 for a card without upgrades.
    std::int32_t GetMaxRank() const;
    std::int32_t GetMaxLevel() const;
    // What is possible next: another level, or another rank. Neither says whether the player can pay for it.
    bool IsFusePossible() const { return level_ < GetMaxLevel(); }
    bool IsEvolvePossible() const { return !IsFusePossible() && rank_ < GetMaxRank(); }
    bool IsMaxed() const { return rank_ >= GetMaxRank() && level_ >= GetMaxLevel(); }
    // The price of the next level or rank; nothing for a card that has reached the last.
    FuseEvolveUpgradeCost GetUpgradeCost() const;

    // Heard when a player gets the card.
    SFX GetCardRaritySFXByIdent() const;

private:
    std::unique_ptr<const ICardTypeObject> CreateTypeObject() const;
    void ForgetStats();
    const FuseEvolveUpgradeRank* GetUpgradeRankObject() const;

    const FuseEvolveCardDescriptor* cardDescriptor_;
    std::int32_t rank_ = 0, level_ = 0, dups_ = 0;
    std::int32_t dupsInStats_ = 0;
    mutable std::unique_ptr<const ICardTypeObject> typeObject_;  // none until somebody asks for it
};

}  // namespace Qarn
