/*
 * Tests the search for loot at places that campaign battles open, from the tap on a place to the
 * gold, gems and materials in the save. Many tests show the screen on its own, made from its
 * template, and talk to the popup or straight to ScavengeManager; the last two go through the
 * lobby's states, to see how players get there and back. A place must be won with WinPlace before
 * OpenPlace can open it. One test leaves the screen out and counts draws.
 */
#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "cards/rewards/RewardsGiver.h"
#include "config/LibScavengeLevelData.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "map/ScavengeGameStateData.h"
#include "map/ScavengeManager.h"
#include "screens/scavenge/ScavengeDetailPopup.h"
#include "screens/scavenge/ScavengeGameStateController.h"
#include "support/LobbyTest.h"
#include "support/PlayerTest.h"
#include "ui/PopupManager.h"
#include "ui/cards/upgrade/CardUpgradeGetGoldPopup.h"
#include "ui/cards/upgrade/MaterialFinder.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"
#include "ui/rewards/GainedLootPopup.h"

namespace Qarn {
namespace {

using Engine::Button, Engine::TimeSpan;
using testing::ElementsAre, testing::IsEmpty;

// One star on a battle's node is enough to open a place, without a battle being played: node 4 of
// "meadow_normal" opens the first place but not the second.
void WinPlace(const std::string& campaign, std::int32_t node) {
    CampaignModeProgress& progress = GameManager::PlayerSave()->GetCampaignModeProgress();
    progress.GetOrCreateCampaignProgress(campaign).worldProgress.GetOrCreateMapNodeProgress(node).SetStarsEarned(1);
}

class ScavengeScreenTest : public PlayerTest {
protected:
    static const std::vector<GameConfigs::LibScavengeLevel>& Levels() {
        return GameManager::Instance()->LibraryManager()->ScavengeLevelData().ScavengeLevelList();
    }
    // The tests take this for the place that Places()[0] shows, so the screen has to list the
    // places in the order of the configuration.
    static const GameConfigs::LibScavengeLevel& Mill() { return Levels().front(); }
    static int Energy() { return Save().GetCurrency(CurrencyType::Energy); }
    // Gold, gems and all materials that the player has.
    static int Loot() {
        // Energy is left out, so that the price of a search doesn't hide what it finds.
        int sum = Save().GetCurrency(CurrencyType::Gold) + Gems();
        for (const MaterialId id : Engine::Enum::Values<MaterialId>()) sum += Save().GetMaterial(id);
        return sum;
    }
    // Makes the screen on the first call and shows the same one later. What the player looks for
    // has to be handed over before ShowMenu; without it no place is highlighted.
    void Open(std::shared_ptr<ScavengeGameStateData> wanted = nullptr) {
        if (!screen_) {
            const auto screen = Engine::Template::Require("screens/Scavenge/Scavenge");
            screen_ = &Instantiate(screen).Require<ScavengeGameStateController>();
        }
        if (wanted) screen_->ObtainData(wanted);
        screen_->ShowMenu();
        Wait(0.1f);
    }
    std::vector<ScavengeItemView*> Places() const { return screen_->Object().GetAllInChildren<ScavengeItemView>(); }
    template <class T>
    T* Popup() const {
        return screen_->Object().GetInChildren<T>();
    }
    // The popup is dereferenced unchecked, so the place must have been won. The test of a locked
    // place taps the button itself.
    ScavengeDetailPopup& OpenPlace(std::size_t index) {
        Places()[index]->Object().Require<Button>().Tap();
        Wait(0.5f);
        return *Popup<ScavengeDetailPopup>();
    }

