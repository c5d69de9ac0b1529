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
    std::int32_t gold = 0;  // on top of the materials, and as much as they are worth
};

// A material that upgrades of a card are paid with.
struct UpgradeMaterial {
    MaterialId id;
    std::int32_t goldValue;
};

// A card at one of its rarities. It belongs to the FuseEvolveCardLibrary and never changes.
struct FuseEvolveCardDescriptor {
    const FuseEvolveCardBaseDescriptor& base;
    CardRarity rarity;
    const FuseEvolveUpgradeFile* upgradeFile;  // none for a card without upgrades
    std::vector<UpgradeMaterial> upgradeMaterialPalette;

    FuseEvolveCardIdent Ident() const { return {base.baseId, rarity}; }
    // "TOWER_ARCHER_RARE"
    std::string LogName() const;

    // What the player gets for a card that is turned into materials.
    std::vector<MaterialAmount> GetConversionMaterials() const;
    // A material that the palette lacks is left out, and logged.
    FuseEvolveUpgradeCost GetUpgradeCost(const FuseEvolveUpgradeItems& items) const;
    // Of all upgrades together, with an entry for each material.
    FuseEvolveUpgradeCost GetTotalUpgradeCost() const;
    // Of those from a new card to rank 2. None if the card has no ranks.
    std::optional<FuseEvolveUpgradeCost> GetRank1To2UpgradeCost() const;
};

}  // namespace Qarn
