#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "cards/CardGroup.h"
#include "cards/FuseEvolveLimits.h"
#include "cards/FuseEvolvePaths.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "engine/base/OrderedMap.h"
#include "framework/Singleton.h"

namespace Qarn {

// The stats of a card at the first and at the last level of a rank. T is the class of the stats. It reads several
// files, from the card's base file to those of the rank; later files overwrite values of earlier ones.
//
//   struct FuseEvolveSpellType : FuseEvolveCardType<SpellType> {
//       FuseEvolveSpellType(const std::string& name, int rarity, int rank)
//           : FuseEvolveCardType(CardGroup::SPELL, name, rarity, rank) {}
//   };
template <class T>
class FuseEvolveCardType {
public:
    // Throws if a file isn't in the ResourcesCache.
    FuseEvolveCardType(CardGroup group, const std::string& baseName, std::int32_t rarity, std::int32_t rank) {
        const auto read = [group](T& stats, std::string_view file) {
            ZothgridFileLoader::ParseFromResourcesCache(FuseEvolvePaths::GetTextAssetPath(group, file), stats);
        };
        read(min_, baseName);
        read(min_, FuseEvolvePaths::FuseEvolveFilename(baseName, rarity));
        read(min_, FuseEvolvePaths::FuseEvolveFilenameMin(baseName, rarity, rank));
        max_ = min_;
        read(max_, FuseEvolvePaths::FuseEvolveFilenameMax(baseName, rarity, rank));
    }

    const T& Min() const { return min_; }
    const T& Max() const { return max_; }

protected:
    T min_, max_;
};

// Returns the stats of a card at a level, without the bonuses for duplicates. CardType is a class derived from
// FuseEvolveCardType. Its objects are cached.
template <class CardType>
auto ReadCardStats(const std::string& baseName, std::int32_t rarity, std::int32_t rank, std::int32_t level) {
    struct Cache : Brimwick::Singleton<Cache> {
        Engine::OrderedMap<std::string, CardType> types;
    };
    auto& types = Cache::Instance().types;
    const std::string key = FuseEvolvePaths::FuseEvolveFilename(baseName, rarity, rank);
    const CardType* type = types.Find(key);
    if (!type) type = &types.Add(key, CardType(baseName, rarity, rank));
    auto stats = type->Min();
    stats.Lerp(type->Max(), FuseEvolveLimits::CalcLerpFactor(rank, level));
    return stats;
}

}  // namespace Qarn
