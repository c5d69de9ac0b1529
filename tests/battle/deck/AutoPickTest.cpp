/*
 * Checks which deck the automatic pick makes of a given collection, level and set of quests. Add
 * creates cards with falling scores and gives them short names, a test describes the level in
 * level_ and the wishes in quests_, and Pick returns the chosen names in the order of the deck. As
 * scores differ by just 1 within a group, a small bonus is enough to turn the order, which makes
 * the effect of a hint visible. The last test compares finished decks instead.
 */
#include <gtest/gtest.h>

#include <array>
#include <deque>
#include <map>

#include "battle/deck/BattleDeckAutoPickMechanism.h"
#include "battle/deck/BattleDeckUtils.h"
#include "cards/Card.h"
#include "combat/towers/TowerType.h"
#include "levels/AutoPickLevelInfo.h"
#include "spells/SpellType.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using enum CardGroup;

// The player's cards. The first of each group is called T1, U1 or S1, and each is a little weaker than the one before.
class AutoPickTest : public testing::Test {
protected:
    const Card& Add(CardGroup group, const std::string& rows = "") {
        const int number = ++counts_[group];
        // The first card of a group gets 99, the second 98. The rows of the test come last, so
        // that a "score 5" among them replaces this score.
        const std::string stats = "score " + std::to_string(100 - number) + "\ncasting_count 3\n" + rows;
        std::shared_ptr<const ICardTypeObject> type;
        if (group == TOWER) type = std::make_shared<TowerType>(ReadRows<TowerType>(stats));
        if (group == UNIT) type = std::make_shared<UnitType>(ReadRows<UnitType>(stats));
        if (group == SPELL) type = std::make_shared<SpellType>(ReadRows<SpellType>(stats));
        FuseEvolveCardBaseDescriptor& base = bases_.emplace_back();
        // The new base is already counted, so the first card gets the value at index 1 and the one
        // at 0 is skipped. No two cards share an id, as quests and decks tell cards apart by it.
        base.baseId = Engine::Enum::Values<CardBaseId>()[bases_.size()];
        base.group = group;
        const auto& descriptor =
            descriptors_.emplace_back(base, CardRarity::COMMON, nullptr, std::vector<UpgradeMaterial>());
        const Card& card = cards_.emplace_back(descriptor, std::move(type));
        names_[&card] = (group == TOWER ? "T" : group == UNIT ? "U" : "S") + std::to_string(number);
        return card;
    }
    void Add(int towers, int units, int spells) {
        for (; towers > 0; --towers) Add(TOWER);
        for (; units > 0; --units) Add(UNIT);
        for (; spells > 0; --spells) Add(SPELL);
    }
    void AddEnemy(const std::string& rows = "") {
        auto type = ReadRows<UnitType>("health 100\nfaction orc\n" + rows);
        type.name = "wolf/runner";
        level_.unitsInfo.AddUnitType(type, 1);
    }
    std::string Pick(int slots, const char* forced = nullptr) {
        std::vector<const Card*> source;
        const Card* forcedCard = nullptr;
        for (const Card& card : cards_) {
            source.push_back(&card);
            // The forced card is given by its short name; a name that no card has would leave the
            // pick free.
            if (forced && names_[&card] == forced) forcedCard = &card;
        }
        std::string names;
        for (const Card* card : BattleDeckAutoPickMechanism::AutoPick(source, level_, slots, quests_, forcedCard)) {
            names += (names.empty() ? "" : " ") + names_[card];
        }
        return names;
    }
    void Clear() {
        // Cards refer to descriptors and those to bases, so what refers to others is cleared
        // first. The counts go too, so that names start again at 1.
        names_.clear();
        counts_.clear();
        cards_.clear();
        descriptors_.clear();
        bases_.clear();
        quests_.clear();
        level_ = {};
    }

    AutoPickLevelInfo level_;
    std::vector<BattleDeckAutoPickCard> quests_;

private:
    // Deques, because their elements stay in place when more are added at the end: the cards hold
    // on to descriptors and bases, and names_ finds a card by its address.
    std::deque<FuseEvolveCardBaseDescriptor> bases_;
    std::deque<FuseEvolveCardDescriptor> descriptors_;
    std::deque<Card> cards_;
    std::map<const Card*, std::string> names_;
    std::map<CardGroup, int> counts_;
};

