/*
 * Keeps the rank, level and duplicates of an owned card and derives its stats, score and upgrade
 * prices from them. Stats are loaded lazily: a change drops the loaded object, and the next
 * TypeObject call builds another from the descriptor's file. Copies of a card share the loaded
 * object until one of them changes. The descriptor is only pointed to, so it has to outlive the
 * card.
 */
#include "cards/Card.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "cards/equipment/EquipmentType.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/towers/TowerType.h"
#include "combat/units/UnitType.h"
#include "engine/base/Numbers.h"
#include "save/PlayerLogEntries.h"
#include "spells/SpellType.h"

namespace Qarn {

std::unique_ptr<Card> Card::GetCard(const FuseEvolveCardLibrary& library, const FuseEvolveCardIdent& ident,
                                    std::int32_t rank, std::int32_t level, std::int32_t dups) {
    const FuseEvolveCardDescriptor* descriptor = library.GetCardDescriptor(ident);
    return descriptor ? std::make_unique<Card>(*descriptor, rank, level, dups) : nullptr;
}

void Card::AddRank() {
    // Set directly, because SetRank drops the stats for both changes: rank 2, level 10 becomes
    // rank 3, level 1.
    level_ = MINIMUM_LEVEL;
    SetRank(rank_ + 1);
    AddLogEntry("CardRankUp", rank_);
}

void Card::AddLevel() {
    SetLevel(level_ + 1);
    AddLogEntry("CardLevelUp", level_);
}

void Card::AddDups() {
    ++dups_;
    ForgetStats();
    AddLogEntry("CardDuplicate", dups_);
}

void Card::SubtractDups() {
    // Stats aren't dropped here: going from 3 duplicates to 2 leaves them computed for 3 until the
    // next change that calls ForgetStats.
    --dups_;
    AddLogEntry("CardDeduplicate", dups_);
}

void Card::SetRank(std::int32_t rank) {
    rank_ = rank;
    ForgetStats();
}

void Card::SetLevel(std::int32_t level) {
    level_ = level;
    ForgetStats();
}

void Card::AddLogEntry(const char* command, std::int32_t newValue) const {
    PlayerLogEntries::Add({.command = command, .target1 = cardDescriptor_->LogName(), .amount = newValue});
}

void Card::ForgetStats() {
    // The count is fixed here and not while loading. Otherwise stats first loaded after
    // SubtractDups would differ from those loaded before it.
    dupsInStats_ = dups_;
    typeObject_ = nullptr;
}

const ICardTypeObject& Card::TypeObject() const {
    // The returned reference lasts until the next change drops the object, unless a copy of the
    // card still holds it.
    if (!typeObject_) typeObject_ = CreateTypeObject();
    return *typeObject_;
}

// With five ranks in the upgrade file, a card of rank 7 loads rank 5. A maximum of 0 means that
// there are no upgrades, and the rank is passed on as it is.
std::shared_ptr<const ICardTypeObject> Card::CreateTypeObject() const {
    // A rank that only newer versions of the game know has the stats of the last one that this version knows.
    const std::int32_t maxRank = GetMaxRank(), rank = maxRank > 0 ? std::min(rank_, maxRank) : rank_;
    // Each loader returns its own class, and decltype keeps that class in the shared pointer, so
    // that the casts in GetTowerType and its siblings can find it.
    const auto load = [&](auto fuseEvolveLoad) {
        auto stats = fuseEvolveLoad(cardDescriptor_->base.file, static_cast<std::int32_t>(cardDescriptor_->rarity),
                                    rank, level_, dupsInStats_);
        return std::make_shared<const decltype(stats)>(std::move(stats));
    };
    switch (cardDescriptor_->base.group) {
        case CardGroup::TOWER:
            return load(TowerType::FuseEvolveLoad);
        case CardGroup::SPELL:
            return load(SpellType::FuseEvolveLoad);
        case CardGroup::UNIT:
            return load(UnitType::FuseEvolveLoad);
        case CardGroup::EQUIPMENT:
            return load(EquipmentType::FuseEvolveLoad);
    }
    throw std::logic_error("no stats for card group " + Engine::Enum::Describe(cardDescriptor_->base.group));
}

// Casting a pointer yields null for another class, where casting a reference would throw. Even
// this question loads the stats if they aren't there yet.
const TowerType* Card::GetTowerType() const { return dynamic_cast<const TowerType*>(&TypeObject()); }
const SpellType* Card::GetSpellType() const { return dynamic_cast<const SpellType*>(&TypeObject()); }
const UnitType* Card::GetUnitType() const { return dynamic_cast<const UnitType*>(&TypeObject()); }
const EquipmentType* Card::GetEquipmentType() const { return dynamic_cast<const EquipmentType*>(&TypeObject()); }

const VersusAIHints* Card::GetVersusAIHints() const {
    if (const TowerType* tower = GetTowerType()) return &tower->versusAIHints;
    if (const SpellType* spell = GetSpellType()) return &spell->versusAIHints;
    if (const UnitType* unit = GetUnitType()) return &unit->versusAIHints;
    return nullptr;
}

float Card::GetCooldown() const {
    const SpellType* spell = GetSpellType();
    return spell ? spell->cooldown : 0;
}

std::int32_t Card::Score() const {
    const auto base = static_cast<float>(TypeObject().CardScore());
    float bonus = 0;
    for (const auto& [name, duplicateBonus] : TypeObject().DuplicateBonuses()) {
        // Each bonus has a part relative to the base and a fixed part: a base of 200 with 0.1 and
        // 5 adds 25, for a score of 225. It uses the count in the stats, so that score and stats
        // agree after SubtractDups.
        bonus += duplicateBonus.ScoreX(dupsInStats_) * base + duplicateBonus.Score(dupsInStats_);
    }
    return Engine::ToInt(bonus + base);
}

const FuseEvolveUpgradeRank* Card::GetUpgradeRankObject() const {
    const FuseEvolveUpgradeFile* file = cardDescriptor_->upgradeFile;
    // Ranks count from 1 and the list from 0, so rank 1 is entry 0. Rank 0, which a card made from
    // ready stats has, gives null.
    const bool hasRank = file && rank_ > 0 && std::cmp_less_equal(rank_, file->ranks.size());
    return hasRank ? &file->ranks[rank_ - 1] : nullptr;
}

std::int32_t Card::GetMaxRank() const {
    if (rank_ == 0 || level_ == 0 || !cardDescriptor_->upgradeFile) return 0;
    return static_cast<std::int32_t>(cardDescriptor_->upgradeFile->ranks.size());
}

std::int32_t Card::GetMaxLevel() const {
    const FuseEvolveUpgradeRank* rank = GetUpgradeRankObject();
    // The number of levels belongs to the current rank, so it may change with AddRank.
    return rank ? static_cast<std::int32_t>(rank->levels.size()) : 0;
}

FuseEvolveUpgradeCost Card::GetUpgradeCost() const {
    const FuseEvolveUpgradeRank* rank = GetUpgradeRankObject();
    if (!rank || level_ <= 0) return {};
    // The entry of the current level holds the price for leaving it: level 3 reads entry 2.
    // IsFusePossible keeps the index inside the list.
    if (IsFusePossible()) return cardDescriptor_->GetUpgradeCost(rank->levels[level_ - 1]);
    // At the last level the price is that of the next rank, and at the last rank it is empty.
    return IsEvolvePossible() ? cardDescriptor_->GetUpgradeCost(rank->evolveItems) : FuseEvolveUpgradeCost();
}

SFX Card::GetCardRaritySFXByIdent() const {
    switch (cardDescriptor_->rarity) {
        case CardRarity::UNCOMMON:
            return SFX::NEW_CARD_UNCOMMON;
        case CardRarity::RARE:
            return SFX::NEW_CARD_RARE;
        case CardRarity::EPIC:
        case CardRarity::UNIQUE:
            return SFX::NEW_CARD_UNIQUE;
        // Common cards and rarities not listed above share this sound.
        default:
            return SFX::NEW_CARD_COMMON;
    }
}

}  // namespace Qarn
