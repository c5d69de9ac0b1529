/*
 * Picks a deck greedily: candidates are split into towers, heroes and spells, and each pick takes
 * the one with the highest score at that moment. A score combines the card's own strength, its
 * hints about the level's enemies and a bonus for quests. Towers go first, until the level's
 * places are filled or their share of the deck is used up, and heroes and spells then divide what
 * is left. The result points to the caller's cards, so these must outlive it.
 */
#include "battle/deck/BattleDeckAutoPickMechanism.h"

#include <algorithm>

#include "cards/Card.h"
#include "combat/VersusAIHints.h"
#include "levels/AutoPickLevelInfo.h"

namespace Qarn {

namespace {

using QuestCards = std::span<const BattleDeckAutoPickCard>;

// How useful the card is in the level.
float CalculateScore(const Card& card, const AutoPickLevelInfo& level) {
    // Every candidate needs hints, because they are dereferenced here and in PickCard.
    const VersusAIHints& hints = *card.GetVersusAIHints();
    const AutoplayLevelInfoUnitsInfo& enemies = level.unitsInfo;
    float factor = hints.HasFlag(VersusAIMask::SNIPER) && enemies.hasBoss ? 2 : 1;
    // Penalties multiply: a card with physical and magic damage against enemies that resist both
    // keeps 0.75 * 0.75 = 0.5625 of its score.
    const auto weaken = [&](VersusAIMask flag, DamageType damage, float resisted) {
        if (hints.HasFlag(flag) && enemies.IsResistant(damage)) factor *= resisted;
    };
    weaken(VersusAIMask::DAMAGE_PHYSICAL, DamageType::PHYSICAL, 0.75f);
    weaken(VersusAIMask::DAMAGE_MAGIC, DamageType::MAGIC, 0.75f);
    weaken(VersusAIMask::DAMAGE_POISON, DamageType::POISON, 0.5f);
    // One shared faction is enough to avoid the penalty, and it only concerns cards that are
    // flagged as made for certain factions.
    const bool hasItsFactions = (hints.factionMask & enemies.factionTypeMask) != FactionTypeMask::NONE;
    if (hints.HasFlag(VersusAIMask::FACTIONS) && !hasItsFactions) factor *= 0.5f;
    if (hints.HasFlag(VersusAIMask::INVISIBLE) && enemies.hasInvisibleUnits) factor *= 2;
    // For example, a card score of 100 with a scoreFactor of 1.2, a factor of 0.5 and an affinity
    // of 1 gives 60.
    return hints.scoreFactor * factor * level.affinityFactors[card.CardDescriptor().base.domain] *
           static_cast<float>(card.Score());
}

// Returns 1 if no quest that counts in the level asks for the card.
float CalcQuestBonusFactor(const Card& card, QuestCards questCards, const AutoplayLevelInfoUnitsInfo& enemies) {
    // These are large so that a quest card usually wins over stronger ones, but they multiply the
    // score, so a card that scores 0 gains nothing.
    constexpr float ExactCard = 50, AnyRarity = 5;
    const FuseEvolveCardIdent ident = card.CardDescriptor().Ident();
    // The first quest that counts here and matches the card decides the bonus; bonuses of several
    // quests don't add up.
    for (const auto& [wanted, unitKey, faction] : questCards) {
        const auto mask = FactionTypeUtils::GetFactionTypeMask(faction);
        const bool hasFaction =
            faction == FactionType::UNKNOWN || (mask & enemies.factionTypeMask) != FactionTypeMask::NONE;
        // A quest is skipped if its faction is absent from the level, or if it names a unit type
        // that doesn't appear there.
        if (!hasFaction || (unitKey && !enemies.unitKeys.Contains(*unitKey))) continue;
        if (wanted == ident) return ExactCard;
        if (wanted.rarity == CardRarity::UNDEFINED && wanted.baseId == ident.baseId) return AnyRarity;
    }
    return 1;
}

// The cards of one group that can still be picked. One of them at most is preferred because of quests.
class Candidates {
public:
    // The level and the quest cards are not copied, so both must live as long as the candidates.
    Candidates(const AutoPickLevelInfo& level, QuestCards questCards) : level_(level), questCards_(questCards) {}

    void Add(const Card& card) { cards_.push_back(&card); }
    std::int32_t Count() const { return static_cast<std::int32_t>(cards_.size()); }

