#pragma once

#include <string>

#include "cards/CardBaseId.h"
#include "cards/CardGroup.h"
#include "cards/affinity/AffinityDomain.h"
#include "data/json/JsonRecord.h"

namespace Qarn {

// What a card is, at whatever rarity.
struct FuseEvolveCardBaseDescriptor final : JsonRecord {
    CardBaseId baseId = CardBaseId::UNDEFINED;
    CardGroup group = CardGroup::TOWER;
    AffinityDomain domain = AffinityDomain::Neutral;
    std::string title, info;  // keys of its name and its description
    std::string key;
    std::string file;  // "archer" for a tower whose stats begin with cards/tower/archer
    std::string cardSpriteFrameName;

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn
