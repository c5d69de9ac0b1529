#pragma once

#include <utility>

#include "cards/CardGroup.h"
#include "cards/CardRarity.h"
#include "cards/affinity/AffinityDomain.h"
#include "data/json/Json.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"

namespace Qarn {

// Which cards the player wants to see in lists of cards. A filter that the player has never used is empty.
class CardFilterSaveData final : public JsonRecord {
public:
    template <Engine::NamedEnum E>
    struct Toggles : Engine::OrderedMap<E, bool> {
        // Adds all members of the enumeration, unless the filter is empty. Those that the save lacks are off.
        void Load(const Json& json);
        Json Save() const;
    };

    explicit CardFilterSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    const Toggles<CardRarity>& GetCardRarityToggles() const { return cardRarityToggles_; }
    const Toggles<AffinityDomain>& GetAffinityDomainToggles() const { return affinityDomainToggles_; }
    const Toggles<CardGroup>& GetCardGroupToggles() const { return cardGroupToggles_; }
    void SetToggle(CardRarity rarity, bool isOn) { Set(cardRarityToggles_, rarity, isOn); }
    void SetToggle(AffinityDomain domain, bool isOn) { Set(affinityDomainToggles_, domain, isOn); }
    void SetToggle(CardGroup group, bool isOn) { Set(cardGroupToggles_, group, isOn); }

private:
    void Fields(JsonFields& f) override;
    template <class E>
    void Set(Toggles<E>& toggles, E value, bool isOn) {
        toggles.Set(value, isOn);
        modified_();
    }

    ModifiedHook modified_;
    Toggles<CardRarity> cardRarityToggles_;
    Toggles<AffinityDomain> affinityDomainToggles_;
    Toggles<CardGroup> cardGroupToggles_;
};

}  // namespace Qarn