    Engine::Ref<ScavengeGameStateController> screen_;
};

TEST_F(ScavengeScreenTest, MarksThePlacesThatHaveWhatThePlayerLacks) {
    const auto marked = [&](const auto& wanted) {
        Open(std::make_shared<ScavengeGameStateData>(wanted));
        std::vector<std::string> places;
        for (const ScavengeItemView* place : Places()) {
            if (place->Part("Highlight").IsActive()) places.push_back(place->GetLibScavengeLevel().scavengeLevelId);
        }
        screen_->HideMenu();
        return places;
    };
    EXPECT_THAT(marked(MaterialId::WOOD_1), ElementsAre("meadow_4"));
    EXPECT_THAT(marked(MaterialId::WOOD_2), ElementsAre("hills_4")) << "the first place that shows it";
    EXPECT_THAT(marked(MaterialId::COPPER_1), ElementsAre("meadow_8")) << "although that shows only its gold";
    EXPECT_THAT(marked(MaterialId::OIL_1), IsEmpty());
    EXPECT_THAT(marked(RewardItemType::GOLD), ElementsAre("meadow_8", "hills_8", "snow_8"));
    // Opened without a wish after three places were marked for gold: no mark may remain.
    Open();
    for (const ScavengeItemView* place : Places()) EXPECT_FALSE(place->Part("Highlight").IsActive());
}

TEST_F(ScavengeScreenTest, ASearchIsPaidAndGivenOnce) {
    WinPlace("meadow_normal", 4);
    Open();
    Places()[1]->Object().Require<Button>().Tap();
    EXPECT_FALSE(Popup<ScavengeDetailPopup>()) << "must be won first";
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();

    const int energy = Energy(), loot = Loot();
    ScavengeDetailPopup& popup = OpenPlace(0);
    // Energy and loot change in the save at once; the popup only delays showing what was found.
    // That is why both are compared without a Wait.
    popup.Scavenge();
    EXPECT_EQ(Energy(), energy - Mill().energyCost);
    const int found = Loot() - loot;
    EXPECT_GT(found, 0);
    popup.Scavenge();  // a double tap only ends the waiting
    EXPECT_TRUE(Popup<GainedLootPopup>());
    EXPECT_TRUE(popup.IsOpen());
    EXPECT_EQ(Energy(), energy - Mill().energyCost);
    EXPECT_EQ(Loot() - loot, found);
    Popup<GainedLootPopup>()->CloseInstantly();
    popup.Scavenge();
    EXPECT_TRUE(Popup<UI::TextMessagePopup>()) << "nothing is left";
    EXPECT_EQ(Loot() - loot, found);
    EXPECT_TRUE(popup.Part("Next").IsActive()) << "tells when the place can be searched again";
}

TEST_F(ScavengeScreenTest, WhoClosesThePlaceTooEarlySeesTheLoot) {
    WinPlace("meadow_normal", 4);
    Open();
    ScavengeDetailPopup& popup = OpenPlace(0);
    popup.Scavenge();
    popup.Close();
    EXPECT_TRUE(Popup<GainedLootPopup>());
}

// After the last search, another button takes the place of the one that was tapped.
TEST_F(ScavengeScreenTest, ASecondTapShowsTheLoot) {
    WinPlace("meadow_normal", 4);
    Save().AddCurrency(CurrencyType::Energy, 100, "Test");
    Save().AddCurrency(CurrencyType::Gems, 1000, "Test");
    Open();
    ScavengeDetailPopup& popup = OpenPlace(0);
    // In the first round no VIP points are set yet, so a searched place offers Vip. The end of
    // that round sets 100'000 points and resets the place, so the second round ends at Reset. No
    // time passes between search and tap: the tap must show the loot instead of doing what the
    // button says.
    for (const char* button : {"Vip", "Reset"}) {
        popup.Scavenge();
        ASSERT_TRUE(popup.Part(button).IsActive());
        popup.Part<Button>(button).Tap();
        ASSERT_TRUE(Popup<GainedLootPopup>()) << button;
        Popup<GainedLootPopup>()->CloseInstantly();
        Wait(0.1f);
        Save().GetVipSaveData().SetVipPointsCompensation(100'000);
        ScavengeManager::Reset(Mill());
    }
}

TEST_F(ScavengeScreenTest, WithoutEnergyThePlayerCanGetSome) {
    WinPlace("meadow_normal", 4);
    // Leaves exactly 1 energy, less than a search costs.
    Save().SubtractCurrency(CurrencyType::Energy, Energy() - 1, "Test");
    const int loot = Loot();
    Open();
    OpenPlace(0).Scavenge();
    EXPECT_TRUE(Popup<NotEnoughEnergyPopup>());
    EXPECT_EQ(Energy(), 1);
    EXPECT_EQ(Loot(), loot);
}

TEST_F(ScavengeScreenTest, GemsOnlyBuyWhatIsntFree) {
    WinPlace("meadow_normal", 4);
    Save().GetVipSaveData().SetVipPointsCompensation(100'000);
    Save().AddCurrency(CurrencyType::Energy, 100, "Test");
    Save().AddCurrency(CurrencyType::Gems, 1000, "Test");
    Open();
    ScavengeDetailPopup& popup = OpenPlace(0);
    const auto search = [&] {
        popup.Scavenge();
        Wait(1);
        Popup<GainedLootPopup>()->CloseInstantly();
        Wait(0.1f);
    };
    const auto reset = [&] {  // returns the gems that it costs
        const int gems = Gems();
        // Four taps stand for an impatient player. They may cost one reset at most, as the place
        // is open again after the first.
        for (int i = 0; i < 4; ++i) popup.Part<Button>("Reset").Tap();
        return gems - Gems();
    };
    for (const int cost : {5, 10, 15}) {
        search();
        EXPECT_EQ(reset(), cost);
    }
    // Uses up the place before the clock moves on, so that the open popup has a reset to offer.
    // With the new day the place is open anyway: the taps cost nothing, and the next price starts
    // at 5 again instead of rising above 15.
    search();
    deviceTime_ += TimeSpan::FromHours(16);  // it is four in the morning, and the popup still offers a reset
    EXPECT_EQ(reset(), 0);
    EXPECT_EQ(ScavengeManager::GetState(Mill()), ScavengeState::Open);
    search();
    EXPECT_EQ(reset(), 5) << "a new day";
}

TEST_F(ScavengeScreenTest, APlaceThatNothingOpensAgainTodayKeepsItsPrice) {
    WinPlace("meadow_normal", 4);
    Save().GetVipSaveData().SetVipPointsCompensation(10'000'000);
    ScavengeManager::Scavenge(Mill());
    // Searches and resets in turn until a searched place can't be reset any more. The loop ends
    // right after a search, so the screen is opened on a place that is used up for today.
    while (ScavengeManager::GetState(Mill()) == ScavengeState::Resettable) {
        ScavengeManager::Reset(Mill());
        ScavengeManager::Scavenge(Mill());
    }
    Open();
    const ScavengeItemView& place = *Places()[0];
    EXPECT_TRUE(place.Part("Energy").IsActive());
    EXPECT_EQ(place.Part<Engine::Label>("Times/Number").Text(), "0 / 1");
    EXPECT_FALSE(place.Part("Next").IsActive());
}

// The seeds of a player follow each other.
TEST_F(ScavengeScreenTest, LootComesAsOftenAsPlayersAreTold) {
    constexpr int Draws = 20'000;
    for (const auto& level : Levels()) {
        SCOPED_TRACE(level.scavengeLevelId);
        std::vector<int> counts(level.rewardTreeList.size());
        for (int seed = 0; seed < Draws / 2; ++seed) {
            // Seeds 0, 1, 2 and so on give just two draws each. A generator whose first numbers
            // resemble each other for neighbouring seeds would shift the shares, while one long
            // sequence would hide that.
            Engine::Random random(seed);
            for (int i = 0; i < 2; ++i) {
                const RewardItem* reward = level.rewardTree.Instantiate(random);
                // Relies on each drawn reward having a row in the list. If an item stood in two
                // rows, the first would take all its draws.
                const auto row = std::ranges::find(level.rewardTreeList, *reward, &UnrollItemDouble::item);
                ++counts[row - level.rewardTreeList.begin()];
            }
        }
        for (std::size_t i = 0; i < counts.size(); ++i) {
            // The division is done in double, as integers would round a share down to 0. A
            // probability of 0.25 passes with about 4,600 to 5,400 of the 20,000 draws.
            EXPECT_NEAR(counts[i] / double{Draws}, level.rewardTreeList[i].probability, 0.02);
        }
    }
}

using ScavengeInLobbyTest = LobbyTest;

TEST_F(ScavengeInLobbyTest, WhatIsMissingLeadsToWhereItIs) {
    // Returns to the map afterwards, so that the next search starts there. WorldMap as the result
    // therefore means that the player was led nowhere.
    const auto screenOf = [&](MaterialId material) {
        MaterialFinder::Find(material);
        Step(0.5f);
        const GameStateId screen = Manager().CurrentGameState().StateId();
        Manager().GoTo(GameStateId::WorldMap);
        Step(0.5f);
        return screen;
    };
    EXPECT_EQ(screenOf(MaterialId::WOOD_1), GameStateId::WorldMap) << "nothing is won that could be searched";
    EXPECT_TRUE(Shown<UI::TextMessagePopup>());
    EXPECT_FALSE(MaterialFinder::IsWithinReach(MaterialId::WOOD_1));
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    WinPlace("meadow_normal", 4);
    EXPECT_EQ(screenOf(MaterialId::WOOD_1), GameStateId::Scavenge);
    EXPECT_EQ(screenOf(MaterialId::OIL_1), GameStateId::Shop) << "no place has oil";
    EXPECT_EQ(screenOf(MaterialId::RABBITFOOT_1), GameStateId::WorldMap) << "there are no raids for beginners";
    EXPECT_TRUE(Shown<UI::TextMessagePopup>());
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    Save().SetAvatarLevel(22);
    EXPECT_EQ(screenOf(MaterialId::OIL_2), GameStateId::Raid) << "where it is one of several surprises";

    Save().SubtractCurrency(CurrencyType::Gold, Save().GetCurrency(CurrencyType::Gold), "Test");
    OpenCardUpgradeGetGoldPopup(*Save().GetFuseEvolveCardSaveData().GetAllCards().front());
    Step(0.5f);
    Tap(Shown<CardUpgradeGetGoldPopup>()->Object(), "Scavenge");
    Step(0.5f);
    EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Scavenge);
}

TEST_F(ScavengeInLobbyTest, WhoSpendsTheEnergyBeforeABattleIsAskedAgain) {
    WinFirstBattle();
    WinPlace("meadow_normal", 4);
    ChooseLevel();
    WaitFor(GameStateId::Battle);
    Shown<BattleDeckController>()->AutoPick();
    // 5 energy are left, enough for the search but then not for the battle. The deck screen was
    // reached before that, so ToBattle has to check the energy once more.
    Save().SubtractCurrency(CurrencyType::Energy, Save().GetCurrency(CurrencyType::Energy) - 5, "Test");
    Manager().GoTo(GameStateId::Scavenge);
    Step(0.5f);
    Shown<ScavengeItemView>()->Object().Require<Button>().Tap();
    Step(0.5f);
    Shown<ScavengeDetailPopup>()->Scavenge();
    Step(1);
    UI::PopupManager::Instance()->CloseVisiblePopupsInstantly();
    Manager().Back();
    Step(0.5f);
    Shown<BattleDeckController>()->ToBattle();
    Step(0.5f);
    EXPECT_TRUE(Shown<NotEnoughEnergyPopup>());
    EXPECT_TRUE(Shown<BattleDeckController>());
}

}  // namespace
}  // namespace Qarn
