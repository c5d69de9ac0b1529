#pragma once

#include <cstdint>
#include <optional>

#include "cards/ChestId.h"
#include "cards/CurrencyType.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/MaterialId.h"
#include "cards/rewards/RewardItem.h"
#include "data/json/JSONObjectUtils.h"
#include "framework/collections/ResourcesCollection.h"

namespace Qarn {

// Amounts of resources, which are saved by name: {"Gold": 500, "Gems": 20}.
template <Engine::NamedEnum T>
class EnumGameResourcesCollection : public Brimwick::ResourcesCollection<T> {
public:
    // Replaces what was there.
    void Load(const Json& json) {
        this->Clear();
        for (const auto& [type, amount] : JSONObjectUtils::LoadEnumKeyDictionary<T, std::int32_t>(json))
            this->Add(type, amount);
    }
    Json Save() const { return JSONObjectUtils::SaveEnumKeyDictionary(this->GetValues()); }
};

using CurrenciesCollection = EnumGameResourcesCollection<CurrencyType>;
using MaterialsCollection = EnumGameResourcesCollection<MaterialId>;
using ChestsCollection = EnumGameResourcesCollection<ChestId>;

// Numbers of cards: [{"FuseEvolveIdent": {"BaseId": "TOWER_ARCHER", "Rarity": "COMMON"}, "Count": 2}].
class CardsCollection : public Brimwick::ResourcesCollection<FuseEvolveCardIdent> {
public:
    // Replaces what was there.
    void Load(const Json& json);
    Json Save() const;
};

// The goods of a special offer. What an offer doesn't have is unset.
struct RewardBundle {
    std::optional<CurrenciesCollection> currencies;
    std::optional<MaterialsCollection> materials;
    std::optional<ChestsCollection> chests;
    std::optional<CardsCollection> cards;
    std::optional<CardsCollection> cardPool;  // isn't given to the player

    void Load(const Json& json);
    Json Save() const;

    // Gems, gold, materials, chests, then cards. Other currencies can't be rewards of an offer.
    RewardItemList ToRewards() const;
};

}  // namespace Qarn
