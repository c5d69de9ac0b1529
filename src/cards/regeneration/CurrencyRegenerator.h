#pragma once

#include <cstdint>

#include "cards/CurrencyType.h"
#include "engine/base/Ref.h"
#include "engine/base/TimeSpan.h"
#include "framework/events/Slot.h"

namespace Qarn {

class CoroutinesManager;

// Adds energy or battle tickets to the player's save: some after each period, up to a maximum that grows with the
// avatar's level. Time while the game is closed counts, too.
class CurrencyRegenerator final : public Engine::WeakTarget {
public:
    static constexpr std::int32_t BattleTicketRechargeSeconds = 9000;

    explicit CurrencyRegenerator(CurrencyType currencyType) : currencyType_(currencyType) {}

    // Begins to regenerate. The player's save must be loaded.
    void Startup(CoroutinesManager& coroutines);
    void Reset();

    // Whether the player has less than the maximum, so that the time until more is counted.
    bool IsRegenerating() const { return isRegenerating_; }
    // These return 0 if the player has the maximum.
    Engine::TimeSpan TimeUntilNextCurrency() const;
    // Counts one unit for each period.
    Engine::TimeSpan TimeUntilMaxCurrency() const;

private:
    void MaybeRegenerate();
    void HandleCurrencyUpdatedEvent();
    void StartPeriod();

    // Returns how much the player lacks to the maximum, or a negative amount.
    std::int64_t GetMissingAmount() const;
    Engine::TimeSpan GetPeriod() const;
    std::int32_t GetAmountPerPeriod() const;

    CurrencyType currencyType_;
    bool isRegenerating_ = false;
    Engine::Ref<CoroutinesManager> coroutines_;
    Brimwick::Events::Slot slot_;
};

}  // namespace Qarn
