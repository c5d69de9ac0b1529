/*
 * Lets autoplay fight small battles and checks what it buys, casts and orders. Start builds a
 * battle from a few cards and waves and switches autoplay on; the test then sets the mana, places
 * towers and slow enemies, steps the time and reads the decisions from Purchases. Each Start
 * begins a new battle, so a test can go through many cases, but towers, enemies and mana have to
 * be set again after it. One test plays a real level several times to show that battles can be
 * repeated exactly.
 */
#include "battle/autoplay/AutoplayController.h"

#include <gtest/gtest.h>

#include <memory>

#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "battle/spells/PlacedSpells.h"
#include "spells/SpellType.h"
#include "support/PlayersBattle.h"

namespace Qarn {
namespace {

// A card with additional rows: {"archer", "casting_cost 90"}.
struct TestCard {
    const char* file;
    // Any row here, even one for the cost, also clears the hints of the card's file; without rows
    // they are kept.
    std::string rows = "";
};

class AutoplayTest : public testing::Test, protected PlayersBattle {
protected:
    // After an empty wave, there is time until the next.
    static constexpr const char* Waves = R"(
wave 100 0 0 -1 -1
wave 100 0 0 -1 -1
group enemy 0_1 mino/grunt 1 0 0 0 0 0 0 0 0
wave 100 0 0 -1 -1
)";

