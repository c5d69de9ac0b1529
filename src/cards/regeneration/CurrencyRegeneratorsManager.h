#pragma once

#include "cards/regeneration/CurrencyRegenerator.h"

namespace Qarn {

// The currencies that regenerate.
class CurrencyRegeneratorsManager final {
public:
    // Called after each login, when the player's save is loaded.
    void Startup(CoroutinesManager& coroutines);
    void Reset();

    CurrencyRegenerator& EnergyRegenerator() { return energyRegenerator_; }
    CurrencyRegenerator& BattleTicketRegenerator() { return battleTicketRegenerator_; }
    // Logs an error and returns null for a currency that doesn't regenerate.
    CurrencyRegenerator* GetCurrencyRegenerator(CurrencyType currencyType);

private:
    CurrencyRegenerator energyRegenerator_{CurrencyType::Energy};
    CurrencyRegenerator battleTicketRegenerator_{CurrencyType::BattleTicket};
};

}  // namespace Qarn
