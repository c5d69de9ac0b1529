#pragma once

#include <cstddef>
#include <functional>
#include <string>

#include "cards/CardBaseId.h"
#include "cards/CardRarity.h"

namespace Qarn {

class Json;

// The identity of a card: what it stands for, and its rarity.
struct FuseEvolveCardIdent {
    CardBaseId baseId = CardBaseId::UNDEFINED;
    CardRarity rarity = CardRarity::UNDEFINED;

    // The JSON looks like {"BaseId": "TOWER_ARCHER", "Rarity": "COMMON"}. Missing and unknown names become UNDEFINED.
    void Load(const Json& json);
    Json Save() const;

    std::string GetLoggingString() const;
    FuseEvolveCardIdent FightClone() const { return *this; }

    friend bool operator==(const FuseEvolveCardIdent&, const FuseEvolveCardIdent&) = default;
};

}  // namespace Qarn

template <>
struct std::hash<Qarn::FuseEvolveCardIdent> {
    std::size_t operator()(const Qarn::FuseEvolveCardIdent& ident) const {
        return static_cast<std::size_t>(ident.baseId) * 16 + static_cast<std::size_t>(ident.rarity);
    }
};
