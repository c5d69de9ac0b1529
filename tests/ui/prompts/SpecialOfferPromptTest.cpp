/*
 * Tests when the popup for special offers opens, how many offers it shows together, and that a
 * purchase is paid once. MakeOffers prepares the save and lets the manager process offers, or a
 * test fills the slots itself. Time then passes with Step, and the tests look for what is shown. A
 * PromptManager::Hold keeps the popups back while several offers pile up.
 */
#include <gmock/gmock.h>

#include "engine/scene/SceneObject.h"
#include "shop/ShopEvents.h"
#include "shop/offers/SpecialOffersManager.h"
#include "support/LobbyTest.h"
#include "ui/PopupManager.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/purchases/ShopOfferItemView.h"
#include "ui/purchases/SpecialOfferPopup.h"
#include "ui/rewards/GainedLootPopup.h"

namespace Qarn {
namespace {

// A player who has won a battle, and comes back to the map.
class SpecialOfferPromptTest : public LobbyTest {
protected:
    // The level and the flag have to be in the save before ProcessOffers runs. The flag is set
    // again on every call, as for one more victory.
    void MakeOffers(int level) {
        Save().GetAvatarSaveData().SetAvatarLevel(level);
        Save().GetLocalPlayerSaveData().shouldPromptSpecialOffer = true;
        GameManager::Instance()->SpecialOffersManager()->ProcessOffers();
        Step(3);
    }
    static int Gems() { return Save().GetCurrency(CurrencyType::Gems); }
};

TEST_F(SpecialOfferPromptTest, TwoFingersBuyAnOfferOnce) {
    MakeOffers(2);
    EXPECT_FALSE(Shown<SpecialOfferPopup>()) << "beginners get none";
    Save().AddCurrency(CurrencyType::Gems, 500, "Test");
    MakeOffers(5);
    ASSERT_TRUE(Shown<SpecialOfferPopup>());
    // Both are read before the taps, because the view may be gone after the purchase.
    const int price = Shown<ShopOfferItemView>()->Offer().payment->gemsCost, before = Gems();
    Tap(Shown<SpecialOfferPopup>()->Object(), "Buy", 2);
    Step(0.5f);
    // Answers every question that is open, not just one. If the double tap had opened two, both
    // would be confirmed, and the gems would show a second payment.
    for (UI::YesNoPopup* question :
         UI::PopupManager::Instance()->GetPopupsHolder().GetAllInChildren<UI::YesNoPopup>()) {
        Tap(question->Object(), "Yes", 2);
    }
    Step(1);
    EXPECT_EQ(Gems(), before - price);
    EXPECT_FALSE(Shown<SpecialOfferPopup>()) << "there is nothing more to buy";
}

TEST_F(SpecialOfferPromptTest, WaitsWhileAChestOpens) {
    {
        const PromptManager::Hold opening;
        MakeOffers(5);
        EXPECT_FALSE(Shown<SpecialOfferPopup>());
    }
    Step(1);
    EXPECT_TRUE(Shown<SpecialOfferPopup>());
    // The popup is still open here and has to close by itself when its offer ends.
    Save().GetSpecialOffersSaveData().RemoveSlot(SpecialOfferSlot::Daily);  // it is over
    Step(1);
    EXPECT_FALSE(Shown<SpecialOfferPopup>());
}

// Somebody who goes from battle to battle without a pause has several when he rests.
TEST_F(SpecialOfferPromptTest, ShowsAllThatWaitAndNeverMoreThanTwoTogether) {
    {
        const PromptManager::Hold inAHurry;
        for (int victory = 0; victory < 4; ++victory) MakeOffers(20);
        GameManager::Instance()->SpecialOffersManager()->Offered(SpecialOfferSlot::Daily);  // the next one in its slot
    }
    std::size_t shown = 0;
    // Closing one popup makes room for the next. The loop ends when none has appeared after a
    // second.
    for (Step(1); auto* popup = Shown<SpecialOfferPopup>(); Step(1)) {
        const std::size_t together = popup->Object().GetAllInChildren<ShopOfferItemView>().size();
        EXPECT_LE(together, 2);
        shown += together;
        popup->CloseInstantly();
    }
    EXPECT_GT(shown, 2);
    // An offer that is left out or shown twice would change the sum.
    EXPECT_EQ(shown, Save().GetSpecialOffersSaveData().GetActiveOffers().size());
}

TEST_F(SpecialOfferPromptTest, OnlyTheFirstPopupTakesASecondOfferAndPlayersWhoMayLeaveSeeOneAlone) {
    SpecialOffersSaveData& offers = Save().GetSpecialOffersSaveData();
    {
        const PromptManager::Hold untilAllAreThere;
        for (const auto slot : {SpecialOfferSlot::Daily, SpecialOfferSlot::Churning, SpecialOfferSlot::Progress,
                                SpecialOfferSlot::Card, SpecialOfferSlot::Avatar}) {
            // The content is the same in all slots, so only the slot can make a difference.
            offers.AddSlot(slot, *SpecialOffersSaveData::CreateSlot(SpecialOfferContent::Item("daily_gold")));
            GameManager::Instance()->SpecialOffersManager()->Offered(slot);
        }
    }
    // The five offers make four popups: 2 + 1 + 1 + 1.
    for (const std::size_t together : {2, 1, 1, 1}) {
        Step(1);
        ASSERT_TRUE(Shown<SpecialOfferPopup>());
        EXPECT_EQ(Shown<SpecialOfferPopup>()->Object().GetAllInChildren<ShopOfferItemView>().size(), together);
        Shown<SpecialOfferPopup>()->CloseInstantly();
    }
}

}  // namespace
}  // namespace Qarn