    // Takes the best card out. `factorFor` returns what its hints add to a card's score.
    const Card& PickCard(auto&& factorFor) {
        struct AutoPickCard {
            std::size_t index = 0;
            // Starting at -1 lets a card with a score of 0 win. On equal scores the earlier card
            // stays, so the order of the source breaks ties. There must be at least one candidate,
            // which both callers check with Count.
            float score = -1, questBonus = 1;
        } best;
        for (std::size_t i = 0; i < cards_.size(); ++i) {
            const float questBonus = CalcQuestBonusFactor(*cards_[i], questCards_, level_.unitsInfo);
            const float score =
                CalculateScore(*cards_[i], level_) * factorFor(*cards_[i]->GetVersusAIHints()) * questBonus;
            if (score > best.score) best = {i, score, questBonus};
        }
        // Once a card was picked with a quest bonus, the quests are dropped for this group, and
        // its later picks go by usefulness alone. The other groups have their own copy of the span
        // and are not affected.
        if (best.questBonus > 1) questCards_ = {};
        const Card& card = *cards_[best.index];
        cards_.erase(cards_.begin() + static_cast<std::ptrdiff_t>(best.index));
        return card;
    }

private:
    const AutoPickLevelInfo& level_;
    QuestCards questCards_;
    std::vector<const Card*> cards_;
};

void AutoPickFromTowerCards(Candidates& towers, std::int32_t slots, std::int32_t minCount, std::int32_t maxCount,
                            std::vector<const Card*>& deck) {
    // Both factors shrink with each pick of their kind, to get a mixed set of towers: cluster goes
    // 1.5, 0.75, 0.375 and sniper 1, 0.75, 0.5625. A tower with both flags gets both factors.
    float cluster = BattleDeckAutoPickMechanism::INITIAL_FACTOR_CLUSTER;
    float sniper = BattleDeckAutoPickMechanism::INITIAL_FACTOR_SNIPER;
    while (towers.Count() > 0) {
        const auto count = static_cast<std::int32_t>(deck.size());
        // The count is that of the whole deck, including a forced card. Below minCount, towers are
        // added even when the level has no places left for them.
        if (count >= maxCount || (count >= minCount && slots < 1)) return;
        const Card& card = towers.PickCard([&](const VersusAIHints& hints) {
            return (hints.HasFlag(VersusAIMask::CLUSTER) ? cluster : 1) *
                   (hints.HasFlag(VersusAIMask::SNIPER) ? sniper : 1);
        });
        deck.push_back(&card);
        // A tower that can be cast twice fills two of the level's places.
        slots -= card.TypeObject().CastingCount();
        if (card.GetVersusAIHints()->HasFlag(VersusAIMask::CLUSTER)) cluster *= 0.5f;
        if (card.GetVersusAIHints()->HasFlag(VersusAIMask::SNIPER)) sniper *= 0.75f;
    }
}

void AutoPickFromNonTowerCards(Candidates& cards, std::int32_t count, std::vector<const Card*>& deck) {
    for (; count > 0 && cards.Count() > 0; --count) {
        deck.push_back(&cards.PickCard([](const VersusAIHints&) { return 1.0f; }));
    }
}

}  // namespace

std::vector<const Card*> BattleDeckAutoPickMechanism::AutoPick(std::span<const Card* const> cardsSource,
                                                               const AutoPickLevelInfo& levelInfo,
                                                               std::int32_t cardSlotCount, QuestCards questCards,
                                                               const Card* forcedCard) {
    Candidates towers(levelInfo, questCards), units(levelInfo, questCards), spells(levelInfo, questCards);
    for (const Card* card : cardsSource) {
        // Compared by ident, so that the forced card isn't picked a second time even if the source
        // holds it as another object.
        if (forcedCard && card->CardDescriptor().Ident() == forcedCard->CardDescriptor().Ident()) continue;
        const CardGroup group = card->CardDescriptor().base.group;
        if (group == CardGroup::TOWER) towers.Add(*card);
        if (group == CardGroup::UNIT) units.Add(*card);
        if (group == CardGroup::SPELL) spells.Add(*card);
    }
    const auto isForced = [&](CardGroup group) {
        return forcedCard && forcedCard->CardDescriptor().base.group == group;
    };
    const auto available = [&](const Candidates& cards, bool isProhibited) {
        // A prohibited group counts as empty, which also passes its slots on to the others.
        return isProhibited ? 0 : std::min(cardSlotCount, cards.Count());
    };
    const std::int32_t allUnits = available(units, levelInfo.prohibitUnits);
    const std::int32_t allSpells = available(spells, levelInfo.prohibitSpells);
    // A slot stays for a hero or a spell. The forced card counts, too.
    std::int32_t maxTowers = levelInfo.prohibitTowers ? 0 : cardSlotCount;
    if (allUnits > 0 || allSpells > 0) --maxTowers;

    std::vector<const Card*> deck;
    std::int32_t towerSlots = levelInfo.towerSlots;
    if (forcedCard) deck.push_back(forcedCard);
    if (isForced(CardGroup::TOWER)) {
        --maxTowers;
        towerSlots -= forcedCard->TypeObject().CastingCount();
    }
    // The minimum is what heroes and spells can't fill: with 8 slots, 3 heroes and 2 spells, at
    // least 3 towers are wanted. It can be negative if there are plenty of them.
    AutoPickFromTowerCards(towers, towerSlots, cardSlotCount - allUnits - allSpells, maxTowers, deck);

    // Heroes get the smaller half of the other slots, but what one group can't fill goes to the other.
    const std::int32_t rest = cardSlotCount - static_cast<std::int32_t>(deck.size());
    // With 5 slots left, 4 heroes and 2 spells, this gives 2 heroes and 2 spells. One slot is
    // still open, so the heroes rise to 3.
    std::int32_t unitCount = std::min(rest / 2, allUnits);
    std::int32_t spellCount = std::min(rest - unitCount, allSpells);
    if (unitCount + spellCount < rest) unitCount = std::min(rest - spellCount, allUnits);
    // A forced card is one of its half.
    if (isForced(CardGroup::SPELL)) spellCount = std::max(spellCount - 1, 0);
    if (isForced(CardGroup::UNIT)) unitCount = std::max(unitCount - 1, 0);
    if (!levelInfo.prohibitUnits) unitCount = std::max(unitCount, rest - spellCount);
    if (!levelInfo.prohibitSpells) spellCount = std::max(spellCount, rest - unitCount);
    // The counts may be higher than the number of candidates; picking ends when a group runs out,
    // and the deck is then shorter than the slots.
    AutoPickFromNonTowerCards(units, unitCount, deck);
    AutoPickFromNonTowerCards(spells, spellCount, deck);
    return deck;
}

}  // namespace Qarn
