/*
 * Spends a wave's points on bands and lays the units of these out in time along the paths.
 * AppendBands collects pointers to bands, GenerateBandInstances buys bands and extra units until
 * the points run out, and the two wave functions give each bought band a path and a start and turn
 * its groups into spawns. Each path has its own clock, so bands on one path follow each other
 * while those on different paths overlap. Bands have to be appended first; without them, waves
 * have no spawns.
 */
#include "levels/waves/BandManager.h"

#include <algorithm>
#include <cmath>

#include "combat/units/UnitType.h"
#include "engine/base/Numbers.h"
#include "framework/extensions/ListExtensions.h"
#include "levels/geometry/Pathway.h"

namespace Qarn {

// All functions draw random numbers in a fixed order, so that a seed always gives the same waves.

namespace {

// Draws even if delayRandom is 0, so the number of draws doesn't depend on the delays of a band. A
// fraction of 0.5 turns 2 and 3 into 3.5.
float DrawDelay(float delay, float delayRandom, Engine::Random& random) {
    return static_cast<float>(delay + delayRandom * random.Fraction());
}

// A limit below 1 is open: with waveMin 3 and waveMax 0, the band may come from wave 3 on.
bool MayComeInWave(const Band& band, std::int32_t waveNumber) {
    if (waveNumber < 0) return true;
    return (band.waveMin < 1 || waveNumber >= band.waveMin) && (band.waveMax < 1 || waveNumber <= band.waveMax);
}

// Draws the next band of a wave. Removes candidates that cost more than the points, and returns null if none is left.
const Band* DrawBand(std::vector<const Band*>& candidates, std::int32_t points, Engine::Random& random) {
    constexpr int MAX_REROLLS = 1000;  // ends the search if all bands have a `reroll` of 0
    int rerolls = 0;
    while (!candidates.empty()) {
        const std::int32_t index = random.Next(static_cast<std::int32_t>(candidates.size()));
        const Band* band = candidates[index];
        // Points go down while a wave is paid for, so a band that is too dear now stays so and can
        // leave the caller's list for good.
        if (band->pointsMin > points) {
            candidates.erase(candidates.begin() + index);
            continue;
        }
        // A low `reroll` rejects the band more often, and another is drawn. The last candidate is
        // taken without a fraction being drawn.
        if (candidates.size() < 2 || random.Fraction() <= band->reroll || ++rerolls > MAX_REROLLS) return band;
    }
    return nullptr;
}

// Draws how many units each group has, and subtracts what they cost from the points.
std::vector<std::int32_t> DrawNumbers(const Band& band, std::int32_t& points, Engine::Random& random) {
    std::vector<std::int32_t> numbers, extra;
    for (const BandGroup& group : band.bandGroups) {
        numbers.push_back(group.number);
        // The + 1 makes numberRandom itself possible.
        extra.push_back(group.numberRandom >= 1 ? random.Next(group.numberRandom + 1) : 0);
    }
    // DrawBand has checked that the points cover this.
    points -= band.pointsMin;

    // The groups take turns in buying another unit, until they have enough or can't pay.
    for (bool bought = true; bought;) {
        // With 100 points left and prices of 30 and 50, the first round buys one unit of each and
        // leaves 20. The second round can't pay for either group, buys nothing and so ends the
        // loop.
        bought = false;
        for (std::size_t i = 0; i < numbers.size(); ++i) {
            if (extra[i] == 0) continue;
            const std::int32_t price = Engine::ToInt(band.bandGroups[i].unit->health * band.weight);
            if (points < price) {
                extra[i] = 0;
                continue;
            }
            points -= price;
            ++numbers[i];
            --extra[i];
            bought = true;
        }
    }
    return numbers;
}

// Adds the units of a band that comes at a time. Returns the time after its last group.
float AddSpawns(BattleWaveData& wave, const BandInstance& instance, float time, const Pathway& path,
                std::int32_t powerLevel, Engine::Random& random) {
    const std::vector<BandGroup>& groups = instance.band->bandGroups;
    for (std::size_t i = 0; i < groups.size(); ++i) {
        float groupTime = time + DrawDelay(groups[i].preDelay, groups[i].preDelayRandom, random);
        const auto spawns =
            SpawnUnitData::CreateFromBandGroup(groups[i], groupTime, instance.numbers[i], path, random, powerLevel);
        wave.spawns.insert(wave.spawns.end(), spawns.begin(), spawns.end());
        // A pack leaves the clock alone, so the next delay counts from the same moment: at time
        // 10, a pack with a delay of 2 is placed at 12, and a next group with a delay of 1 at 11.
        if (!groups[i].isPack) time = groupTime;
    }
    return time;
}

}  // namespace

void BandManager::AppendBands(const std::string& fileName) {
    for (const Band& band : BandsData::Get(fileName).Bands()) {
        // The pointers lead into the cache of BandsData, whose entries keep their place. A file
        // that is appended twice has its bands in the list twice, which makes them likelier.
        if (band.minAvatarLevel <= avatarLevel_) bands_.push_back(&band);
    }
}

std::vector<BandInstance> BandManager::GenerateBandInstances(Engine::Random& random, std::int32_t waveNumber,
                                                             std::int32_t points, float difficulty) const {
    std::vector<const Band*> candidates;
    for (const Band* band : bands_) {
        // A band that costs nothing has to stay out: buying it wouldn't lower the points, and the
        // loop below would run up to MAX_BANDS.
        if (band->difficultyThreshold <= difficulty && band->pointsMin > 0 && MayComeInWave(*band, waveNumber)) {
            candidates.push_back(band);
        }
    }
    constexpr std::size_t MAX_BANDS = 10'000;  // no battle could show more
    std::vector<BandInstance> instances;
    while (points > 0 && instances.size() < MAX_BANDS) {
        const Band* band = DrawBand(candidates, points, random);
        // Points too few for any candidate are lost.
        if (!band) break;
        instances.push_back({band, DrawNumbers(*band, points, random)});
    }
    // The last purchases tend to be cheap bands, as few points are left by then. Shuffling spreads
    // them over the wave.
    Brimwick::Extensions::Shuffle(instances, random);
    return instances;
}

std::vector<BattleWaveData> BandManager::GenerateWaves(Engine::Random& random, Paths paths, std::int32_t powerLevel,
                                                       const ArenaLevelData& arena) const {
    const float difficulty = arena.Difficulty();
    std::vector<BattleWaveData> waves;
    for (std::int32_t waveNumber = 1; waveNumber <= arena.wavesMin; ++waveNumber) {
        BattleWaveData& wave = waves.emplace_back();
        wave.timeDelta = arena.waveSeconds;
        const auto growth = static_cast<float>(std::pow(waveNumber, arena.exponent));
        // With an exponent of 2 and 1000 points, wave 3 gets 9000. The lower limit of 1 keeps a
        // negative exponent from shrinking later waves below the first.
        const std::int32_t points = Engine::ToInt(std::max(growth, 1.0f) * static_cast<float>(arena.Points()));

        // The clocks start at 0 again in each wave.
        std::vector<float> pathTimes(paths.size());  // when the next band can take each path
        for (const BandInstance& instance : GenerateBandInstances(random, waveNumber, points, difficulty)) {
            const Band& band = *instance.band;
            const std::int32_t path = random.Next(static_cast<std::int32_t>(paths.size()));
            float time = pathTimes[path] + DrawDelay(band.preDelay, band.preDelayRandom, random);
            time = AddSpawns(wave, instance, time, *paths[path], powerLevel, random);
            time += DrawDelay(band.postDelay, band.postDelayRandom, random);
            // The drawn pause lies between this value and twice as much: a difficulty of 0.5 and a
            // timing of 4 give 2 to 4 seconds.
            const float pause = (1 - difficulty) * arena.timing;
            pathTimes[path] = time + DrawDelay(pause, pause, random);
        }
        // Spawns were added band by band, and bands on different paths overlap, so they aren't in
        // order of time yet.
        wave.SortSpawns();
    }
    return waves;
}

BattleWaveData BandManager::GenerateSingleWave(Engine::Random& random, Paths paths, std::int32_t powerLevel,
                                               std::int32_t waveNumber, std::int32_t points, float duration) const {
    BattleWaveData wave;
    if (paths.empty()) return wave;
    std::vector<float> pathTimes(paths.size());
    float end = 0;
    for (const BandInstance& instance : GenerateBandInstances(random, waveNumber, points, /*difficulty=*/1)) {
        const Band& band = *instance.band;
        // Takes the path that is free first, which spreads the bands evenly without drawing a
        // number. GenerateWaves draws the path instead.
        const auto pathTime = std::ranges::min_element(pathTimes);
        const Pathway& path = *paths[pathTime - pathTimes.begin()];
        float time = *pathTime + DrawDelay(band.preDelay, band.preDelayRandom, random);
        time = AddSpawns(wave, instance, time, path, powerLevel, random);
        *pathTime = time + DrawDelay(band.postDelay, band.postDelayRandom, random);
        end = std::max(end, *pathTime);
    }
    wave.SortSpawns();
    // Squeezes a wave that is too long: if it ends at 40 and may last 20, times are scaled by 0.5.
    // A shorter wave isn't stretched.
    if (end > duration) {
        for (SpawnUnitData& spawn : wave.spawns) spawn.ScaleTime(duration / end);
    }
    return wave;
}

}  // namespace Qarn
