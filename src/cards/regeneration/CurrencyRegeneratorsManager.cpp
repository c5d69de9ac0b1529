/*
 * Holds one regenerator each for energy and battle tickets and passes Startup and Reset on to
 * both. Startup may be repeated without a Reset between, since each regenerator resets itself
 * first.
 */
#include "cards/regeneration/CurrencyRegeneratorsManager.h"

#include "framework/Logging.h"

namespace Qarn {

void CurrencyRegeneratorsManager::Startup(CoroutinesManager& coroutines) {
    energyRegenerator_.Startup(coroutines);
    battleTicketRegenerator_.Startup(coroutines);
}

void CurrencyRegeneratorsManager::Reset() {
    energyRegenerator_.Reset();
    battleTicketRegenerator_.Reset();
}

// The returned pointer goes to a member, so it is valid only as long as the manager. Callers must
// expect null for other currencies.
CurrencyRegenerator* CurrencyRegeneratorsManager::GetCurrencyRegenerator(CurrencyType currencyType) {
    if (currencyType == CurrencyType::Energy) return &energyRegenerator_;
    if (currencyType == CurrencyType::BattleTicket) return &battleTicketRegenerator_;
    Brimwick::Logging::LogErrorFormat("CurrencyRegenerator with CurrencyType {0} is not registered", currencyType);
    return nullptr;
}

}  // namespace Qarn
