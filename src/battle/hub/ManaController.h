#pragma once

#include <cstdint>

#include "engine/base/OrderedMap.h"

namespace Qarn {

class Card;
class FightController;

// The mana of a battle, with which the player pays for cards and upgrades of towers.
class ManaController {
public:
    explicit ManaController(FightController& fight) : fight_(fight) {}

    void Init(std::int32_t startingMana);
    std::int32_t CurrentMana() const { return currentMana_; }
    // What the player earns is reported, with the card that it comes from.
    void AddMana(std::int32_t amount, const Card* source = nullptr);
    // Returns false, and changes nothing, if there is too little.
    bool TrySpendMana(std::int32_t amount);

    // Units and projectiles make mana in small parts, which the player gets as soon as they make up a whole.
    void AccumulateGeneratedMana(const Card* source, float amount) { generatedMana_.GetOrAdd(source) += amount; }
    void HandleGeneratedMana();

private:
    FightController& fight_;
    std::int32_t currentMana_ = 0;
    Engine::OrderedMap<const Card*, float> generatedMana_;  // by the card that it comes from, which may be null
};

}  // namespace Qarn
