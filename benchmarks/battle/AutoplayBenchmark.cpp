#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "battle/autoplay/AutoplayController.h"
#include "spells/SpellType.h"
#include "support/PlayersBattle.h"

namespace Qarn {
namespace {

// Auto-play alone, with 300 enemies, 25 towers, 6 heroes and all kinds of cards. It could buy everything except a card
// that nobody can pay. It saves for that, so that the battle stays the same. A step should take less than 50 us, also
// one with a decision.
void PlayByItself(benchmark::State& state, float secondsPerStep) {
    TestBattle battle;
    std::string rows = TestBattle::Road + std::string("wave 100 0 0 -1 -1\nwave 100 0 0 -1 -1\nwave 100 0 0 -1 -1\n");
    for (int i = 2; i < 35; ++i) rows += fmt::format("item tower base.tow {} {} 0 0 0 0\n", 30 * i, i % 2 ? 450 : 320);
    rows += "collision_map 16 12 64 64 " + std::string(16 * 12, '!');
    std::vector<BattleCard> cards;
    for (const auto& [group, file] : PlayersBattle::CardsFor(10000)) {
        cards.emplace_back(battle.NewCard(group, std::string(file)));
    }
    const Card& meteor = battle.NewCard(CardGroup::SPELL, "meteor");
    auto treasure = std::make_unique<SpellType>(*meteor.GetSpellType());
    treasure->commonCardTypeData.castingCost = 1'000'000;
    cards.emplace_back(Card(meteor.CardDescriptor(), std::move(treasure)));
    battle.StartRows(rows, std::move(cards));
    battle.fight->AutoplayController().SetAutoplayOn();

    UnitsController& units = battle.fight->UnitsController();
    const UnitType& type = battle.Grunt("velocity 1");
    for (int i = 0; i < 25; ++i) battle.Tower("archer");
    for (int i = 0; i < 300; ++i) battle.Walker(type).TeleportAhead(static_cast<float>(2 * i));
    for (int i = 0; i < 6; ++i) units.CreateHero(type, {static_cast<float>(100 * i), 300}, false, 0, nullptr);
    battle.Step(1);
    AutoplayLogic& logic = battle.fight->AutoplayController().Logic();
    for (auto _ : state) {
        logic.UpdateTick(secondsPerStep);
        for (UnitModel* hero : units.Heroes()) hero->trackedUnit = nullptr;
    }
}
void AutoplayStep(benchmark::State& state) { PlayByItself(state, 0); }
BENCHMARK(AutoplayStep)->Unit(benchmark::kMicrosecond);
void AutoplayDecision(benchmark::State& state) { PlayByItself(state, AutoplayLogic::UPDATE_INTERVAL); }
BENCHMARK(AutoplayDecision)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
