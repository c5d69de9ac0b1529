/*
 * Parses rows of text into the setup of clan quests and checks what comes out. Single quests are
 * tested by sending the same list of events to each kind and noting which of them count. Whole
 * setups are then asked for boards, arenas and shop items by address, which consists of
 * configuration, season and stage. The choices that vary must depend only on the rows and the
 * arguments, as the game and the server make them separately. Mistakes in the rows are expected in
 * the log.
 */
#include "clans/ClanQuestsSetupData.h"

#include <gmock/gmock.h>

#include <set>
#include <string>
#include <string_view>

#include "cards/Card.h"
#include "combat/units/UnitType.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using testing::HasSubstr;

// A card with everything it needs to exist. The descriptor is built from base and the card from
// the descriptor, so the members must keep this order.
struct TestCard {
    TestCard(CardBaseId id, CardGroup group, AffinityDomain domain, CardRarity rarity)
        : descriptor{base, rarity, nullptr, {}} {
        base.baseId = id;
        base.group = group;
        base.domain = domain;
    }

    FuseEvolveCardBaseDescriptor base;
    const FuseEvolveCardDescriptor descriptor;
    const Card card{descriptor};
};

TEST(ClanQuestsSetupQuestTest, EachKindCountsWhatItIsAbout) {
    using enum QuestEvent;
    const TestCard archer(CardBaseId::TOWER_ARCHER, CardGroup::TOWER, AffinityDomain::Cloud, CardRarity::COMMON),
        twin(CardBaseId::TOWER_ARCHER, CardGroup::TOWER, AffinityDomain::Cloud, CardRarity::RARE),
        freeze(CardBaseId::SPELL_FREEZE, CardGroup::SPELL, AffinityDomain::Moon, CardRarity::COMMON),
        templar(CardBaseId::UNIT_TEMPLAR, CardGroup::UNIT, AffinityDomain::Sun, CardRarity::UNCOMMON);
    UnitType troll, skeleton;
    troll.name = "yeti/troll";
    troll.faction = FactionType::YETI;
    skeleton.name = "undead/skeleton";
    skeleton.faction = FactionType::UNDEAD;

    // Each event has a letter, and the letters of the events that a quest counts form the expected
    // text below. Lower case letters are kills, capitals are mana, digits are cards and towers.
    // The kill marked '-' belongs to the defender and must not appear anywhere.
    const struct {
        char name;
        QuestReport report;
    } events[] = {
        // The archer, his twin, the spell, the hero and nobody kill a troll; the spell and the hero a skeleton
        {'a', {.event = Kill, .card = &archer.card, .unit = &troll}},
        {'b', {.event = Kill, .card = &twin.card, .unit = &troll}},
        {'c', {.event = Kill, .card = &freeze.card, .unit = &troll}},
        {'d', {.event = Kill, .card = &templar.card, .unit = &troll}},
        {'e', {.event = Kill, .unit = &troll}},
        {'f', {.event = Kill, .card = &freeze.card, .unit = &skeleton}},
        {'g', {.event = Kill, .card = &templar.card, .unit = &skeleton}},
        {'-', {.event = Kill, .unit = &troll, .allegiance = Allegiance::DEFENDER}},
        // Mana from each of them
        {'A', {.event = Mana, .amount = 20, .card = &archer.card}},
        {'B', {.event = Mana, .amount = 20, .card = &twin.card}},
        {'C', {.event = Mana, .amount = 20, .card = &freeze.card}},
        {'D', {.event = Mana, .amount = 20, .card = &templar.card}},
        {'E', {.event = Mana, .amount = 5}},
        // Cards that are used, and towers that are improved
        {'1', {.event = CardUse, .card = &archer.card}},
        {'2', {.event = CardUse, .card = &twin.card}},
        {'3', {.event = CardUse, .card = &freeze.card}},
        {'4', {.event = CardUse, .card = &templar.card}},
        {'8', {.event = TowerUpgrade, .card = &archer.card}},
        {'9', {.event = TowerUpgrade, .card = &twin.card}},
    };
    // The words in the rows differ from the names in the code: "epic" finds the twin, who is RARE,
    // "rare" finds the templar, who is UNCOMMON, and "hero" means the group UNIT. The number 10100
    // is the archer and 20600 the freeze spell. Events without a card count only where the quest
    // doesn't ask for a card, so 'e' is in "Kill" and "KillUnit" but not in "KillGroup".
    const struct {
        const char *quest, *counted;
    } cases[] = {
        {"Blank 5", ""},
        {"Kill 5", "abcdefg"},
        {"KillBase 5 10100", "ab"},
        {"KillCard 5 10100 epic", "b"},
        {"KillDomain 5 moon", "cf"},
        {"KillGroup 5 hero", "dg"},
        {"KillRarity 5 common", "acf"},
        {"KillFaction 5 undead", "fg"},
        {"KillFactionBase 5 undead 20600", "f"},
        {"KillFactionCard 5 yeti 10100 common", "a"},
        {"KillFactionDomain 5 undead sun", "g"},
        {"KillFactionGroup 5 yeti tower", "ab"},
        {"KillFactionRarity 5 undead rare", "g"},
        {"KillUnit 5 yeti/troll", "abcde"},
        {"KillUnitBase 5 yeti/troll 10100", "ab"},
        {"KillUnitCard 5 yeti/troll 10100 epic", "b"},
        {"KillUnitDomain 5 yeti/troll sun", "d"},
        {"KillUnitGroup 5 undead/skeleton spell", "f"},
        {"KillUnitRarity 5 yeti/troll common", "ac"},
        {"Mana 5", "ABCDE"},
        {"ManaBase 5 10100", "AB"},
        {"ManaCard 5 10100 common", "A"},
        {"ManaDomain 5 cloud", "AB"},
        {"ManaGroup 5 spell", "C"},
        {"ManaRarity 5 rare", "D"},
        {"UseCard 5", "1234"},
        {"UseCardBase 5 20600", "3"},
        {"UseCardCard 5 10100 epic", "2"},
        {"UseCardDomain 5 cloud", "12"},
        {"UseCardGroup 5 spell", "3"},
        {"UseCardRarity 5 common", "13"},
        {"UpgradeTower 5", "89"},
        {"UpgradeTowerBase 5 10100", "89"},
        {"UpgradeTowerCard 5 10100 epic", "9"},
        {"UpgradeTowerDomain 5 moon", ""},
        {"UpgradeTowerRarity 5 common", "8"},
    };
    std::set<std::string_view> kinds;
    for (const auto& [text, expected] : cases) {
        const ClanQuestsSetupQuest quest(Row(std::string("quest ") + text));
        kinds.insert(quest.handler->name);
        // A blank quest has nothing to do, so its total is 0 even though the row says 5.
        EXPECT_EQ(quest.total, quest.IsBlank() ? 0 : 5);
        std::string counted;
        for (const auto& [name, report] : events) {
            const std::int32_t count = quest.Count(report);
            if (count != 0) counted += name;
            // The whole amount counts, even beyond the total: 20 mana for a quest of 5 is reported
            // as 20. The limit is applied elsewhere.
            if (count != 0) EXPECT_EQ(count, report.amount) << text;
        }
        EXPECT_EQ(counted, expected) << text;
    }
    // There are as many handlers as cases, so no two rows have ended up with the same kind.
    EXPECT_EQ(kinds.size(), 36u);
}

