/*
 * Picks cards for the slots of a mission with simple greedy searches, which don't try every
 * combination. AutoFill walks once over the slots and takes the first free card that fits.
 * SmartFill lets a SmartFiller make a first choice, bring its sum closer to the mission's score
 * from above or below, and move the cards to the front. Both work on their own copy of the free
 * cards.
 */
#include "quests/MissionCardFilling.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <ranges>
#include <utility>

#include "cards/Card.h"
#include "config/LibMissionsData.h"
#include "quests/MissionsManager.h"

namespace Qarn {

namespace {

using Cards = MissionCardFilling::Cards;

// An empty slot counts as 0, so sums can be taken over slots that are partly filled.
std::int32_t ScoreOf(const Card* card) { return card ? card->Score() : 0; }

std::int32_t ScoreOf(const Cards& slots) {
    std::int32_t score = 0;
    for (const Card* card : slots) score += ScoreOf(card);
    return score;
}

// Looks for cards that together reach the mission's score with as little above it as possible.
class SmartFiller {
public:
    SmartFiller(const GameConfigs::LibMission& mission, Cards available)
        : mission_(mission), available_(std::move(available)), slots_(mission.cardSlots.size()) {}

    Cards Fill() {
        ChooseFirstCards();
        if (ScoreOf(slots_) > mission_.score) {
            // Each swap lowers the sum but never below the mission's score, so the loop ends.
            while (SwapForWeaker()) {
            }
            while (RemoveSurplusCard()) {
            }
        } else if (ScoreOf(slots_) < mission_.score) {
            // Each swap raises the sum but never above the mission's score. If a gap remains,
            // UpgradeOnce may go above it.
            while (SwapForStronger()) {
            }
            if (ScoreOf(slots_) < mission_.score) UpgradeOnce();
        }
        CloseGaps();
        return slots_;
    }

private:
    bool Fits(std::size_t slot, const Card* card) const {
        return MissionsManager::CardSlotAcceptTest(mission_.cardSlots[slot], *card);
    }

    // Each slot gets the weakest card that does its share, or else the strongest.
    void ChooseFirstCards() {
        // The share is rounded down: a score of 100 over 3 slots gives 33, and three cards of 33
        // make 99. So the first choice can fall short even if each card does its share.
        const std::int32_t share = slots_.empty() ? 0 : mission_.score / static_cast<std::int32_t>(slots_.size());
        for (std::size_t i = 0; i < slots_.size(); ++i) {
            // The list starts with the strongest card, so searching from its end finds the weakest
            // one that is strong enough.
            const auto enough = std::ranges::find_if(available_ | std::views::reverse, [&](const Card* card) {
                return card->Score() >= share && Fits(i, card);
            });
            auto chosen = std::ranges::find_if(available_, [&](const Card* card) { return Fits(i, card); });
            // base() of a reverse iterator points one past its element, hence the step back.
            if (enough != available_.rend()) chosen = std::prev(enough.base());
            if (chosen == available_.end()) continue;
            slots_[i] = *chosen;
            available_.erase(chosen);
        }
    }

    // Replaces the card of the slot with the first one whose score changes the sum in an allowed way.
    bool Swap(std::size_t slot, auto&& isAllowed) {
        if (!slots_[slot]) return false;
        const std::int32_t old = slots_[slot]->Score(), others = ScoreOf(slots_) - old;
        const auto better = std::ranges::find_if(available_, [&](const Card* card) {
            const std::int32_t score = card->Score();
            // Receives the change and the new sum. With a score of 100, a sum of 110 and a card of
            // 40, SwapForWeaker accepts a 30 (sum 100) but not a 25 (sum 95).
            return isAllowed(score - old, others + score) && Fits(slot, card);
        });
        if (better == available_.end()) return false;
        const Card* replaced = std::exchange(slots_[slot], *better);
        // Erase before adding: push_back may move the vector's memory, and `better` would be
        // invalid. The replaced card goes to the end whatever its score, so the list needn't be
        // sorted after this.
        available_.erase(better);
        available_.push_back(replaced);
        return true;
    }
    bool SwapForWeaker() {
        bool isAnySwapped = false;
        for (std::size_t i = slots_.size(); i-- > 0;) {
            isAnySwapped |=
                Swap(i, [&](std::int32_t gain, std::int32_t sum) { return gain < 0 && sum >= mission_.score; });
        }
        return isAnySwapped;
    }
    bool SwapForStronger() {
        bool isAnySwapped = false;
        for (std::size_t i = 0; i < slots_.size(); ++i) {
            isAnySwapped |=
                Swap(i, [&](std::int32_t gain, std::int32_t sum) { return gain > 0 && sum <= mission_.score; });
        }
        return isAnySwapped;
    }

    // Takes out the strongest card that the sum can spare. With a score of 100 and cards of 60,
    // 45, 10 and 5, the surplus is 20: the 10 goes, then the 5, and 105 remains.
    bool RemoveSurplusCard() {
        const std::int32_t surplus = ScoreOf(slots_) - mission_.score;
        const Card** strongest = nullptr;
        for (const Card*& card : slots_) {
            if (card && card->Score() <= surplus && (!strongest || card->Score() > (*strongest)->Score()))
                strongest = &card;
        }
        if (!strongest) return false;
        available_.push_back(std::exchange(*strongest, nullptr));
        return true;
    }

    // Reaches the mission's score with a single other card, if that is possible.
    void UpgradeOnce() {
        const std::int32_t missing = mission_.score - ScoreOf(slots_);
        std::int32_t smallest = std::numeric_limits<std::int32_t>::max();
        std::size_t slot = 0;
        const Card* chosen = nullptr;
        for (std::size_t i = 0; i < slots_.size(); ++i) {
            for (const Card* card : available_) {
                // An empty slot has a score of 0, so filling it competes with replacing a card. If
                // 5 are missing and the possible gains are 4, 7 and 12, the 7 wins.
                const std::int32_t gain = card->Score() - ScoreOf(slots_[i]);
                if (gain < missing || gain >= smallest || !Fits(i, card)) continue;
                smallest = gain;
                slot = i;
                chosen = card;
            }
        }
        if (chosen) slots_[slot] = chosen;
    }

    // Moves cards from later slots into empty earlier ones that accept them, which leaves the sum
    // as it is. If all fit, (none, A, B) becomes (A, none, B) and then (A, B, none).
    void CloseGaps() {
        for (std::size_t i = 0; i < slots_.size(); ++i) {
            for (std::size_t next = i + 1; next < slots_.size() && !slots_[i]; ++next) {
                if (slots_[next] && Fits(i, slots_[next])) std::swap(slots_[i], slots_[next]);
            }
        }
    }

    const GameConfigs::LibMission& mission_;
    Cards available_, slots_;
};

}  // namespace

Cards MissionCardFilling::AutoFill(const GameConfigs::LibMission& mission, Cards slots, Cards available) {
    // Cards that are already in `slots` stay and count towards the score. `slots` mustn't be
    // longer than the mission's cardSlots, as both are read with the same index.
    for (std::size_t i = 0; i < slots.size() && ScoreOf(slots) < mission.score; ++i) {
        if (slots[i]) continue;
        const auto best = std::ranges::find_if(available, [&](const Card* card) {
            return MissionsManager::CardSlotAcceptTest(mission.cardSlots[i], *card);
        });
        if (best == available.end()) continue;
        slots[i] = *best;
        available.erase(best);
    }
    return slots;
}

Cards MissionCardFilling::SmartFill(const GameConfigs::LibMission& mission, Cards available) {
    return SmartFiller(mission, std::move(available)).Fill();
}

}  // namespace Qarn
