/*
 * Checks that the shipped quest boards for clans can be completed and that their shop sells the
 * expected cards. The first test collects the enemies and factions that appear in the arenas, then
 * goes through the boards of many seasons and leagues and compares each quest with them. The
 * second goes through the configurations themselves, as the offers of the shop are looked up by
 * these. Both read the setup data from the GameManager that the base fixture provides.
 */
#include <set>
#include <string>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "clans/ClanQuestsManager.h"
#include "combat/units/UnitType.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "levels/waves/BandsData.h"
#include "support/PlayerTest.h"

namespace Qarn {
namespace {

// The game's own boards for clans.
class ShippedClanQuests : public PlayerTest {
protected:
    static constexpr std::int32_t Seasons = 30, Leagues = 8, LastLeagueForEverybody = 6;

    static const ClanQuestsSetupData& Quests() { return GameManager::Instance()->ClanQuestsManager()->SetupData(); }
    // Calls `visit` for the boards that clans can get.
    static void VisitAddresses(const auto& visit) {
        for (std::int32_t season = 1; season <= Seasons; ++season) {
            for (std::int32_t league = 1; league <= Leagues; ++league) {
                // Configurations count from 1 and take turns by season. With 3 of them, seasons 1,
                // 2 and 3 get the configurations 2, 3 and 1. The league becomes the stage of the
                // address.
                visit(ClanQuestsAddress{season % Quests().ConfigurationCount() + 1, season, league});
            }
        }
    }
};

TEST_F(ShippedClanQuests, CanBeCompletedByEverybody) {
    std::set<std::string> enemies;
    std::set<FactionType> factions;
    // The arenas of this one address stand for all boards below: a quest about an enemy who isn't
    // in them fails.
    const auto setup = Quests().GetClanQuestsSetup({1, 1, 1}, 50, 0, 0);
    for (const ClanQuestsSetupLevel& arena : setup->levels) {
        const auto level = LevelDataLoader::LoadLevel(TestBattleLocation(arena.fileKey), LevelDataLoadMode::Battle);
        ASSERT_TRUE(level) << arena.fileKey;
        // Enemies are found by following each arena's band setups to their files, and from there
        // to the bands and their groups.
        for (const BandSetupLevelData& bands : level->BandSetups()) {
            for (const std::string& file : bands.bandFileNames) {
                for (const Band& band : BandsData::Get(file).Bands()) {
                    for (const BandGroup& group : band.bandGroups) {
                        enemies.insert(group.unit->name);
                        factions.insert(group.unit->faction);
                    }
                }
            }
        }
    }
    VisitAddresses([&](const ClanQuestsAddress& address) {
        const auto board = Quests().GetBoardByAddress(address);
        EXPECT_FALSE(board->rewards.empty());
        std::size_t tasks = 0;
        board->Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t) {
            using enum ClanQuestsSetupQuestHandler::Filter;
            const ClanQuestsSetupQuest& quest = *slot.quest;
            const std::string name = std::string(quest.handler->name) + " " + quest.unitKey;
            const auto filter = quest.handler->filter;
            ++tasks;
            EXPECT_GT(quest.total, 0) << name;
            // Both the task itself and the row in which it stands need a reward.
            EXPECT_TRUE(slot.reward && board->rows[row].reward) << name;
            // An empty key or an unknown faction means that the quest asks for no particular
            // enemy, so there is nothing to look up.
            EXPECT_TRUE(quest.unitKey.empty() || enemies.contains(quest.unitKey)) << name;
            EXPECT_TRUE(quest.factionType == FactionType::UNKNOWN || factions.contains(quest.factionType)) << name;
            // Up to league 6, quests may ask for any card, a domain or a group, but not for one
            // certain card, which some players may lack.
            if (address.stage <= LastLeagueForEverybody) {
                EXPECT_TRUE(filter == AnyCard || filter == Domain || filter == Group) << name;
            }
            if (filter == Base) {
                EXPECT_TRUE(GameManager::Instance()->FuseEvolveCardLibrary()->GetCardBaseDescriptor(quest.cardBaseId));
            }
        });
        EXPECT_EQ(tasks, 12u);
    });
}

TEST_F(ShippedClanQuests, EachSeasonSellsACard) {
    std::set<std::string> cards;
    for (std::int32_t season = 1; season <= Quests().ConfigurationCount(); ++season) {
        // The season serves as the number of the configuration here, so each configuration is
        // visited once.
        for (const auto& item : Quests().GetExchangeItems({season, 1, 1})) {
            EXPECT_FALSE(item.rewards.empty());
            for (const RewardItem& reward : item.rewards) {
                const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id);
                // Rewards other than cards give a null pointer here and are skipped, so the price
                // of 200 applies to items with a card.
                if (!card) continue;
                const auto* found = GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(*card);
                ASSERT_TRUE(found) << season;
                cards.insert(found->base.file);
                EXPECT_EQ(item.cost, 200);
            }
        }
    }
    // A set ignores repeats and order: the configurations together must sell these cards and no
    // others. A new card in the shop has to be added here.
    EXPECT_EQ(cards, (std::set<std::string>{"blacksmith", "chilli_tree", "sundial"}));
}

}  // namespace
}  // namespace Qarn