TEST(ClanQuestsSetupQuestTest, SaysWhatIsWrongInARow) {
    // The keys are matched exactly: "tower" is a group but "Tower" isn't. The word "uncommon"
    // isn't a key either, because that rarity is written as "rare".
    const struct {
        const char *quest, *message;
    } cases[] = {
        {"Kil 5", "Failed to construct ClanQuestsSetupQuest with Kil"},
        {"KillGroup 5 Tower", "Unsupported group key Tower"},
        {"KillDomain 5 mars", "Unsupported affinity domain key mars"},
        {"KillRarity 5 uncommon", "Unsupported rarity key uncommon"},
        {"KillCard 5 10101 rare", "Failed to parse card with 10101 rare"},
    };
    Engine::CapturedLog log;
    for (const auto& [quest, message] : cases) {
        const ClanQuestsSetupQuest broken(Row(std::string("quest ") + quest));
        // The log is taken after each row, so that a message is compared with the row that caused
        // it.
        EXPECT_THAT(log.Take(), HasSubstr(message));
    }
}

// Two seasons. The second plays the other board of the first league.
constexpr const char* SETUP = R"(
configuration 1
name_key SPRING
exchange_item 200 0 1 gems 5
configuration 2
board_indexes 1 0
league
league_reward gold 100
gold 10 50 0.5
slot_reward 1 gold 10
slot_reward 1 gems 1
level_reward 1 10 40 0.5 gold 2
board
exchange_item 15 5 3 gold 100
exchange_item 25 5 3 gold 200
level 1 level/snow
level 1 level/sand
bandsetup 0.5 0 herd
row
row_reward gems 3
slot
quest Kill 10
quest Mana 20
quest UseCard 30
slot
row
slot
quest Kill 40
quest Mana 50
quest UseCard 60
board
row
slot
quest UpgradeTower 7
league
board
row
slot
quest Kill 100
)";

