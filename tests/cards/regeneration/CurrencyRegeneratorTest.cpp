/*
 * Checks how currencies grow back with time, up to a maximum. The save holds the amount and the
 * timestamp at which the current period began, and the remote configuration gives the amount and
 * length of a period for energy. A test sets these, starts the regenerator's coroutine, moves the
 * clock and steps the app before it looks at the save. Energy covers the catching up and the
 * shortest period, battle tickets the start of a period by spending.
 */
#include "cards/regeneration/CurrencyRegenerator.h"

#include <gtest/gtest.h>

#include <memory>
#include <utility>

#include "config/remote/RemoteConfigManager.h"
#include "shell/timing/CoroutinesManager.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum CurrencyType;
using Engine::TimeSpan;

TimeSpan Seconds(std::int64_t seconds) { return TimeSpan(seconds * TimeSpan::TicksPerSecond); }

class CurrencyRegeneratorTest : public SaveTest {
protected:
    CurrencyRegeneratorTest() {
        Configure(Configuration::DEFAULT_PLAYER_SAVE_DATA_FILE,
                  R"({"StartCurrencies": {"Energy": 20, "BattleTicket": 3}})");
        Document().GetAvatarSaveData().SetAvatarLevel(11);  // energy: 30
        // Hands the configuration over to the manager. The tests still change it through
        // remoteConfig_, which refers to the same object.
        RemoteConfigManager::Instance().AddConfig(std::move(ownedConfig_), RemoteConfigType::EnergyRegen);
        SetEnergyRecharge(1, 300);
    }

    void SetEnergyRecharge(int amount, int seconds) {
        remoteConfig_.ReadDefaults(Json::Object("EnergyRechargeAmount", amount, "EnergyRechargeSeconds", seconds));
        remoteConfig_.UseDefaults();
    }
    void Set(CurrencyType type, std::int32_t amount) {
        // The save is changed by a difference, so going from 20 to 4 adds -16.
        Document().AddCurrency(type, amount - Document().GetCurrency(type), "Test");
    }
    void Tick() { app_.Step(0.25f); }

    std::unique_ptr<EnergyRegenRemoteConfig> ownedConfig_ = std::make_unique<EnergyRegenRemoteConfig>();
    // Bound before the constructor's body moves the pointer away, so it has to be declared after
    // ownedConfig_. Later ownedConfig_ is null and must not be used.
    EnergyRegenRemoteConfig& remoteConfig_ = *ownedConfig_;
    CoroutinesManager& coroutines_ = Engine::SceneObject::Create().Add<CoroutinesManager>();
    CurrencyRegenerator energy_{Energy};
    CurrencyRegenerator battleTickets_{BattleTicket};
};

TEST_F(CurrencyRegeneratorTest, CatchesUpWhenTheGameStarts) {
    struct Case {
        std::int32_t amount, amountPerPeriod;
        int secondsSincePeriodStart;
        std::int32_t expectedAmount;
        int expectedUntilNext, expectedUntilMax;
    };
    for (const Case& test :
         {Case{20, 1, 1000, 23, 200, 6 * 300 + 200},  // the rest of the period counts, too
          Case{20, 1, 20'000, 30, 0, 0}, Case{25, 2, 600, 29, 300, 300}, Case{29, 2, 300, 30, 0, 0},
          Case{20, 3, 299, 20, 1, 9 * 300 + 1}, Case{50, 1, 20'000, 50, 0, 0},  // rewards can exceed the maximum
          Case{20, 1, -1'000'000, 20, 300, 9 * 300 + 300}}) {                   // the server's clock was corrected
        SCOPED_TRACE(test.secondsSincePeriodStart);
        // One regenerator serves all cases, so what the last case started is ended first. Amount,
        // configuration and timestamp must be in place before Startup, which catches up from them.
        energy_.Reset();
        Set(Energy, test.amount);
        SetEnergyRecharge(test.amountPerPeriod, 300);
        Document().SetCurrencyRegeneratorTimestamp(Energy,
                                                   clock_.CurrentTime() - Seconds(test.secondsSincePeriodStart));
        energy_.Startup(coroutines_);
        Tick();
        EXPECT_EQ(Document().GetCurrency(Energy), test.expectedAmount);
        EXPECT_EQ(energy_.TimeUntilNextCurrency(), Seconds(test.expectedUntilNext));
        EXPECT_EQ(energy_.TimeUntilMaxCurrency(), Seconds(test.expectedUntilMax));
        EXPECT_EQ(energy_.IsRegenerating(), test.expectedUntilNext > 0);
    }
}

TEST_F(CurrencyRegeneratorTest, BeginsAPeriodWhenThePlayerSpendsSome) {
    Document().GetAvatarSaveData().SetAvatarLevel(60);
    Set(BattleTicket, 5);
    battleTickets_.Startup(coroutines_);
    Wait(Seconds(100'000));
    Tick();
    EXPECT_FALSE(battleTickets_.IsRegenerating());

    Set(BattleTicket, 4);
    // The period begins when the amount falls below the maximum. The 100,000 s that passed while
    // it was full don't count.
    EXPECT_EQ(battleTickets_.TimeUntilNextCurrency(), Seconds(9000));
    Wait(Seconds(8999));
    Tick();
    EXPECT_EQ(Document().GetCurrency(BattleTicket), 4);
    Wait(Seconds(1));
    Tick();
    EXPECT_EQ(Document().GetCurrency(BattleTicket), 5);

    // After a reset nothing grows back, however long the wait and however low the amount.
    battleTickets_.Reset();
    Set(BattleTicket, 0);
    Wait(Seconds(100'000));
    Tick();
    EXPECT_EQ(Document().GetCurrency(BattleTicket), 0);
}

TEST_F(CurrencyRegeneratorTest, NoPeriodIsShorterThanASecond) {
    SetEnergyRecharge(1, 0);
    energy_.Startup(coroutines_);
    // Filling up first makes the drop to 10 the start of a new period. With a length of 0 taken as
    // one second, 2 s give 2 energy.
    Set(Energy, 30);
    Tick();
    Set(Energy, 10);
    Wait(Seconds(2));
    Tick();
    EXPECT_EQ(Document().GetCurrency(Energy), 12);
}

}  // namespace
}  // namespace Qarn
