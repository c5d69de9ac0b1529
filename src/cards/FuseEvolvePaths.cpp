/*
 * Builds the names and paths of the files that hold card stats, from a group's folder, a base
 * name, a rarity and a rank.
 */
#include "cards/FuseEvolvePaths.h"

#include <fmt/format.h>

#include <stdexcept>

#include "data/ResourcesPaths.h"

namespace Qarn {

namespace {

std::string_view FolderOf(CardGroup group) {
    switch (group) {
        case CardGroup::TOWER:
            return Constants::ResourcesPaths::CARDS_TOWER;
        case CardGroup::SPELL:
            return Constants::ResourcesPaths::CARDS_SPELL;
        case CardGroup::UNIT:
            return Constants::ResourcesPaths::CARDS_UNIT;
        case CardGroup::EQUIPMENT:
            return Constants::ResourcesPaths::CARDS_EQUIPMENT;
    }
    // Reached only by a value outside the enumerators; it throws because no path could be built.
    throw std::invalid_argument("no folder has cards of group " + Engine::Enum::Describe(group));
}

}  // namespace

// "archer" with rarity 3 and rank 2 gives "archer_3_2", and with rank 0 "archer_3". Below rarity 1
// the rank is ignored and the base name returned.
std::string FuseEvolvePaths::FuseEvolveFilename(std::string_view base, std::int32_t rarity, std::int32_t rank) {
    if (rarity < 1) return std::string(base);
    return rank < 1 ? fmt::format("{}_{}", base, rarity) : fmt::format("{}_{}_{}", base, rarity, rank);
}

// Unlike FuseEvolveFilename, this and the max variant write both numbers even when they are 0.
std::string FuseEvolvePaths::FuseEvolveFilenameMin(std::string_view base, std::int32_t rarity, std::int32_t rank) {
    return fmt::format("{}_{}_{}_min", base, rarity, rank);
}

std::string FuseEvolvePaths::FuseEvolveFilenameMax(std::string_view base, std::int32_t rarity, std::int32_t rank) {
    return fmt::format("{}_{}_{}_max", base, rarity, rank);
}

std::string FuseEvolvePaths::GetTextAssetPath(CardGroup group, std::string_view fileName) {
    return std::string(FolderOf(group)).append("/").append(fileName);
}

}  // namespace Qarn