// Writes each slot as its row and total, followed by "$" for a gold reward, "*" for another one
// and nothing if there is none. "0:20$ 0:0 1:40$ " is a mana quest for gold and a blank slot in
// row 0, then a kill quest for gold in row 1.
std::string Describe(const ClanQuestsSetupBoard& board) {
    std::string text;
    board.Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t) {
        text += std::to_string(row) + ":" + std::to_string(slot.quest->total) +
                (slot.reward ? slot.reward->type == RewardItemType::GOLD ? "$ " : "* " : " ");
    });
    return text;
}

class ClanQuestsSetupDataTest : public testing::Test {
protected:
    ClanQuestsSetupDataTest() { ParseRows(setup_, SETUP); }
    std::string Board(const ClanQuestsAddress& address) const {
        const auto board = setup_.GetBoardByAddress(address);
        return board ? Describe(*board) : "none";
    }

    ClanQuestsSetupData setup_;
};

TEST_F(ClanQuestsSetupDataTest, EachAddressHasItsBoard) {
    // Configurations 0 and 3 aren't in the rows, and seasons and stages begin at 1, so none of
    // these five has a board.
    EXPECT_EQ(Board({0, 4, 1}), "none");
    EXPECT_EQ(Board({3, 4, 1}), "none");
    EXPECT_EQ(Board({1, 0, 1}), "none");
    EXPECT_EQ(Board({1, 4, 0}), "none");
    EXPECT_EQ(Board({1, 4, -1}), "none");
    // Configuration 2 has the row "board_indexes 1 0", which puts the board with index 1 first.
    EXPECT_EQ(Board({2, 4, 1}), "0:7$ ") << "the second board of the league";
    EXPECT_EQ(Board({1, 4, 2}), "0:100 ");
    EXPECT_EQ(Board({1, 4, 9}), "0:100 ") << "later stages play the last league";

    // The game and the server come to the same board, but another season has others.
    std::set<std::string> boards;
    // Two of the slots offer three quests each, which alone makes nine different boards, and the
    // rewards vary as well. More than 5 in 20 seasons leaves room for repetitions.
    for (int season = 1; season <= 20; ++season) {
        boards.insert(Board({1, season, 1}));
        // A setup that is parsed anew has no memory of earlier calls. If the choice depended on
        // such a state, the two would differ here.
        ClanQuestsSetupData server;
        ParseRows(server, SETUP);
        EXPECT_EQ(Describe(*server.GetBoardByAddress({1, season, 1})), Board({1, season, 1}));
    }
    EXPECT_GT(boards.size(), 5u);
    // Games of other versions must come to it, too.
    EXPECT_EQ(Board({1, 1, 1}), "0:20$ 0:0 1:40$ ");
}

