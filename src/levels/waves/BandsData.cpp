/*
 * Reads bands from text files and keeps each file in a cache under its name. Get has a file parsed
 * when its name is new; the parser passes rows to Parse, and ReadValue takes a row's words in the
 * order of the columns, first those of the band and then group after group. Callers may keep
 * pointers to the bands, because a file's list doesn't grow after that first call.
 */
#include "levels/waves/BandsData.h"

#include <map>

#include "combat/units/UnitType.h"
#include "data/ResourcesPaths.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/base/Numbers.h"
#include "engine/files/Assets.h"
#include "framework/Logging.h"
#include "framework/Singleton.h"
#include "levels/GroupLevelData.h"
#include "levels/ReadSeconds.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// One word for the unit and two each for number, preDelay, delay and offset.
constexpr int PARAMS_PER_GROUP = 9;  // without the word "pack"

struct BandsDataCache : Brimwick::Singleton<BandsDataCache> {
    // Entries of a std::map don't move when others are added, so references from Get stay valid.
    std::map<std::string, BandsData> files;
};

std::int32_t ReadNumberOfUnits(RowReader& row) {
    const std::int32_t number = Engine::ToInt(row.Float());
    if (number >= 0 && number <= GroupLevelData::MAX_NUMBER) return number;
    Logging::LogErrorFormat("A group of a band can't have {0} units", number);
    return 0;
}

BandGroup ReadBandGroup(RowReader& row) {
    BandGroup group;
    std::string unit = row.Text();
    group.isPack = unit == "pack";
    if (group.isPack) unit = row.Text();
    group.unit = UnitType::GetBestiaryUnitType(unit);
    group.number = ReadNumberOfUnits(row);
    group.numberRandom = ReadNumberOfUnits(row);
    group.preDelay = ReadSeconds(row);
    group.preDelayRandom = ReadSeconds(row);
    // Needs both numbers, so these have to be read before it.
    group.delay = ReadSeconds(row, group.number + group.numberRandom);
    group.delayRandom = ReadSeconds(row);
    group.offset = row.Float();
    group.offsetRandom = row.Float();
    return group;
}

}  // namespace

void ReadValue(RowReader& row, Band& band) {
    for (std::int32_t* value : {&band.minAvatarLevel, &band.waveMin, &band.waveMax}) *value = row.Int();
    for (float* seconds : {&band.preDelay, &band.preDelayRandom, &band.postDelay, &band.postDelayRandom}) {
        *seconds = ReadSeconds(row);
    }
    for (float* value : {&band.weight, &band.difficultyThreshold, &band.reroll}) *value = row.Float();
    while (row.Left() >= PARAMS_PER_GROUP) {
        const BandGroup group = ReadBandGroup(row);
        // The group's words are used up by now, so the next group is read from the right place.
        // Skipping it here keeps null units out of bandGroups, which other code dereferences
        // unchecked.
        if (!group.unit) continue;
        band.pointsMin += Engine::ToInt(group.unit->health * static_cast<float>(group.number));
        band.bandGroups.push_back(group);
    }
    // Until here the sum has no weight: 5 units with 40 health make 200, and a weight of 1.5 turns
    // this into 300.
    band.pointsMin = Engine::ToInt(band.weight * static_cast<float>(band.pointsMin));
}

const BandsData& BandsData::Get(const std::string& fileName) {
    // A missing file leaves an empty entry, so the error is logged once and later calls return no
    // bands.
    const auto [file, isNew] = BandsDataCache::Instance().files.try_emplace(fileName);
    if (isNew) {
        const std::string path = std::string(Constants::ResourcesPaths::BAND) + '/' + fileName;
        if (const auto text = Engine::Assets::FindText(path)) {
            ZothgridFileParser::Parse(*text, file->second, path);
        } else {
            Logging::LogErrorFormat("There is no file {0}", path);
        }
    }
    return file->second;
}

void BandsData::Parse(RowParams row) {
    if (row[0] != "band") return Logging::LogErrorFormat("Not supported key {0}", row[0]);
    RowReader words(row);
    ReadValue(words, bands_.emplace_back());
}

}  // namespace Qarn
