/*
 * Moves the clock and checks how many gems a subscription pays and when its renewal is offered.
 * Payments arrive as inbox messages, so the tests claim those before they compare the currency.
 * The second fixture prepares a subscription that ran out before the store was ready, a state in
 * which the offer has to wait.
 */
#include "shop/AnnuitiesManager.h"

#include <gmock/gmock.h>

#include "config/LibShopItemsData.h"
#include "data/json/JsonText.h"
#include "inbox/InboxManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"
#include "shop/ShopEvents.h"
#include "support/ShopTest.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;

class AnnuitiesManagerTest : public SaveTest {};

TEST_F(AnnuitiesManagerTest, SubscriptionsPayEachDayOnce) {
    Configure(Configuration::ANNUITIES_DATA_FILE,
              R"({"GemsAnnuities": {"week": {"Id": "week", "DurationDays": 7, "GemsPerDay": 10}}})");
    GameManager& game = *GameManager::Instance();
    AnnuitiesManager annuities(game);
    const GameConfigs::LibGemsAnnuity& week = *game.LibraryManager()->AnnuitiesData().GetGemsAnnuity("week");
    // Returns how many days are paid when the player comes back after so many days.
    const auto paidAfter = [&](int days) {
        Wait(TimeSpan::FromDays(days));
        const int gems = Document().GetCurrency(CurrencyType::Gems);
        annuities.CheckAnnuities();
        // The second check must add nothing, or a day would be paid twice.
        annuities.CheckAnnuities();
        InboxManager::ClaimRewards(InboxManager::ClaimableMessages());
        // A day pays 10 gems, so this turns gems into days.
        return (Document().GetCurrency(CurrencyType::Gems) - gems) / 10;
    };
    EXPECT_EQ(paidAfter(1), 0);
    AnnuitiesManager::ActivateGemsAnnuity(week);
    EXPECT_EQ(paidAfter(0), 0);
    EXPECT_EQ(paidAfter(1), 1);
    // One of the 7 days is used up. Buying again adds 7 to the 6 that are left, which makes 13.
    AnnuitiesManager::ActivateGemsAnnuity(week);
    EXPECT_EQ(paidAfter(3), 3);
    // 3 of the 13 days were paid above, so only 10 are left, however long the player stays away.
    EXPECT_EQ(paidAfter(30), 10);
    EXPECT_EQ(paidAfter(1), 0);

    AnnuitiesSaveData& save = Document().GetAnnuitiesSaveData();
    // Begins 400 days in the future. Taken literally, it would pay nothing for more than a year,
    // but two days later two days are paid, so the begin must have been moved back to the present.
    save.AddGemsAnnuity("week", {week, clock_.CurrentTime() + TimeSpan::FromDays(400)});
    EXPECT_EQ(paidAfter(0), 0);
    EXPECT_EQ(paidAfter(2), 2) << "the clock was wrong when it began";
}

TEST_F(AnnuitiesManagerTest, ASubscriptionWithoutADayIsAnErrorOfTheConfiguration) {
    GameConfigs::LibAnnuitiesData annuities;
    // The message names the path to the faulty entry, so whoever edits the configuration can find
    // it.
    EXPECT_THAT([&] { annuities.Load(ParseJson(R"({"GemsAnnuities": {"week": {"GemsPerDay": 10}}})")); },
                testing::ThrowsMessage<JsonError>("GemsAnnuities: week: DurationDays: a subscription without a day"));
}

// A subscription has ended, but the store hasn't answered yet: so it is for those who come back after weeks.
class AnnuityRenewalTest : public ShopTest {
protected:
    AnnuityRenewalTest() {
        Connect(std::make_unique<LocalRequestExecutor>(nullptr));
        // Subscribes before the check below, so that an offer made too early would be counted as
        // well.
        slot_.SubscribeOn(GemsAnnuityEndedEvent::Name, [this](const auto&) { ++offers; });
        const GameConfigs::LibraryManager& library = *GameManager::Instance()->LibraryManager();
        AnnuitiesManager::ActivateGemsAnnuity(*library.AnnuitiesData().GetGemsAnnuity("month"));
        Wait(TimeSpan::FromDays(40));
        annuities.CheckAnnuities();
    }

    AnnuitiesManager annuities{*GameManager::Instance()};
    int offers = 0;

private:
    // As the last member it is destroyed first, before the counter that its handler changes.
    Brimwick::Events::Slot slot_{GlobalNotifier::Instance()};
};

TEST_F(AnnuityRenewalTest, IsOfferedOnceTheStoreSellsIt) {
    EXPECT_EQ(offers, 0);
    // The check in the constructor came too early, and its offer is made up for as soon as the
    // store has started.
    Await(Purchases().Start());
    EXPECT_EQ(offers, 1);
    // Another check must not repeat the offer.
    annuities.CheckAnnuities();
    EXPECT_EQ(offers, 1);
}

TEST_F(AnnuityRenewalTest, IsNotOfferedToTheNextPlayer) {
    // Loading this scene discards the offer that is still waiting, as it belongs to the player
    // before.
    GlobalNotifier::Instance().Trigger(GameStateSceneLoadedEvent("Reload"));
    Await(Purchases().Start());
    EXPECT_EQ(offers, 0);
}

}  // namespace
}  // namespace Qarn
