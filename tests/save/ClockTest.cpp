/*
 * Checks that chests and energy recover in time when the device changes its zone or the server's
 * clock was wrong. Each case plays under one clock, saves, and then loads that save under a
 * correct clock and the zone of the case. An hour later the chest must be claimable and some
 * energy must be back.
 */
#include <gtest/gtest.h>

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "cards/regeneration/CurrencyRegenerator.h"
#include "config/remote/RemoteConfigManager.h"
#include "shell/timing/CoroutinesManager.h"
#include "support/SaveTest.h"
#include "support/Zone.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;

class ClockTest : public SaveTest {
protected:
    ClockTest() {
        Configure(Configuration::CHESTS_DATA_FILE, R"({"Chests": {
            "DAILY": {"Id": "DAILY", "Generator": {"GeneratorType": "COOLDOWN", "Cooldown": 3600}}}})");
        Configure(Configuration::DEFAULT_PLAYER_SAVE_DATA_FILE, R"({"StartCurrencies": {"Energy": 20}})");
        auto energy = std::make_unique<EnergyRegenRemoteConfig>();
        energy->ReadDefaults(Json::Object("EnergyRechargeAmount", 1, "EnergyRechargeSeconds", 300));
        energy->UseDefaults();
        RemoteConfigManager::Instance().AddConfig(std::move(energy), RemoteConfigType::EnergyRegen);
        // The recharge amounts are registered before this, so the regenerator finds them when it
        // starts.
        energy_.Startup(coroutines_);
    }

    // Spends all energy, and starts the cooldown of a chest: an hour.
    void Play() {
        // Asks the current manager and not clock_, because the test puts its own clock with the
        // server's error in place.
        const Engine::DateTime now = NetworkTimeManager::Instance().CurrentTime();
        Document().AddCurrency(CurrencyType::Energy, -Document().GetCurrency(CurrencyType::Energy), "Test");
        Document().GetChestsSaveData().SetChestResetTime(ChestId::DAILY, now + TimeSpan::FromHours(1));
    }
    static bool CanClaimChest() { return Document().GetChestsSaveData().AnyChestToClaim(ChestId::DAILY); }

    CoroutinesManager& coroutines_ = Engine::SceneObject::Create().Add<CoroutinesManager>();
    CurrencyRegenerator energy_{CurrencyType::Energy};
};

TEST_F(ClockTest, NoRuleWaitsLongerThanItShould) {
    const Engine::DateTime noon = clock_.CurrentTime();
    struct Case {
        const char* name;
        TimeSpan serverError;  // while the player plays
        const char* zone;      // of the device when the player comes back
    };
    for (const auto& [name, serverError, zone] : {
             // In these zone strings the sign counts westward: EST5EDT is five hours behind UTC,
             // NPT-5:45 is 5:45 ahead of it.
             Case{"the player stays", {}, "UTC"},
             {"the player travels west", {}, "EST5EDT,M3.2.0,M11.1.0"},
             {"the player travels east", {}, "NPT-5:45"},
             {"the server's clock is ahead", TimeSpan::FromDays(400), "UTC"},
             {"the server's clock is behind", TimeSpan::FromDays(-400), "UTC"},
         }) {
        SCOPED_TRACE(name);
        std::optional<NetworkTimeManager> clock;
        const auto startClock = [&](Engine::DateTime date) {
            // emplace destroys the previous manager before it builds the next, so two of these
            // clocks never exist at once.
            clock.emplace([this] { return deviceTime_; }).SetNetworkTimestamp(date);
        };
        startClock(noon + serverError);
        Play();
        const std::string saved = PrintJson(Document().Save());

        const Engine::Zone deviceZone(zone);
        // The right time has to be set before the document is loaded, or loading would still see
        // the server's error. Starting from noon again also makes the cases independent of the
        // time that earlier ones used up.
        startClock(noon);
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(ParseJson(saved)));
        app_.Step(0.25f);
        // Play set the reset time to an hour after its own clock. With that clock 400 days behind,
        // the date is long past and the chest is ready at once; otherwise it has to wait.
        EXPECT_EQ(CanClaimChest(), serverError < TimeSpan());
        Wait(TimeSpan::FromHours(1));  // the device sleeps
        app_.Step(0.25f);
        EXPECT_TRUE(CanClaimChest());
        // Play left no energy at all, so whatever is there has grown since.
        EXPECT_GT(Document().GetCurrency(CurrencyType::Energy), 0);
    }
}

}  // namespace
}  // namespace Qarn
