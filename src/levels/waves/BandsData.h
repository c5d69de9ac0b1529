#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

struct UnitType;

// Units of one kind within a band. Times are seconds.
struct BandGroup {
    bool isPack = false;  // doesn't delay the groups after it
    const UnitType* unit = nullptr;
    std::int32_t number = 0, numberRandom = 0;  // units that always come, and at most so many more
    float preDelay = 0, preDelayRandom = 0;     // before the first unit
    float delay = 0, delayRandom = 0;           // between them
    float offset = 0, offsetRandom = 0;         // sideways from the middle of the path
};

// A formation of enemies. Waves that no level file describes are put together from bands.
struct Band {
    std::int32_t minAvatarLevel = 0;           // players below this level don't meet the band
    std::int32_t waveMin = 0, waveMax = 0;     // the first and the last wave in which it may come; 0 for any
    float preDelay = 0, preDelayRandom = 0;    // seconds before the first group
    float postDelay = 0, postDelayRandom = 0;  // seconds until the next band can take the same path
    float weight = 0;                          // factor of the costs
    float difficultyThreshold = 0;             // the lowest difficulty of an arena, from 0 to 1, at which it comes
    float reroll = 0;                          // from 0 to 1; the smaller, the rarer is the band
    std::vector<BandGroup> bandGroups;
    std::int32_t pointsMin = 0;  // what it costs without random units: their health times the weight
};

void ReadValue(RowReader& row, Band& band);

// A file of bands.
class BandsData final : public IZothgridRowParser {
public:
    // Reads "band/NAME" at the first call. Logs an error if there is no such file, which then has no bands.
    static const BandsData& Get(const std::string& fileName);

    const std::vector<Band>& Bands() const { return bands_; }
    void Parse(RowParams row) override;

private:
    std::vector<Band> bands_;
};

}  // namespace Qarn
