/*
 * Checks the popups that present rewards: gained loot, the exchange of duplicate cards, and the
 * variant with swords. Rewards appear one after another and the claim button follows them, so the
 * tests wait, tap or press the back key and then look at what can be claimed. What the player owns
 * changes at once, while the display takes its time. The tests therefore compare the save right
 * after a claim and again when the animations are over.
 */
#include <gmock/gmock.h>

#include <string>

#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "shell/input/EscManager.h"
#include "support/PlayerTest.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/DuplicatedCardLootPopup.h"
#include "ui/rewards/SwordsAnimationRewardPopup.h"

namespace Qarn {
namespace {

using Type = RewardItemType;

constexpr FuseEvolveCardIdent Firestorm{CardBaseId::SPELL_FIRESTORM, CardRarity::UNCOMMON};
constexpr FuseEvolveCardIdent Mage{CardBaseId::TOWER_ILLUMINATOR, CardRarity::COMMON};

class RewardPopupsTest : public PlayerTest {
protected:
    // Starts without cards, so the first copy given in a test is not a duplicate.
    RewardPopupsTest() { Cards().ClearAllLumps(); }

    static FuseEvolveCardSaveData& Cards() { return GameManager::PlayerSave()->GetFuseEvolveCardSaveData(); }
    static int OpenCount() { return UI::PopupManager::Instance()->OpenedPopupsCount(); }
    // The button appears after the rewards.
    static bool CanClaim(const RewardsPopup& popup) { return popup.Part("Claim").IsActive(); }
    static void Claim(const RewardsPopup& popup) { popup.Part<Engine::Button>("Claim").Tap(); }
    // What the player does who can't wait.
    static void TapBeside(const RewardsPopup& popup) { popup.Part<Engine::Button>("Shade").Tap(); }
    static std::size_t CountOfRewards(const RewardsPopup& popup) { return popup.Part("Rewards").Children().size(); }
};

TEST_F(RewardPopupsTest, LootIsFollowedByItsDuplicates) {
    bool isFinished = false;
    const auto finish = [&] { isFinished = true; };
    // The card is the first of its kind, so no second popup follows and `finish` runs after the
    // claim.
    const auto& loot = ClaimedRewardsDisplayer::GiveRewardsWithGainedLootPopup(
        {{Type::CARD, 1, Firestorm}, {Type::GOLD, 50, {}}}, finish);
    EXPECT_FALSE(CanClaim(loot));
    GameManager::Instance()->EscManager()->ProcessEsc();
    Wait(1.2f);
    EXPECT_EQ(OpenCount(), 1) << "the back key doesn't close it";
    Claim(loot);
    Wait(0.5f);
    EXPECT_TRUE(isFinished);
    EXPECT_EQ(OpenCount(), 0);

    isFinished = false;
    // The player has this card by now, so both copies are duplicates, and `finish` has to wait
    // until their popup is closed too.
    const auto& more = ClaimedRewardsDisplayer::GiveRewardsWithGainedLootPopup({{Type::CARD, 2, Firestorm}}, finish);
    Wait(1.2f);
    Claim(more);
    Wait(0.5f);
    // The displayer returns only the loot popup, so the one that follows must be looked up in the
    // scene.
    const Engine::Ref<DuplicatedCardLootPopup> duplicates = Engine::Scenes::FindComponent<DuplicatedCardLootPopup>();
    ASSERT_TRUE(duplicates);
    EXPECT_FALSE(isFinished);
    duplicates->CloseInstantly();
    EXPECT_TRUE(isFinished);
}

TEST_F(RewardPopupsTest, DuplicatesAreExchangedOnceAndQuickly) {
    // Odd numbers give Firestorm and even ones Mage, 20 copies of each.
    for (int i = 0; i < 40; ++i) RewardItem{Type::CARD, 1, i % 2 ? Firestorm : Mage}.AddToPlayerSave();
    const int before = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold);
    DuplicatedCardLootPopup& popup = *OpenDuplicatedCardLootPopup();
    Wait(1.2f);
    EXPECT_EQ(CountOfRewards(popup), 2) << "equal cards are shown as one";
    EXPECT_EQ(popup.Part<Engine::Label>("Ribbon/Title").Text(), "Duplicates");
    Claim(popup);
    // Comes before any time has passed, and must not exchange the cards again.
    Claim(popup);
    EXPECT_TRUE(Cards().FindDuplicateCard().empty());
    // The gold is booked with the claim, before the animation, so the gain can be measured here.
    const int gained = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold) - before;
    Wait(3.2f);
    EXPECT_TRUE(CanClaim(popup));
    EXPECT_EQ(CountOfRewards(popup), 2) << "both cards have become better";
    // This claim only moves the display on. The gold must stay as it was after the first one.
    Claim(popup);
    Wait(3.2f);
    EXPECT_TRUE(CanClaim(popup));
    EXPECT_EQ(GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold) - before, gained);
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    // Without duplicates there is no popup and the result is null. The other calls may dereference
    // it only because cards were added before.
    EXPECT_FALSE(OpenDuplicatedCardLootPopup());

    RewardItem{Type::CARD, 1, Mage}.AddToPlayerSave();
    DuplicatedCardLootPopup& last = *OpenDuplicatedCardLootPopup();
    Wait(1.2f);
    Claim(last);
    Wait(1.2f);
    EXPECT_FALSE(last.Part("Message").IsActive()) << "the mage has his highest bonus already";
}

TEST_F(RewardPopupsTest, ATapEndsAllWaiting) {
    RewardItemList rewards;
    // Thirty rewards can't all appear in the 0.35 seconds below, so the button can only come from
    // the tap.
    for (int i = 0; i < 30; ++i) rewards.push_back({Type::GEMS, 1, {}});
    auto& swords = OpenSwordsAnimationRewardPopup(
        UI::TextMessageConfig{{"CAMPAIGN_MILL"}, {"UI_MENUSCENE_MILESTONE_REACHED"}}, rewards);
    Wait(0.35f);
    TapBeside(swords);
    // One short step is enough for the tap to take effect.
    app_.Step(0.02f);
    EXPECT_TRUE(CanClaim(swords));
    Claim(swords);
    OpenSwordsAnimationRewardPopup(UI::TextMessageConfig{}, rewards);
    Wait(0.35f);
    GameManager::Instance()->EscManager()->ProcessEsc();
    EXPECT_EQ(OpenCount(), 0) << "the back key doesn't even wait for the swords";

    // At least two of the three copies are duplicates, whether or not the card was known.
    RewardItem{Type::CARD, 3, Mage}.AddToPlayerSave();
    DuplicatedCardLootPopup& duplicates = *OpenDuplicatedCardLootPopup();
    Wait(1.2f);
    Claim(duplicates);
    // The exchange is still being shown, which takes seconds in the test above. The tap must bring
    // the button back without any step.
    TapBeside(duplicates);
    EXPECT_TRUE(CanClaim(duplicates));
}

}  // namespace
}  // namespace Qarn