TEST_F(AutoPickTest, FillsTheSlots) {
    struct Case {
        std::array<int, 3> cards;  // towers, heroes and spells
        int slots, places;
        const char* deck;
        const char* prohibited = "";
        const char* forced = nullptr;
    };
    // More places for towers bring more towers: of 8 slots 3 with 7 places, but 7 with 99. A group
    // that has too few cards or is prohibited leaves its slots to the others, and three cards in
    // all make a deck of three. A forced card comes first and takes a slot of its own group: with
    // 3 places there are two spells, S1 S2 or S5 S1. It is used even if its group is prohibited.
    for (const Case& c : {
             Case{{8, 8, 8}, 8, 7, "T1 T2 T3 U1 U2 S1 S2 S3"},
             {{8, 8, 8}, 8, 99, "T1 T2 T3 T4 T5 T6 T7 S1"},
             {{8, 0, 0}, 6, 2, "T1 T2 T3 T4 T5 T6"},
             {{8, 1, 1}, 6, 0, "T1 T2 T3 T4 U1 S1"},
             {{1, 8, 1}, 6, 9, "T1 U1 U2 U3 U4 S1"},
             {{1, 1, 1}, 6, 9, "T1 U1 S1"},
             {{8, 8, 8}, 6, 3, "U1 U2 U3 S1 S2 S3", "T"},
             {{8, 8, 2}, 6, 3, "T1 T2 T3 T4 S1 S2", "U"},
             {{8, 8, 8}, 6, 3, "T1 U1 U2 U3 U4 U5", "S"},
             {{8, 8, 8}, 6, 4, "T5 T1 U1 U2 S1 S2", "", "T5"},
             {{8, 8, 8}, 6, 3, "U5 T1 U1 U2 S1 S2", "", "U5"},
             {{8, 8, 8}, 6, 3, "S5 T1 U1 U2 U3 S1", "", "S5"},
             {{1, 8, 1}, 6, 3, "S1 T1 U1 U2 U3 U4", "", "S1"},
             {{1, 1, 8}, 6, 3, "U1 T1 S1 S2 S3 S4", "U", "U1"},
         }) {
        SCOPED_TRACE(c.deck);
        Clear();
        Add(c.cards[0], c.cards[1], c.cards[2]);
        level_.towerSlots = c.places;
        // One side has to be a std::string, as two char pointers would be compared by address.
        level_.prohibitTowers = c.prohibited == std::string("T");
        level_.prohibitUnits = c.prohibited == std::string("U");
        level_.prohibitSpells = c.prohibited == std::string("S");
        EXPECT_EQ(Pick(c.slots, c.forced), c.deck);
    }
}

TEST_F(AutoPickTest, PrefersWhatTheLevelCallsFor) {
    struct Case {
        const char *firstHints, *secondHints, *enemies, *deck;
    };
    // T1 has 99 points and T2 98, so a factor of 1.1 lifts T2 to 107.8 and turns the order. Hints
    // against bosses or invisible enemies count only if the level has such enemies. The other
    // cases weaken T1: by a resistance to its damage, or by factions that don't include the orc of
    // AddEnemy.
    for (const Case& c : {
             Case{"", "", "", "T1 T2"},
             {"", "score_factor 1.1", "", "T2 T1"},
             {"", "cluster", "", "T2 T1"},
             {"", "sniper", "", "T1 T2"},
             {"", "sniper", "boss", "T2 T1"},
             {"", "invisible", "invisible", "T2 T1"},
             {"damage_physical", "", "resist 0 1", "T2 T1"},
             {"damage_magic", "", "resist 0 1", "T1 T2"},
             {"factions mino ;", "", "", "T2 T1"},
             {"factions mino orc ;", "", "", "T1 T2"},
         }) {
        SCOPED_TRACE(testing::Message() << c.firstHints << " / " << c.secondHints << " / " << c.enemies);
        Clear();
        AddEnemy(c.enemies);
        for (const char* hints : {c.firstHints, c.secondHints}) Add(TOWER, std::string("versus_ai_hints ") + hints);
        EXPECT_EQ(Pick(2), c.deck);
    }

    Clear();
    // T3 has the same hint as T2 but falls behind T1, so the bonus is given once.
    for (const char* hints : {"", "cluster", "cluster"}) Add(TOWER, std::string("versus_ai_hints ") + hints);
    EXPECT_EQ(Pick(3), "T2 T1 T3") << "one tower against crowds is enough";
}

