#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "cards/CardRarity.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/MaterialId.h"
#include "cards/library/FuseEvolveCardBaseDescriptor.h"
#include "cards/library/FuseEvolveUpgradeFile.h"

namespace Qarn {

struct MaterialAmount {
    MaterialId id;
    std::int32_t count;

    friend bool operator==(const MaterialAmount&, const MaterialAmount&) = default;
};

struct FuseEvolveUpgradeCost {
    std::vector<MaterialAmount> materials;
    std::int32_t gold = 0;  // paid on top of the materials; their value in gold
};

// A material that pays for upgrades of a card.
struct UpgradeMaterial {
    MaterialId id;
    std::int32_t goldValue;
};

// A card at one of its rarities. The FuseEvolveCardLibrary owns it, and it never changes.
struct FuseEvolveCardDescriptor {
    const FuseEvolveCardBaseDescriptor& base;
    CardRarity rarity;
    const FuseEvolveUpgradeFile* upgradeFile;  // null for a card without upgrades
    std::vector<UpgradeMaterial> upgradeMaterialPalette;

    FuseEvolveCardIdent Ident() const { return {base.baseId, rarity}; }
    // Returns a name such as "TOWER_ARCHER_RARE".
    std::string LogName() const;

    // Returns the materials into which the player can convert the card.
    std::vector<MaterialAmount> GetConversionMaterials() const;
    // Returns the cost of the given items. Logs and skips items that the palette lacks.
    FuseEvolveUpgradeCost GetUpgradeCost(const FuseEvolveUpgradeItems& items) const;
    // Returns the cost of all upgrades together, with one entry per material.
    FuseEvolveUpgradeCost GetTotalUpgradeCost() const;
    // Returns the cost of all upgrades from a new card to rank 2, or no value if the card has no ranks.
    std::optional<FuseEvolveUpgradeCost> GetRank1To2UpgradeCost() const;
};

}  // namespace Qarn
