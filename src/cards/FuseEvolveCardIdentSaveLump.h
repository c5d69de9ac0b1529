#pragma once

#include <memory>

#include "cards/FuseEvolveCardIdent.h"
#include "data/json/Json.h"

namespace Qarn {

// A card as saves name it: {"Base": "TOWER_ARCHER", "Rarity": "COMMON"}. Names that only newer versions of the game
// know become UNDEFINED, but are saved again as they were.
class FuseEvolveCardIdentSaveLump {
public:
    FuseEvolveCardIdentSaveLump() = default;
    explicit FuseEvolveCardIdentSaveLump(const FuseEvolveCardIdent& ident) : ident_(ident) {}

    const FuseEvolveCardIdent& CardIdent() const { return ident_; }

    void Load(const Json& json);
    Json Save() const;

private:
    FuseEvolveCardIdent ident_;
    std::shared_ptr<const Json> unknown_;  // null for a card that this version knows
};

}  // namespace Qarn
