#pragma once

#include <string>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/CardRarity.h"
#include "cards/MaterialId.h"
#include "cards/library/FuseEvolveCardBaseDescriptor.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"

namespace Qarn::GameConfigs {

// A rarity at which a card exists.
class LibFuseEvolveCardDescriptorInfo final : public JsonRecord {
public:
    CardRarity Rarity() const { return rarity_; }
    // The name of the file with the prices of upgrades: "common" for cards/upgrade/common.
    const std::string& UpgradeFile() const { return upgradeFile_; }

private:
    void Fields(JsonFields& f) override;

    CardRarity rarity_ = CardRarity::UNDEFINED;
    std::string upgradeFile_;
};

class LibFuseEvolveCardBase final : public JsonRecord {
public:
    const FuseEvolveCardBaseDescriptor& BaseDescriptor() const { return baseDescriptor_; }
    const std::vector<LibFuseEvolveCardDescriptorInfo>& DescriptorInfos() const { return descriptorInfos_; }
    // Upgrade files name materials by their index in this list.
    const std::vector<MaterialId>& UpgradeMaterialPalette() const { return upgradeMaterialPalette_; }

private:
    void Fields(JsonFields& f) override;

    FuseEvolveCardBaseDescriptor baseDescriptor_;
    std::vector<LibFuseEvolveCardDescriptorInfo> descriptorInfos_;
    std::vector<MaterialId> upgradeMaterialPalette_;
};

// Every card of the game. Most code asks the FuseEvolveCardLibrary, which is built from this.
class LibFuseEvolveCardsData final : public JsonRecord {
public:
    using CardBaseMap = Engine::OrderedMap<CardBaseId, LibFuseEvolveCardBase>;

    const CardBaseMap& CardBases() const { return cardBases_; }
    // Returns null if there is no such card.
    const LibFuseEvolveCardBase* GetCardBase(CardBaseId id) const { return cardBases_.Find(id); }

private:
    void Fields(JsonFields& f) override;

    CardBaseMap cardBases_;
};

}  // namespace Qarn::GameConfigs
