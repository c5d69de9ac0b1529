/*
 * Parses the text format of upgrade prices row by row. Read checks that the asset exists and feeds
 * it to Parse, which picks a handler by the row's first word. The order of rows matters, because a
 * level goes to the rank that was begun last.
 */
#include "cards/library/FuseEvolveUpgradeFile.h"

#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/RowKeywords.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// The rows "rank 0 10" and "level 1 5" make a rank whose evolveItems are 10 of material 0, with
// one level that costs 5 of material 1.
void ReadRank(FuseEvolveUpgradeFile& file, RowReader& row) { ReadValue(row, file.ranks.emplace_back().evolveItems); }

void ReadLevel(FuseEvolveUpgradeFile& file, RowReader& row) {
    // Without a rank there is no last element to add to, so the row is logged and dropped.
    if (file.ranks.empty()) return Logging::LogError("A level belongs below a rank");
    ReadValue(row, file.ranks.back().levels.emplace_back());
}

}  // namespace

void ReadValue(RowReader& row, FuseEvolveUpgradeItems& items) {
    // Replaces what the list held, so reading twice into one list doesn't add up.
    items.clear();
    // A single number left at the end has no partner and is ignored.
    while (row.Left() >= 2) {
        const std::int32_t index = row.Int();
        items.push_back({index, row.Int()});
    }
}

void FuseEvolveUpgradeFile::Parse(RowParams row) {
    static const RowKeywords<FuseEvolveUpgradeFile> keywords = {
        {"rank", ReadRank},
        {"level", ReadLevel},
        {"convert", &FuseEvolveUpgradeFile::conversionItems},
    };
    RowReader words(row, 0);
    // A bad row is only logged. Read still returns the file with the rows that could be read.
    if (!keywords.Read(*this, words)) Logging::LogErrorFormat("Failed to parse {0}", row[0]);
}

std::optional<FuseEvolveUpgradeFile> FuseEvolveUpgradeFile::Read(const std::string& path) {
    if (!ResourcesCache::HasTextAsset(path)) {
        Logging::LogErrorFormat("No file found in resources cache, path: {0}", path);
        return std::nullopt;
    }
    FuseEvolveUpgradeFile file;
    ZothgridFileLoader::ParseFromResourcesCache(path, file);
    return file;
}

}  // namespace Qarn
