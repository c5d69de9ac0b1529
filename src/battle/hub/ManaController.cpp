/*
 * Keeps the player's mana and announces its changes. Gains, payments and generated mana all pass
 * through AddMana, which alone sends the event. Fractions wait under their source card until
 * HandleGeneratedMana finds a whole.
 */
#include "battle/hub/ManaController.h"

#include "battle/hub/FightController.h"
#include "combat/BattleEvents.h"
#include "engine/base/Numbers.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

void ManaController::Init(std::int32_t startingMana) {
    currentMana_ = startingMana;
    generatedMana_.Clear();
}

void ManaController::AddMana(std::int32_t amount, const Card* source) {
    currentMana_ += amount;
    if (amount > 0) fight_.Reported({.event = QuestEvent::Mana, .amount = amount, .card = source});
    GlobalNotifier::Instance().Trigger(ManaUpdatedEvent(currentMana_));
}

bool ManaController::TrySpendMana(std::int32_t amount) {
    if (currentMana_ < amount) return false;
    // A negative amount updates listeners but isn't reported as earned.
    AddMana(-amount);
    return true;
}

void ManaController::HandleGeneratedMana() {
    for (auto& [source, amount] : generatedMana_) {
        const std::int32_t whole = Engine::ToInt(amount);
        if (whole == 0) continue;
        // The rest is kept for later: 2.3 pays out 2 and leaves 0.3.
        amount -= static_cast<float>(whole);
        AddMana(whole, source);
    }
}

}  // namespace Qarn
