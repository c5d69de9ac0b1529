#pragma once

#include <string>
#include <vector>

#include "cards/CardGroup.h"
#include "cards/library/FuseEvolveCardDescriptor.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

namespace GameConfigs {
class LibFuseEvolveCardBase;
class LibFuseEvolveCardsData;
class LibMaterialDescriptorsData;
}  // namespace GameConfigs

// All cards of the game, in the order of the configuration.
class FuseEvolveCardLibrary {
public:
    // Reads the upgrade files from the ResourcesCache. The materials say how much gold upgrades cost.
    FuseEvolveCardLibrary(const GameConfigs::LibFuseEvolveCardsData& cards,
                          const GameConfigs::LibMaterialDescriptorsData& materials);
    FuseEvolveCardLibrary(const FuseEvolveCardLibrary&) = delete;

    // These return null if there is no such card.
    const FuseEvolveCardBaseDescriptor* GetCardBaseDescriptor(CardBaseId baseId) const;
    const FuseEvolveCardDescriptor* GetCardDescriptor(const FuseEvolveCardIdent& ident) const;

    std::vector<const FuseEvolveCardDescriptor*> GetCardsOfRarity(CardRarity rarity) const;
    std::vector<CardBaseId> GetCardBaseIds(CardGroup group) const;
    // Returns the rarities at which a card exists.
    std::vector<CardRarity> GetCardRarities(CardBaseId baseId) const;

private:
    void Add(const GameConfigs::LibFuseEvolveCardBase& card, const GameConfigs::LibMaterialDescriptorsData& materials);
    const FuseEvolveUpgradeFile* GetUpgradeFile(const std::string& name);

    Engine::OrderedMap<std::string, FuseEvolveUpgradeFile> upgradeFiles_;
    Engine::OrderedMap<CardBaseId, FuseEvolveCardBaseDescriptor> bases_;
    Engine::OrderedMap<FuseEvolveCardIdent, FuseEvolveCardDescriptor> cards_;
};

}  // namespace Qarn
