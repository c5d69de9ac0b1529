/*
 * Builds the card tables once from the configuration and answers lookups from them. For each
 * configured card, Add stores the base, resolves the palette's gold values and makes one
 * descriptor per rarity. Descriptors point into bases_ and upgradeFiles_, so entries there must
 * stay in place as long as cards_ is used. The queries scan the tables and return ids or pointers
 * into them, which are valid only while the library lives.
 */
#include "cards/library/FuseEvolveCardLibrary.h"

#include <utility>

#include "config/LibFuseEvolveCardsData.h"
#include "config/LibMaterialData.h"
#include "data/ResourcesPaths.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

FuseEvolveCardLibrary::FuseEvolveCardLibrary(const GameConfigs::LibFuseEvolveCardsData& cards,
                                             const GameConfigs::LibMaterialDescriptorsData& materials) {
    for (const auto& [id, card] : cards.CardBases()) Add(card, materials);
}

void FuseEvolveCardLibrary::Add(const GameConfigs::LibFuseEvolveCardBase& card,
                                const GameConfigs::LibMaterialDescriptorsData& materials) {
    const CardBaseId id = card.BaseDescriptor().baseId;
    // The first card with an id wins. A second one is dropped whole, including rarities that the
    // first lacks.
    if (bases_.Contains(id)) return Logging::LogErrorFormat("Two cards are called {0}", Engine::Enum::Describe(id));
    // The descriptors below refer to this stored base and not to the configuration's object.
    const FuseEvolveCardBaseDescriptor& base = bases_.Add(id, card.BaseDescriptor());

    std::vector<UpgradeMaterial> palette;
    // Inside this loop, id is the material's and hides the card's id, which is used again further
    // down.
    for (const MaterialId id : card.UpgradeMaterialPalette()) {
        const MaterialDescriptor* material = materials.GetDescriptor(id);
        // An unknown material keeps its place with a value of 0 gold. Leaving it out would shift
        // the later indices, and upgrade files would then charge the wrong materials.
        palette.push_back({id, material ? material->goldValue.value_or(0) : 0});
    }
    for (const auto& info : card.DescriptorInfos()) {
        const FuseEvolveCardIdent ident{id, info.Rarity()};
        if (cards_.Contains(ident)) {
            Logging::LogErrorFormat("The card {0} is there twice", ident.GetLoggingString());
        } else {
            // Each rarity gets its own copy of the palette, while the base and the upgrade file
            // are shared.
            cards_.Add(ident, {base, info.Rarity(), GetUpgradeFile(info.UpgradeFile()), palette});
        }
    }
}

const FuseEvolveUpgradeFile* FuseEvolveCardLibrary::GetUpgradeFile(const std::string& name) {
    // Cards that name the same file share one parsed copy. A file that can't be read isn't
    // remembered, so the next card that names it tries again and logs again. Its cards get null
    // and count as cards without upgrades.
    if (const FuseEvolveUpgradeFile* known = upgradeFiles_.Find(name)) return known;
    auto file = FuseEvolveUpgradeFile::Read(std::string(Constants::ResourcesPaths::CARDS_UPGRADE) + '/' + name);
    return file ? &upgradeFiles_.Add(name, std::move(*file)) : nullptr;
}

const FuseEvolveCardBaseDescriptor* FuseEvolveCardLibrary::GetCardBaseDescriptor(CardBaseId baseId) const {
    return bases_.Find(baseId);
}

const FuseEvolveCardDescriptor* FuseEvolveCardLibrary::GetCardDescriptor(const FuseEvolveCardIdent& ident) const {
    return cards_.Find(ident);
}

std::vector<const FuseEvolveCardDescriptor*> FuseEvolveCardLibrary::GetCardsOfRarity(CardRarity rarity) const {
    std::vector<const FuseEvolveCardDescriptor*> found;
    for (const auto& [ident, card] : cards_) {
        if (ident.rarity == rarity) found.push_back(&card);
    }
    return found;
}

std::vector<CardBaseId> FuseEvolveCardLibrary::GetCardBaseIds(CardGroup group) const {
    std::vector<CardBaseId> found;
    for (const auto& [id, base] : bases_) {
        if (base.group == group) found.push_back(id);
    }
    return found;
}

std::vector<CardRarity> FuseEvolveCardLibrary::GetCardRarities(CardBaseId baseId) const {
    std::vector<CardRarity> found;
    for (const auto& [ident, card] : cards_) {
        // Each pair of base id and rarity is in the table at most once, so the result has no
        // duplicates.
        if (ident.baseId == baseId) found.push_back(ident.rarity);
    }
    return found;
}

}  // namespace Qarn