    void Start(const std::vector<TestCard>& cards, const std::string& rows = Waves) {
        std::vector<BattleCard> deck;
        for (const TestCard& card : cards) deck.emplace_back(Improve(card));
        const std::string openField = "\ncollision_map 16 12 64 64 " + std::string(16 * 12, '!');
        StartRows(Road + rows + openField, std::move(deck));
        fight->AutoplayController().SetAutoplayOn();
    }
    void SetMana(std::int32_t mana) {
        // Spends what is there first, so that the battle ends up with the given amount and not
        // with that plus its starting mana.
        fight->ManaController().TrySpendMana(fight->ManaController().CurrentMana());
        fight->ManaController().AddMana(mana);
    }
    // An enemy who hardly moves.
    UnitModel& Snail(float distanceToEnd, const std::string& rows = "") {
        UnitModel& snail = Walker(Grunt("velocity 1\n" + rows));
        // Dist is the way that is left. With 900 left and a distance of 250, the enemy jumps 650
        // ahead.
        snail.TeleportAhead(snail.Dist() - distanceToEnd);
        return snail;
    }
    // Returns the cards that were played, such as "archer freeze", and "upgrade" for upgrades.
    std::string Purchases() const {
        std::string names;
        const auto add = [&](const std::string& name) { names += (names.empty() ? "" : " ") + name; };
        for (const Card* card : fight->UsedCards()) add(card->CardDescriptor().base.file);
        // Upgrades are counted after the cards, whenever they were bought, so "upgrade" comes
        // first only if no card was played.
        for (std::size_t i = 0; i < fight->TowersController().UpgradedTowerCards().size(); ++i) add("upgrade");
        return names;
    }

private:
    // The files of the game, with more rows.
    Card Improve(const TestCard& card) {
        const std::string file = card.file;
        // The file name decides the group, and a name that isn't listed here is taken for a spell.
        // A test with another tower or hero has to add it.
        const bool isTower = file == "archer" || file == "cannon", isHero = file == "templar";
        const CardGroup group = isTower ? CardGroup::TOWER : isHero ? CardGroup::UNIT : CardGroup::SPELL;
        const Card& original = NewCard(group, file);
        const auto copy = [&](const auto& type) {
            // The rows go into a copy, so the type of the original card stays as it is for later
            // cases.
            auto improved = std::make_shared<std::remove_cvref_t<decltype(type)>>(type);
            // Has to happen before the rows are parsed, or hints of the file would mix with those
            // of the test.
            if (!card.rows.empty()) improved->versusAIHints = {};
            ParseRows(*improved, card.rows);
            return Card(original.CardDescriptor(), std::move(improved));
        };
        if (isTower) return copy(*original.GetTowerType());
        return isHero ? copy(*original.GetUnitType()) : copy(*original.GetSpellType());
    }
};

TEST_F(AutoplayTest, SavesManaForTheDearestCard) {
    const std::string spell = "casting_cost 20\nversus_ai_hints target_allegiance enemy ";
    struct Case {
        const char* what;
        std::vector<TestCard> cards;
        std::int32_t mana;
        bool buys;
        const char* waves = Waves;
        int towers = 0;  // that are there already
    };
    // The cases come in pairs that differ in one thing. With 80 mana the archer waits for the
    // cannon, with 90 it doesn't, and in the last wave 80 is enough, as there is nothing left to
    // save for. A card with a casting_count of 0 is used up, so its price of 500 holds nothing
    // back. Two towers fill the places of the road, which makes the cannon useless and frees the
    // mana for the spell.
    for (const Case& c : std::vector<Case>{
             {"has the price", {{"archer"}}, 60, true},
             {"saves for the cannon", {{"archer"}, {"cannon"}}, 80, false},
             {"has saved enough", {{"archer"}, {"cannon"}}, 90, true},
             {"a used card doesn't count", {{"archer"}, {"meteor", "casting_cost 500\ncasting_count 0"}}, 60, true},
             {"saves for the cannon", {{"cannon"}, {"meteor", spell}}, 40, false},
             {"a chance that mustn't be missed", {{"cannon"}, {"meteor", spell + "opportunistic"}}, 40, true},
             {"the last wave has come",
              {{"archer"}, {"cannon"}},
              80,
              true,
              "wave 100 0 0 -1 -1\ngroup enemy 0_1 mino/grunt 1 0 0 0 0 0 0 0 0"},
             {"no place for a cannon", {{"cannon"}, {"meteor", spell}}, 40, true, Waves, 2},
             {"saves for upgrades", {{"cannon"}}, 30, false, Waves, 1},
         }) {
        SCOPED_TRACE(testing::Message() << c.what << ", " << c.mana << " mana");
        Start(c.cards, c.waves);
        for (int i = 0; i < c.towers; ++i) Tower("archer");
        SetMana(c.mana);
        // Far enough from the end not to be an emergency, which would change what autoplay buys.
        Snail(800);
        Step(8);
        EXPECT_EQ(!Purchases().empty(), c.buys) << Purchases();
    }
}

TEST_F(AutoplayTest, UsesTheRightCardInAnEmergency) {
    const std::string lastResort = "versus_ai_hints last_resort 1 ";
    struct Case {
        std::vector<TestCard> cards;
        const char* first;  // the card that is played first, or ""
        std::string enemy = "";
        int enemies = 1;
        float distance = 250;
    };
    // An enemy 250 from the end is an emergency and one at 400 isn't. In an emergency a last
    // resort is played even while the cannon for 900 is being saved for. Among several, the hints
    // decide: a cluster spell loses against one enemy and wins against five, a last_resort of 20
    // beats 1, and physical damage loses against an enemy who resists it. A spell that takes too
    // long or can't hit the enemy isn't played at all.
    for (const Case& c : std::vector<Case>{
             {{{"meteor", "versus_ai_hints target_allegiance enemy"}}, ""},
             {{{"meteor", lastResort}, {"cannon", "casting_cost 900"}}, "meteor"},
             {{{"meteor", lastResort}, {"cannon", "casting_cost 900"}}, "", "", 1, 400},
             {{{"meteor", lastResort + "cluster"}, {"freeze", lastResort}}, "freeze"},
             {{{"meteor", lastResort + "cluster"}, {"freeze", lastResort}}, "meteor", "", 5},
             {{{"meteor", lastResort}, {"freeze", "versus_ai_hints last_resort 20"}}, "freeze"},
             {{{"meteor", lastResort + "damage_physical"}, {"freeze", lastResort}}, "freeze", "resist 0 50"},
             {{{"meteor", lastResort + "ignore_flyers"}}, "", "immunity melee"},
             {{{"meteor", lastResort + "activation_time 300"}}, ""},
             {{{"meteor", lastResort + "activation_time 200"}}, "meteor"},
             {{{"templar", lastResort}}, "templar"},
             {{{"archer", lastResort}}, "archer", "", 1, 300},
         }) {
        SCOPED_TRACE(testing::Message() << c.cards[0].rows << " / " << c.enemy << ", " << c.enemies << " enemies");
        Start(c.cards);
        SetMana(200);
        for (int i = 0; i < c.enemies; ++i) Snail(c.distance, "health 100000\n" + c.enemy);
        Step(0.5f);
        const std::string purchases = Purchases();
        // Autoplay may go on buying, so just the first word counts. Without a space, find gives
        // npos and substr the whole text, which is empty if nothing was bought.
        EXPECT_EQ(purchases.substr(0, purchases.find(' ')), c.first);
    }
}

TEST_F(AutoplayTest, LeavesAnEmergencyToTrapsAndTowers) {
    const TestCard meteor{"meteor", "versus_ai_hints last_resort 1 last_resort_defer"};
    Start({meteor});
    UnitModel& enemy = Snail(250, "health 100000");
    // The trap lasts 4 seconds but would wait 99 before it acts, so it does nothing to the enemy.
    // It counts as help after 3 seconds and is gone after 5.
    fight->TrapsController().Add(*fight, NewCard(CardGroup::SPELL, "bear_trap"), Allegiance::DEFENDER,
                                 enemy.LevelPosition(), TrapSetup{.radius = 30, .lifetime = 4, .initialDelay = 99});
    Step(3);
    EXPECT_EQ(Purchases(), "") << "there is a trap";
    Step(2);
    EXPECT_EQ(Purchases(), "meteor") << "there was a trap";

    Start({meteor});
    Tower("archer", 1);
    Snail(250, "health 100000");
    Step(3);
    EXPECT_EQ(Purchases(), "") << "an archer shoots at him";
    Snail(240, "health 100000");
    Step(1);
    EXPECT_EQ(Purchases(), "meteor") << "one archer can't stop two";
}

TEST_F(AutoplayTest, SendsHeroesWhereTowersHelpThem) {
    for (const bool hasTower : {false, true}) {
        Start({{"archer"}, {"cannon"}});
        SetMana(80);  // enough to think about archers, but not to build one
        if (hasTower) Tower("archer");
        UnitModel& enemy = Snail(600, "health 100000");
        Step(2);
        UnitModel& hero = fight->UnitsController().CreateHero(Grunt(), {900, 384}, false, 0, nullptr);
        // Both heroes start at the same place, so a difference between them can come only from the
        // player's order.
        UnitModel& other = fight->UnitsController().CreateHero(Grunt(), {900, 384}, false, 0, nullptr);
        other.Relocate({1000, 384}, true, true);
        Step(0.1f);
        EXPECT_EQ(hero.trackedUnit, hasTower ? &enemy : nullptr);
        EXPECT_EQ(other.trackedUnit, nullptr) << "the player has sent him";
    }
}

TEST_F(AutoplayTest, ABattleIsItsLevelItsSeedAndWhenAutoplayWasOn) {
    struct Outcome {
        float time;
        std::int32_t lives;
        std::string purchases;
        // Times are compared exactly, so the smallest difference between two runs fails the test.
        bool operator==(const Outcome&) const = default;
    };
    picksDeck = true;
    const auto play = [&](float offAfter) {
        StartLevel("level/two_roads", LevelDifficulty::Hard, 3);
        fight->AutoplayController().SetAutoplayOn();
        while (!fight->BattleEnded()) {
            Step(0.5f);
            // Looked at after each half second, so that autoplay stops at the same step in each
            // run with the same limit.
            if (fight->BattleTimer().BattleTime() > offAfter) fight->AutoplayController().SetAutoplayOff();
        }
        return Outcome{fight->BattleTimer().BattleTime(), fight->LifeController().CurrentLife(), Purchases()};
    };
    const Outcome first = play(1000), interrupted = play(40);
    // Another battle lies between the two equal ones, so this also fails if something is carried
    // over from one battle to the next.
    EXPECT_EQ(play(1000), first);
    EXPECT_EQ(play(40), interrupted);
    EXPECT_NE(first, interrupted);
}

TEST_F(AutoplayTest, SpendsLeftoverManaOnTowersThatHardlyReachThePath) {
    Start({}, std::string("item tower base.tow 500 740 0 0 0 0\n") + Waves);
    Tower("cannon", 2);
    SetMana(0);
    Snail(900);
    Step(3);
    EXPECT_EQ(Purchases(), "");
    SetMana(1000);
    Step(10);
    // Both upgrades of the tower have to be bought, not just the first one.
    for (std::size_t i = 0; i < 2; ++i) EXPECT_GT(fight->TowersController().Towers()[0].GetUpgradeRank(i), 0);
}

}  // namespace
}  // namespace Qarn
