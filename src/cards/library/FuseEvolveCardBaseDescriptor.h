#pragma once

#include <string>

#include "cards/CardBaseId.h"
#include "cards/CardGroup.h"
#include "cards/affinity/AffinityDomain.h"
#include "data/json/JsonRecord.h"

namespace Qarn {

// The properties that a card has at every rarity.
struct FuseEvolveCardBaseDescriptor final : JsonRecord {
    CardBaseId baseId = CardBaseId::UNDEFINED;
    CardGroup group = CardGroup::TOWER;
    AffinityDomain domain = AffinityDomain::Neutral;
    std::string title, info;  // text keys of the name and the description
    std::string key;
    std::string file;  // "archer" for a tower with the files cards/tower/archer*
    std::string cardSpriteFrameName;

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn
