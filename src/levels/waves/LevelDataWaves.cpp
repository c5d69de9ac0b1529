/*
 * Makes the waves of arena levels: a fixed number in advance, and further ones singly for endless
 * battles. GenerateArenaWaves chooses a setup, fills waves_ and may keep the bands in
 * bandManager_, without which GenerateBattleWave returns an empty wave.
 */
#include <iterator>

#include "engine/base/Numbers.h"
#include "framework/WeightedRandom.h"
#include "levels/LevelData.h"
#include "levels/locations/BattleLocation.h"

// The waves of arena levels, which are made up when a battle begins.
namespace Qarn {

namespace {

constexpr float SECONDS_BETWEEN_ENDLESS_WAVES = 15;

// How strong the enemies of endless battles are.
std::int32_t PowerLevelOfEndlessWave(std::int32_t waveNumber) {
    constexpr std::int32_t FIRST = 7;  // wave of the first of these levels
    constexpr std::int32_t levels[] = {370, 740, 1480, 2220, 3330, 4995, 6493, 8440, 10972, 14263, 18541};
    // Wave 6 gets 217, waves 7 to 17 take the table's values, and wave 18 gets 5 * 18^4 = 524880.
    if (waveNumber < FIRST) return waveNumber * waveNumber * waveNumber + 1;
    if (waveNumber < FIRST + std::ssize(levels)) return levels[waveNumber - FIRST];
    // As a 32-bit integer, the fourth power would overflow from wave 216 on.
    const double squared = double(waveNumber) * waveNumber;
    return Engine::ToInt(5 * squared * squared);
}

}  // namespace

void LevelData::GenerateArenaWaves(const BattleLocation& location, LevelDataLoadMode mode) {
    if (!IsArena() || PathsOfArenaWaves().empty()) return;
    const std::int32_t locationSeed = location.ArenaRngSeed();
    // A location seed of 0 stands for none, and a random one is drawn.
    const std::int32_t seed = locationSeed != 0 ? locationSeed : Engine::Random().Next();

    BandManager bands(location.AvatarLevel());
    const auto setupOfLocation = location.BandSetupOverride();
    // The setup has its own generator, so an override by the location doesn't shift the numbers
    // drawn for the waves.
    Engine::Random setupRandom(seed);
    const BandSetupLevelData* setup =
        setupOfLocation ? &*setupOfLocation : Brimwick::WeightedRandom::Choose(bandSetups_, setupRandom);
    if (setup) {
        for (const std::string& fileName : setup->bandFileNames) bands.AppendBands(fileName);
    }

    Engine::Random random(seed);
    waves_ = bands.GenerateWaves(random, PathsOfArenaWaves(), powerLevel_, arena_);
    if (IsEndless()) {
        autoPickInfo_.unitsInfo = {};
        for (const Band* band : bands.Bands()) {
            for (const BandGroup& group : band->bandGroups) {
                // The average count: 4 units and up to 3 more make 5.5.
                const float number = static_cast<float>(group.number) + static_cast<float>(group.numberRandom) / 2;
                autoPickInfo_.unitsInfo.AddUnitType(*group.unit, 1, band->weight * number);
            }
        }
    }
    // Moves the bands away, so this has to come after their last use.
    if (mode == LevelDataLoadMode::Battle || IsEndless()) bandManager_ = std::move(bands);
}

BattleWaveData LevelData::GenerateBattleWave(std::int32_t waveNumber, std::int32_t seed) const {
    if (!bandManager_) return {};
    Engine::Random random(seed);
    // Wave 9 gets 100000 points and at most 19 seconds.
    const std::int32_t points = (waveNumber + 1) * 10000;
    const auto duration = static_cast<float>(waveNumber + 10);
    BattleWaveData wave = bandManager_->GenerateSingleWave(
        random, PathsOfArenaWaves(), PowerLevelOfEndlessWave(waveNumber), waveNumber, points, duration);
    wave.timeDelta = SECONDS_BETWEEN_ENDLESS_WAVES;
    return wave;
}

}  // namespace Qarn
