#include "gallery/ManyCards.h"

#include <deque>
#include <vector>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/base/Enum.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Gallery {

using namespace Qarn;

void AddManyCards(std::size_t count) {
    // The player's cards refer to them.
    static std::deque<FuseEvolveCardBaseDescriptor> bases;
    static std::deque<FuseEvolveCardDescriptor> cards;
    const FuseEvolveCardLibrary& library = *GameManager::Instance()->FuseEvolveCardLibrary();
    std::vector<const FuseEvolveCardDescriptor*> originals;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        for (const CardBaseId id : library.GetCardBaseIds(group)) {
            originals.push_back(library.GetCardDescriptor({id, library.GetCardRarities(id).front()}));
        }
    }
    FuseEvolveCardSaveData& save = GameManager::PlayerSave()->GetFuseEvolveCardSaveData();
    std::size_t next = 0;
    for (const CardBaseId id : Engine::Enum::Values<CardBaseId>()) {
        if (id == CardBaseId::UNDEFINED || library.GetCardBaseDescriptor(id)) continue;
        const FuseEvolveCardDescriptor& original = *originals[next++ % originals.size()];
        FuseEvolveCardBaseDescriptor& base = bases.emplace_back(original.base);
        base.baseId = id;
        for (const CardRarity rarity :
             {CardRarity::COMMON, CardRarity::UNCOMMON, CardRarity::RARE, CardRarity::EPIC, CardRarity::UNIQUE}) {
            if (save.GetAllCards().size() >= count) return;
            save.AddFuseEvolveCard(
                &cards.emplace_back(base, rarity, original.upgradeFile, original.upgradeMaterialPalette));
        }
    }
}

}  // namespace Gallery