TEST_F(ClanQuestsSetupDataTest, ArenasChangeWithShiftsAndRefreshes) {
    // Lists the arenas as level and most favorable affinity, which are the parts that vary. The
    // band is the same in all of them.
    const auto arenas = [&](int count, int shift, int refreshes) {
        const auto setup = setup_.GetClanQuestsSetup({1, 4, 1}, count, shift, refreshes);
        std::string text;
        for (const ClanQuestsSetupLevel& level : setup->levels) {
            EXPECT_EQ(level.bandSetup->bandFileNames[0], "herd");
            text += level.fileKey + std::to_string(static_cast<int>(*level.affinityFactors.GetMostFavorable())) + " ";
        }
        return text;
    };
    EXPECT_EQ(arenas(0, 0, 0), "");
    EXPECT_EQ(arenas(4, 7, 1), arenas(4, 7, 1));
    std::set<std::string> seen;
    // Shifts and refreshes must each lead to other arenas. Both calls are equal for i = 0, so at
    // most 19 of the 20 texts can differ.
    for (int i = 0; i < 10; ++i) seen.insert({arenas(4, i, 0), arenas(4, 0, i)});
    EXPECT_GT(seen.size(), 15u);

    const auto setup = setup_.GetClanQuestsSetup({1, 4, 1}, 1, 0, 0);
    EXPECT_EQ(setup->goldBase + setup->goldVar, 50);
    // The row "level_reward 1 10 40 0.5 gold 2" begins at 10, grows by 0.5 per second and ends at
    // 40, all times 2 gold. After 30 seconds that is (10 + 15) * 2 = 50, and after 100 seconds the
    // limit gives 40 * 2 = 80.
    for (const auto& [seconds, count] : {std::pair(0, 20), {30, 50}, {100, 80}}) {
        EXPECT_EQ(setup->levels[0].GetReward(static_cast<float>(seconds))->count, count);
    }
    // Credits rise in steps: level 10 still gives 1 and level 11 gives 2, while 56 and 58 both
    // give 11.
    for (const auto& [level, credits] : {std::pair(1, 1), {10, 1}, {11, 2}, {56, 11}, {58, 11}, {100, 29}, {101, 30}}) {
        EXPECT_EQ(ClanQuestsSetup::GetCredits(level), credits) << level;
    }
}

TEST_F(ClanQuestsSetupDataTest, TheShopSellsThingsOfTheBoardAndOfTheSeason) {
    EXPECT_TRUE(setup_.GetExchangeItems({1, 0, 1}).empty());
    const auto items = setup_.GetExchangeItems({1, 7, 1});
    ASSERT_EQ(items.size(), 3u);
    // The items of the board come first and carry its stage, then those of the season with stage
    // 0. Each group has its own index from 0, and the configuration in the ident is 0.
    EXPECT_EQ(items[0].ident, (ClanQuestsExchangeItemIdent{{0, 7, 1}, 0}));
    EXPECT_EQ(items[1].ident, (ClanQuestsExchangeItemIdent{{0, 7, 1}, 1}));
    EXPECT_EQ(items[2].ident, (ClanQuestsExchangeItemIdent{{0, 7, 0}, 0}));
    EXPECT_EQ(items[2].cost, 200);
    // In configuration 2 the first stage plays the board without items, and the configuration
    // itself has none either.
    EXPECT_EQ(setup_.GetExchangeItems({2, 7, 1}).size(), 0u);
}

TEST(ClanQuestsSetupRowsTest, SaysWhatIsWrong) {
    // Many of these keys are valid elsewhere. "gold" belongs into a league, "row" into a board and
    // "exchange_item" into a configuration or a board, so the place is what is wrong.
    const struct {
        const char *rows, *message;
    } cases[] = {
        {"gold 1 2 3", "Unexpected key gold"},
        {"use common", "Unexpected key use"},
        {"league\nrow", "Unexpected key row"},
        {"exchange_item 1 1 1 gold 5", "Unexpected key exchange_item"},
        {"league\nslot_reward 1 gold 10 gems 2", "Invalid reward count with key slot_reward"},
        {"league\nleague_reward", "Invalid empty battle_reward is found for key league_reward"},
        {"configuration 1\nexchange_item 0 0 0 gold 5", "Invalid exchange_item"},
    };
    Engine::CapturedLog log;
    for (const auto& [rows, message] : cases) {
        ClanQuestsSetupData setup;
        ParseRows(setup, rows);
        EXPECT_THAT(log.Take(), HasSubstr(message));
    }
}

}  // namespace
}  // namespace Qarn
