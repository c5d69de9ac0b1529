#include <benchmark/benchmark.h>

#include "battle/spells/PlacedSpells.h"
#include "support/TestBattle.h"

namespace Qarn {
namespace {

// What 40 traps and totems add to a step. 300 enemies stand around, and most of them out of reach. Should be less than
// 20 us.
void TrapsAndTotems(benchmark::State& state) {
    TestBattle battle;
    battle.StartRows();
    for (int i = 0; i < 300; ++i) {
        battle.Enemy(battle.Grunt(), {20 + i % 25 * 40.0f, 40 + static_cast<float>(i / 25) * 55});
    }
    const char* spells[] = {"bear_trap", "big_bomb",   "glyph",        "thunderstorm",   "poison_cloud",
                            "clock",     "stone_head", "hungry_teeth", "healing_spring", "lava"};
    for (int i = 0; i < 40; ++i) {
        battle.fight->CastSpellCard(battle.NewCard(CardGroup::SPELL, spells[i % 10]), Allegiance::DEFENDER,
                                    {60 + i % 8 * 120.0f, 80 + static_cast<float>(i / 8) * 130});
    }
    battle.Step(5);  // the first ones have found somebody
    constexpr float Step = 1 / 60.0f;
    for (auto _ : state) {
        battle.fight->TrapsController().UpdateTick(Step);
        battle.fight->TotemsController().UpdateTick(Step);
    }
}
BENCHMARK(TrapsAndTotems)->Unit(benchmark::kMicrosecond)->Iterations(400);  // before the first ones disappear

}  // namespace
}  // namespace Qarn
