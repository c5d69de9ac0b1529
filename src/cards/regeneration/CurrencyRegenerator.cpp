/*
 * Refills one currency from a timestamp in the save that marks when the current period began. A
 * regular tick pays out the periods completed since then and moves the timestamp on, while the
 * currency event starts a period as soon as the player drops below the maximum. Because the time
 * is computed from the save, the tick's rate doesn't affect the amount. Energy takes its period
 * and amount from the remote configuration, and any other currency is treated as battle tickets.
 */
#include "cards/regeneration/CurrencyRegenerator.h"

#include <algorithm>

#include "cards/CurrencyUtils.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/base/Numbers.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shell/timing/CoroutinesManager.h"
#include "shop/VipManager.h"

namespace Qarn {

using Engine::TimeSpan;

void CurrencyRegenerator::Startup(CoroutinesManager& coroutines) {
    // Must come before coroutines_ is replaced, so that a repeated Startup leaves the old manager
    // and doesn't stay registered twice.
    Reset();
    // Set from the save so that the stored period goes on. If this stayed false, the first tick
    // would start a new period and the time while the game was closed would be lost.
    isRegenerating_ = GetMissingAmount() > 0;
    coroutines_ = &coroutines;
    coroutines.Register(CoroutineIntervalId::ZeroPointTwoSecond, {this, &CurrencyRegenerator::MaybeRegenerate});
    slot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    const bool isEnergy = currencyType_ == CurrencyType::Energy;
    slot_.SubscribeOn(isEnergy ? EnergyUpdatedEvent::Name : BattleTicketUpdatedEvent::Name,
                      {this, &CurrencyRegenerator::HandleCurrencyUpdatedEvent});
}

// Stops ticks and events but leaves the timestamp in the save, from which the next Startup
// continues.
void CurrencyRegenerator::Reset() {
    isRegenerating_ = false;
    if (coroutines_) {
        coroutines_->Unregister(CoroutineIntervalId::ZeroPointTwoSecond, {this, &CurrencyRegenerator::MaybeRegenerate});
    }
    slot_.Dispose();
}

void CurrencyRegenerator::MaybeRegenerate() {
    PlayerSaveData& save = PlayerSave();
    const std::int64_t missing = GetMissingAmount();
    if (missing <= 0) {
        // At the maximum no period runs. The next drop then starts a fresh one, so time spent at
        // the maximum isn't paid out. The tick also notices a maximum that has grown with the
        // avatar's level.
        isRegenerating_ = false;
        return;
    }
    const Engine::DateTime periodStart = save.GetCurrencyRegeneratorTimestamp(currencyType_);
    const Engine::DateTime now = Now();
    // The server's clock can have been ahead when the period began.
    if (!isRegenerating_ || periodStart > now) return StartPeriod();

    const TimeSpan period = GetPeriod();
    // Counts whole periods only: 1500 seconds at a period of 600 give 2.
    const std::int64_t periods = (now - periodStart).Ticks() / period.Ticks();
    // As a period brings at least one unit when anything is paid, more periods than units missing
    // can't be needed. The cap keeps the product small after a long absence.
    const std::int64_t gain = std::min(periods, missing) * GetAmountPerPeriod();
    // The timestamp stays, so the time already waited keeps counting.
    if (gain < 1) return;
    isRegenerating_ = gain < missing;
    // Moves on by whole periods and not to now, which keeps the remainder: in the example with
    // 1500 seconds, 300 count towards the next period. Once the maximum is reached the remainder
    // is dropped.
    save.SetCurrencyRegeneratorTimestamp(currencyType_, isRegenerating_ ? periodStart + period * periods : now);
    // The last period can bring more than is missing: with 5 missing and 3 per period, two periods
    // give 6, of which 5 are added.
    save.AddCurrency(currencyType_, static_cast<std::int32_t>(std::min(gain, missing)), "RegeneratedCurrency");
}

void CurrencyRegenerator::HandleCurrencyUpdatedEvent() {
    // Spending during a running period must not restart it, or the progress towards the next unit
    // would be lost.
    if (!isRegenerating_ && GetMissingAmount() > 0) StartPeriod();
}

void CurrencyRegenerator::StartPeriod() {
    isRegenerating_ = true;
    PlayerSave().SetCurrencyRegeneratorTimestamp(currencyType_, Now());
}

TimeSpan CurrencyRegenerator::TimeUntilNextCurrency() const {
    if (!isRegenerating_) return {};
    const Engine::DateTime periodStart = PlayerSave().GetCurrencyRegeneratorTimestamp(currencyType_);
    // A start in the future, after a clock change, counts as no time elapsed.
    const TimeSpan elapsed = std::max(TimeSpan(), Now() - periodStart);
    const TimeSpan period = GetPeriod();
    // The remainder also covers periods that are over but not yet paid out. With a period of 600
    // seconds and 1500 elapsed, 300 are left; at an exact multiple it is a full period.
    return period - TimeSpan(elapsed.Ticks() % period.Ticks());
}

TimeSpan CurrencyRegenerator::TimeUntilMaxCurrency() const {
    const std::int64_t missing = GetMissingAmount();
    if (missing <= 0) return {};
    // With 3 missing, a period of 600 seconds and 200 until the next unit, this gives 2*600 + 200
    // = 1400 seconds.
    return GetPeriod() * (missing - 1) + TimeUntilNextCurrency();
}

std::int64_t CurrencyRegenerator::GetMissingAmount() const {
    PlayerSaveData& save = PlayerSave();
    const std::int32_t avatarLevel = save.GetAvatarSaveData().GetAvatarLevel();
    // Widened to 64 bits before subtracting so that the difference can't overflow.
    return std::int64_t{CurrencyUtils::GetMaxCurrencyForAvatarLevel(currencyType_, avatarLevel)} -
           save.GetCurrency(currencyType_);
}

TimeSpan CurrencyRegenerator::GetPeriod() const {
    std::int32_t seconds = BattleTicketRechargeSeconds;
    if (currencyType_ == CurrencyType::Energy) {
        // The bonus is in percent: 50 gives a speed of 1.5, which shortens 600 seconds to 400.
        const float speed = static_cast<float>(VipManager::CurrentVip().energyRechargeBonus + 100) / 100;
        const auto& remoteConfig = RemoteConfigManager::Instance().EnergyRegenRemoteConfig();
        seconds = Engine::ToInt(static_cast<float>(remoteConfig.EnergyRechargeSeconds()) / speed);
    }
    // At least one second, because callers divide by the period.
    return TimeSpan(std::max(1, seconds) * TimeSpan::TicksPerSecond);
}

std::int32_t CurrencyRegenerator::GetAmountPerPeriod() const {
    const bool isEnergy = currencyType_ == CurrencyType::Energy;
    return isEnergy ? RemoteConfigManager::Instance().EnergyRegenRemoteConfig().EnergyRechargeAmount() : 1;
}

}  // namespace Qarn
