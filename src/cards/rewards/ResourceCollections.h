#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "cards/ChestId.h"
#include "cards/CurrencyType.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/MaterialId.h"
#include "cards/rewards/RewardItem.h"
#include "data/json/JSONObjectUtils.h"
#include "engine/base/OrderedMap.h"
#include "framework/collections/ResourcesCollection.h"

namespace Qarn {

// Amounts of resources, which are saved by name: {"Gold": 500, "Gems": 20}. Resources of a save that only newer
// versions of the game know aren't in the collection, but are saved again.
template <Engine::NamedEnum T>
class EnumGameResourcesCollection : public Brimwick::ResourcesCollection<T> {
public:
    // Replaces what was there.
    void Load(const Json& json) {
        this->Clear();
        unknown_.Clear();
        for (const auto& [name, amount] : JSONObjectUtils::LoadStringKeyDictionary<std::int32_t>(json)) {
            if (SkipUnknownNames::IsOn() && !Engine::Enum::Parse<T>(name)) {
                unknown_.Add(name, amount);
            } else {
                this->Add(JSONObjectUtils::LoadEnumField<T>(name), amount);
            }
        }
    }
    Json Save() const {
        Json json = JSONObjectUtils::SaveEnumKeyDictionary(this->GetValues());
        for (const auto& [name, amount] : unknown_) json.Add(name, amount);
        return json;
    }

private:
    Engine::OrderedMap<std::string, std::int32_t> unknown_;
};

using CurrenciesCollection = EnumGameResourcesCollection<CurrencyType>;
using MaterialsCollection = EnumGameResourcesCollection<MaterialId>;
using ChestsCollection = EnumGameResourcesCollection<ChestId>;

// Numbers of cards: [{"FuseEvolveIdent": {"BaseId": "TOWER_ARCHER", "Rarity": "COMMON"}, "Count": 2}].
// Those that only newer versions of the game know aren't in the collection, but are saved again.
class CardsCollection : public Brimwick::ResourcesCollection<FuseEvolveCardIdent> {
public:
    // Replaces what was there.
    void Load(const Json& json);
    Json Save() const;

private:
    std::vector<std::shared_ptr<const Json>> unknown_;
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
