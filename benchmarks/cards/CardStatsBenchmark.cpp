/*
 * Times how a tower, a hero and a spell card work out their score after their level is set.
 * WriteCards fills a temporary content folder with small row files, an App is started on that
 * folder, and the text cache is loaded before the clock runs. The loop then works on one Card, so
 * that no set-up is measured.
 */
#include <benchmark/benchmark.h>

#include "cards/Card.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "engine/files/AtomicFile.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

void WriteCards(const Engine::TemporaryFolder& content) {
    // The ranger's ranged attacks below refer to this file by its name, as "slugtype arrow", so
    // the two have to be renamed together.
    content.Write("slug/arrow.txt", "png arrow.png\nvelocity 600\nsvec 0 0.1 shot1 shot2\nsvec 1 0.1 hit1 hit2");
    // The path is relative, so the benchmark has to be started in the folder that contains
    // "tests".
    content.Write("cards/tower/archer.txt", Engine::ReadFile("tests/data/rows/tower.txt").value());
    content.Write("cards/tower/archer_1.txt", "dup_bonus sharpness target damage_x linear 3 score linear 10");
    // Each card has a pair of such files, which set the same fields to a low and a high value:
    // here score 100 and 190.
    content.Write("cards/tower/archer_1_1_min.txt", "score 100\nslug 0 damage 0 8 3");
    content.Write("cards/tower/archer_1_1_max.txt", "score 190\nslug 0 damage 0 20 7");
    content.Write("cards/unit/ranger.txt",
                  "scml unit/ranger.scml ranger\nvelocity 80\ncasting_cost 20\naction ready idle\naction walk walk\n"
                  "action recover recover\naction melee_attack stab hit_delay 0.4 damage 0 12 6 cooldown 1.1\n"
                  "action ranged_attack shoot1 hit_delay 0.4 slugtype arrow damage 0 12 6 cooldown 1.1\n"
                  "action ranged_attack shoot2 hit_delay 0.4 slugtype arrow damage 0 12 6 cooldown 1.1\n"
                  "action critical_ranged_attack shoot3 hit_delay 0.5 slugtype arrow damage 0 30 10 cooldown 1.4\n"
                  "action deaths die\naction death burn hurt scorch\naction death fall hurt blast");
    content.Write("cards/unit/ranger_1.txt", "dup_bonus vigor target health_x cap 10 linear 5 score linear 10");
    content.Write("cards/unit/ranger_1_1_min.txt", "score 100\nhealth 300");
    content.Write("cards/unit/ranger_1_1_max.txt", "score 190\nhealth 480");
    content.Write("cards/spell/meteor.txt", "handler meteor_strike\ncooldown 20\nradius 80\nattacks 1");
    content.Write("cards/spell/meteor_1.txt", "dup_bonus heat target damage_x cap 10 linear 3 score linear 10");
    content.Write("cards/spell/meteor_1_1_min.txt", "score 100\ndamage 0 60 20");
    content.Write("cards/spell/meteor_1_1_max.txt", "score 190\ndamage 0 100 30");
}

// What a card does when its stats are asked for after a change, once the files of its rank have been read. Should take
// less than 20 us.
void LoadStatsOfCard(benchmark::State& state, CardGroup group, const char* file) {
    const Engine::TemporaryFolder content;
    WriteCards(content);
    // Declared after the folder, and therefore destroyed before it: the files exist as long as the
    // app does.
    const Engine::App app({.contentFolder = content.Path()});
    ResourcesCache::LoadAllTextAssets();
    FuseEvolveCardBaseDescriptor base;
    base.group = group;
    base.file = file;
    const FuseEvolveCardDescriptor descriptor{base, CardRarity::COMMON, nullptr, {}};
    Card card(descriptor, 1, 1, 2);
    for (auto _ : state) {
        // Both calls belong to the measured time. DoNotOptimize keeps the compiler from dropping a
        // score that nobody reads.
        card.SetLevel(5);
        benchmark::DoNotOptimize(card.Score());
    }
}
// The last argument has to match the file names that WriteCards uses in the folder of that card
// group.
BENCHMARK_CAPTURE(LoadStatsOfCard, tower, CardGroup::TOWER, "archer")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(LoadStatsOfCard, hero, CardGroup::UNIT, "ranger")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(LoadStatsOfCard, spell, CardGroup::SPELL, "meteor")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
