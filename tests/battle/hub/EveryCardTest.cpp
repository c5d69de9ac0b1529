#include <fmt/format.h>
#include <gmock/gmock.h>

#include "battle/hub/BattleTimer.h"
#include "battle/hub/ManaController.h"
#include "battle/slugs/SlugsController.h"
#include "cards/library/CardsGenerator.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/towers/TowerType.h"
#include "levels/scene/TowerSlot.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

// Lets every tower and hero of the game fight for both sides, with all of its upgrades.
class EveryCard : public BattleTest {
protected:
    static constexpr int Steps = 480;

    EveryCard() {
        constexpr std::int32_t LastRank = 3;
        const FuseEvolveCardLibrary& library = *GameManager::Instance()->FuseEvolveCardLibrary();
        for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT}) {
            for (const CardBaseId id : library.GetCardBaseIds(group)) {
                cards_.push_back(CardsGenerator::GenerateCard(id, library.GetCardRarities(id).front(), LastRank, 1, 0));
            }
        }
    }

    void Start() {
        StartRows(std::string(Road) +
                  "mana_normal 100000\nwave 1 0 0 1 -1 0 -1\n"
                  "group enemy 0_1 mino/grunt 3 0 0 5 0 0 20 0 0\n");
        Prepare();
    }
    void Restart() {
        fight->ResetLevelForBattleRestart();
        fight->StartFight({});
        Prepare();
    }
    // Units of both sides wait on the road, and others come along it.
    void Prepare() {
        for (const char* enemy : {"mino/grunt", "wolf/runner", "bee/worker", "undead/skeleton"}) {
            Enemy(enemy, {480 + 20 * static_cast<float>(fight->UnitsController().Enemies().size()), 384});
        }
        for (const float x : {440.0f, 620.0f}) Defender("npc/chivalric_call", {x, 400});
        CallWave();
    }

    void Play(const Card& card, Allegiance side) {
        if (const UnitType* hero = card.GetUnitType()) {
            if (side == Allegiance::ENEMY) return (void)Enemy(*hero, {560, 384});
            fight->UnitsController().CreateHero(*hero, {560, 400}, true, 0, &card);
            return;
        }
        auto& type = types_.emplace_back(std::make_unique<TowerType>(*card.GetTowerType()));
        if (side == Allegiance::ENEMY) type->targetAllegiance = Allegiance::DEFENDER;
        TowerSlot& slot = *fight->TowerSlotsController().TowerSlots().front();
        fight->TowersController().CreateTower(*type, slot, card);
        fight->TowerSlotsController().DestroySlot(slot);
    }

    // What the player does in the middle of the battle: he buys all upgrades, and sends the hero away.
    void Command() {
        for (TowerModel& tower : fight->TowersController().Towers()) {
            for (std::size_t i = 0; i < tower.Type().upgrades.size(); ++i) {
                while (tower.GetNextUpgradeLevel(i)) fight->TowersController().PerformUpgrade(tower, i);
            }
            EXPECT_FALSE(tower.HasUpgradesLeft());
        }
        for (UnitModel* hero : fight->UnitsController().Heroes()) hero->Relocate({380, 384}, true, true);
    }

    // Plays for so many steps, four times as fast and with pauses if the player is restless. Returns all that matters.
    std::string Fight(bool isRestless, int steps = Steps) {
        const int speed = isRestless ? 4 : 1;
        fight->HandleFastForwardToggle(true, static_cast<float>(speed));
        for (int step = 0; step < steps; step += speed) {
            if (step == Steps / 3) Command();
            Step();
            if (!isRestless || step % 80 != 0) continue;
            fight->PauseBattle();
            Step(0.3f);
            fight->UnpauseBattle();
        }
        std::string result = fmt::format("{} mana, {} projectiles, chance {}", fight->ManaController().CurrentMana(),
                                         fight->SlugsController().Count(), fight->Random().Next(1'000'000));
        for (const TowerModel& tower : fight->TowersController().Towers()) {
            result += fmt::format("; tower {}", tower.ReloadSeconds());
        }
        for (const auto* units : {&fight->UnitsController().Enemies(), &fight->UnitsController().Defenders()}) {
            for (const UnitModel* unit : *units) {
                result += fmt::format("; {} {} {} {}", unit->Type().name, unit->LevelPosition().x,
                                      unit->LevelPosition().y, unit->CurrentHealth());
            }
        }
        return result;
    }

    std::vector<std::unique_ptr<Card>> cards_;

private:
    std::vector<std::unique_ptr<TowerType>> types_;  // outlive the battle
};

// Whatever the speed of the battle is, however often it is paused, and after a restart.
TEST_F(EveryCard, DoesTheSameInEachBattle) {
    ASSERT_GT(cards_.size(), 10);
    Start();
    const std::string without = Fight(false);
    for (const auto& card : cards_) {
        for (const Allegiance side : {Allegiance::DEFENDER, Allegiance::ENEMY}) {
            SCOPED_TRACE(card->CardDescriptor().LogName() + (side == Allegiance::ENEMY ? " as an enemy" : ""));
            Start();
            Play(*card, side);
            const std::string expected = Fight(false);
            EXPECT_NE(expected, without) << "it does nothing";
            Start();
            Play(*card, side);
            Fight(false, Steps / 2);
            Restart();
            Play(*card, side);
            EXPECT_EQ(Fight(true), expected);
        }
    }
}

// Gobblers swallow magic, and trolls heal faster than weak towers hurt them. Who can't kill them has to let them pass
// in the end, or the battle would never end.
TEST_F(EveryCard, HoldsNobodyForEver) {
    constexpr int LongestWay = 240;  // seconds
    const UnitType& unbeatable = Grunt("health 1000000\nvelocity 24\n");
    for (const UnitType* enemy : {&TypeOf("slime/gobbler"), &unbeatable}) {
        for (const auto& card : cards_) {
            if (!card->GetTowerType()) continue;
            StartRows(std::string(Road) + "mana_normal 100000\n");
            for (int towers = 0; towers < 2; ++towers) Play(*card, Allegiance::DEFENDER);
            Command();
            Walker(*enemy);
            const auto& enemies = fight->UnitsController().Enemies();
            for (int second = 0; second < LongestWay && !enemies.empty(); ++second) Step(1);
            EXPECT_THAT(enemies, testing::IsEmpty())
                << enemy->health << " health, " << card->CardDescriptor().LogName();
        }
    }
}

}  // namespace
}  // namespace Qarn