TEST_F(AutoPickTest, FavoursOneCardThatAQuestAsksFor) {
    AddEnemy();
    Add(TOWER);
    const FuseEvolveCardIdent weak = Add(TOWER, "score 5").CardDescriptor().Ident();
    const FuseEvolveCardIdent weaker = Add(TOWER, "score 3").CardDescriptor().Ident();
    const FuseEvolveCardIdent anyRarity{weaker.baseId, CardRarity::UNDEFINED};
    const FuseEvolveCardIdent other{weak.baseId, CardRarity::EPIC};
    struct Case {
        std::vector<BattleDeckAutoPickCard> quests;
        const char* deck;
    };
    // The scores are 99, 5 and 3, so without a quest T3 is last. Of two cards that are asked for,
    // just the better one is moved up. A quest for any rarity helps less: T3 passes T2 but not T1.
    // Another rarity, or an enemy or faction that the level doesn't have, changes nothing.
    for (const Case& c : std::vector<Case>{
             {{}, "T1 T2 T3"},
             {{{weaker, {}}}, "T3 T1 T2"},
             {{{weaker, {}}, {weak, {}}}, "T2 T1 T3"},
             {{{anyRarity, {}}}, "T1 T3 T2"},
             {{{other, {}}}, "T1 T2 T3"},
             {{{weaker, "wolf/runner"}}, "T3 T1 T2"},
             {{{weaker, "wolf/howler"}}, "T1 T2 T3"},
             {{{weaker, {}, FactionType::ORC}}, "T3 T1 T2"},
             {{{weaker, {}, FactionType::MINO}}, "T1 T2 T3"},
         }) {
        quests_ = c.quests;
        EXPECT_EQ(Pick(3), c.deck);
    }
}

TEST_F(AutoPickTest, DecksAreEqualIfTheirCardsAre) {
    const Card &first = Add(TOWER), &second = Add(SPELL);
    const std::array cards{&first, &second}, turned{&second, &first};
    EXPECT_TRUE(BattleDeckUtils::CardsEquals(cards, cards));
    // The order counts: the same two cards the other way round are another deck.
    EXPECT_FALSE(BattleDeckUtils::CardsEquals(cards, turned));
    EXPECT_FALSE(BattleDeckUtils::CardsEquals(cards, std::span(cards).first(1)));

    SavedMap<BattleDeckIndex, FuseEvolveCardSaveData::Deck> decks, others;
    decks.GetOrAdd(BattleDeckIndex::Sun).emplace_back(first.CardDescriptor().Ident());
    EXPECT_FALSE(BattleDeckUtils::AllBattleDecksEquals(decks, others));
    // The same cards under another index aren't equal, and neither is an additional deck in just
    // one of the maps, as the next step shows.
    others.GetOrAdd(BattleDeckIndex::Moon) = decks.At(BattleDeckIndex::Sun);
    EXPECT_FALSE(BattleDeckUtils::AllBattleDecksEquals(decks, others));
    others.GetOrAdd(BattleDeckIndex::Sun) = decks.At(BattleDeckIndex::Sun);
    EXPECT_FALSE(BattleDeckUtils::AllBattleDecksEquals(decks, others));
    others.Remove(BattleDeckIndex::Moon);
    EXPECT_TRUE(BattleDeckUtils::AllBattleDecksEquals(decks, others));
    others.At(BattleDeckIndex::Sun).emplace_back(second.CardDescriptor().Ident());
    EXPECT_FALSE(BattleDeckUtils::AllBattleDecksEquals(decks, others));
}

}  // namespace
}  // namespace Qarn
