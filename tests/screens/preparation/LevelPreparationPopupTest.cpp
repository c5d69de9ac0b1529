/*
 * Opens the popup of a level on the world map, presses Play or AutoPlay, and follows which message
 * or screen comes next. The obstacles are taken away one after another, so the tests also fix the
 * order in which the game names them. A lost connection is only reported to the game and not real,
 * so a later ping ends it. The last test runs on a copy of the content with one list changed,
 * which has to be ready before the game starts.
 */
#include "screens/preparation/LevelPreparationPopup.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "battle/deck/BattleCardsController.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "localization/LocalizationManager.h"
#include "map/WorldMapData.h"
#include "network/DefaultApiServer.h"
#include "network/NetworkTimeManager.h"
#include "network/PingManager.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupManager.h"
#include "ui/cards/CardPoolDisplay.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"

namespace Qarn {
namespace {

using Difficulty = LevelPreparationPopup::Difficulty;

class LevelPreparationPopupTest : public LobbyTest {
protected:
    using LobbyTest::LobbyTest;
    static std::string TextOf(const LevelPreparationPopup& popup, const char* label) {
        return popup.Part<Engine::Label>(label).Text();
    }
    static bool IsShown(const LevelPreparationPopup& popup, const char* part) { return popup.Part(part).IsActive(); }
    static GameStateId Screen() { return Manager().CurrentGameState().StateId(); }
    // Reports a failed ping by hand. A failing ASSERT leaves only this method, and the test that
    // called it goes on.
    static void LoseConnection() {
        GameManager::Instance()->ApiServer()->NetworkRequestFailed(
            {NetworkRequestType::Ping, NetworkFailureCode::GenericNetworkFailure, {}, {}});
        ASSERT_FALSE(GameManager::Instance()->PingManager()->IsLastPingSucceeded());
    }
};

TEST_F(LevelPreparationPopupTest, ComparesTheLevelWithTheDeck) {
    // Both bounds belong to Medium: against 100, that is 75 to 125.
    constexpr std::pair<std::int32_t, Difficulty> Ratings[] = {
        {126, Difficulty::Hard}, {125, Difficulty::Medium}, {75, Difficulty::Medium}, {74, Difficulty::Easy}};
    for (const auto& [rating, difficulty] : Ratings) {
        EXPECT_EQ(LevelPreparationPopup::GetDifficulty(100, rating), difficulty) << rating;
    }
    EXPECT_EQ(LevelPreparationPopup::CalculateAverageTime(90, 150), 3);
}

TEST_F(LevelPreparationPopupTest, AutoPlaySaysWhatIsMissing) {
    constexpr std::int32_t TwoRoads = 3;  // the first levels are easy with any cards
    auto& map = *Shown<WorldMapGameStateController>();
    map.HandleMapNodeSelected(*map.GetBattleLocation().WorldMapData()->GetMapNode(TwoRoads));
    LevelPreparationPopup& popup = *Shown<LevelPreparationPopup>();
    // Expects the message and closes it, so that the next call can't find the old one.
    const auto expectMessage = [&](const char* key) {
        popup.AutoPlay();
        auto* message = Shown<UI::TextMessagePopup>();
        ASSERT_TRUE(message) << key;
        EXPECT_EQ(message->Part<Engine::Label>("Message").Text(),
                  LocalizationManager::Instance().Translate(key, {3}).text);
        message->CloseInstantly();
        Step(0.1f);
    };
    expectMessage("UI_MAPPLAYLEVEL_AUTOPLAY_AVATAR_LEVEL_LOCKED_TEXT");
    Save().GetAvatarSaveData().SetAvatarLevel(3);
    expectMessage("UI_MAPPLAYLEVEL_AUTOPLAY_DIFFICULTY_RATING_LOCKED_TEXT");
    // The highest ranks make the deck strong enough for the level, so the rating is no longer what
    // AutoPlay names.
    for (Card* card : Save().GetFuseEvolveCardSaveData().GetAllCards()) card->SetRank(card->GetMaxRank());
    const std::int32_t charges = Save().GetMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1);
    // Taking all charges makes them the next thing that is missing. One comes back below, since
    // the later attempts need it.
    Save().SubtractMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1, charges);
    expectMessage("UI_MAPPLAYLEVEL_AUTOPLAY_UNAVAILABLE_TEXT");
    Save().AddMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1, 1);
    const std::int32_t energy = Save().GetCurrency(CurrencyType::Energy);
    Save().SubtractCurrency(CurrencyType::Energy, energy, "Test");
    popup.AutoPlay();
    ASSERT_TRUE(Shown<NotEnoughEnergyPopup>());
    Shown<NotEnoughEnergyPopup>()->CloseInstantly();
    Save().AddCurrency(CurrencyType::Energy, energy, "Test");
    EXPECT_EQ(Screen(), GameStateId::WorldMap);
    // It uses the slot that a video ad has opened for one battle, too.
    FuseEvolveCardSaveData& cards = Save().GetFuseEvolveCardSaveData();
    cards.SetVideoAdSlot(true);
    // Gives the slot the player's first card. The battle then has five cards from the open slots
    // and this one, so 6.
    cards.SetVideoAdSlotCard(FuseEvolveCardIdentSaveLump(cards.GetAllCards().front()->CardDescriptor().Ident()));
    popup.AutoPlay();
    WaitFor(GameStateId::Battle);
    EXPECT_EQ(Fight().BattleCardsController().BattleCards().size(), 6) << "five are open at this level";
}

TEST_F(LevelPreparationPopupTest, ABattleWaitsForTheServer) {
    LoseConnection();
    LevelPreparationPopup& closed = OpenLevel();
    closed.Play();
    closed.Close();
    // Runs the game until a ping succeeds, which is when a battle that is still waiting would
    // begin. The half second after it gives a start that wasn't cancelled time to show.
    Engine::StepWhile(app, [] { return !GameManager::Instance()->PingManager()->IsLastPingSucceeded(); });
    Step(0.5f);
    EXPECT_EQ(Screen(), GameStateId::WorldMap) << "the player has changed their mind";

    LoseConnection();
    LevelPreparationPopup& popup = OpenLevel();
    popup.Play();
    // Pressed twice while offline. If both were kept, the second could begin another battle after
    // the return to the map, which the last lines would see.
    popup.Play();
    EXPECT_EQ(Screen(), GameStateId::WorldMap);
    WaitFor(GameStateId::Battle);
    Manager().Back();
    WaitFor(GameStateId::WorldMap);
    Step(0.5f);
    EXPECT_EQ(Screen(), GameStateId::WorldMap) << "it begins once";
}

TEST_F(LevelPreparationPopupTest, EnemiesAreWeakerForAWhile) {
    auto& node = *Shown<WorldMapGameStateController>()->GetBattleLocation().GetMapNodeProgress();
    const LevelPreparationPopup& popup = OpenLevel();
    const std::string rating = TextOf(popup, "Rating/Number");
    EXPECT_FALSE(IsShown(popup, "Weakened"));
    node.SetEnemyReducedStrengthValidUntil(NetworkTimeManager::Instance().CurrentTime() +
                                           Engine::TimeSpan::FromSeconds(3));
    // Long enough for the popup to refresh itself, and short enough for the 3 seconds not to run
    // out.
    Step(1.1f);
    EXPECT_TRUE(IsShown(popup, "Weakened"));
    // Compared as numbers, because as text "99" is greater than "100".
    EXPECT_LT(std::stoi(TextOf(popup, "Rating/Number")), std::stoi(rating));
    node.SetEnemyReducedStrengthValidUntil({});
    Step(1.1f);
    EXPECT_FALSE(IsShown(popup, "Weakened"));
    EXPECT_EQ(TextOf(popup, "Rating/Number"), rating);
}

// The game's files, but the first levels only allow one card, which a new player doesn't have.
struct RestrictedContent {
    RestrictedContent() {
        std::filesystem::copy("content", folder.Path(), std::filesystem::copy_options::recursive);
        const std::string file = "GameConfigs/GameConfigCampaigns.json";
        std::string campaigns = folder.Read(file);
        // Finds the first CardPool and the empty list after it, and writes the name between its
        // brackets, so [] becomes ["UNIT_ARTEMIS"]. Other lists stay as they are.
        campaigns.insert(campaigns.find("[]", campaigns.find("CardPool")) + 1, "\"UNIT_ARTEMIS\"");
        folder.Write(file, campaigns);
    }
    Engine::TemporaryFolder folder;
};

// RestrictedContent has to be the first base: bases are constructed in this order, and the changed
// folder must exist when LobbyTest gets its path. They are destroyed in reverse, so the folder
// outlives the game.
class RestrictedLevelTest : RestrictedContent, public LevelPreparationPopupTest {
protected:
    RestrictedLevelTest() : LevelPreparationPopupTest({.contentFolder = folder.Path()}) {}
};

TEST_F(RestrictedLevelTest, ABattleNeedsACardThatTheLevelAllows) {
    LevelPreparationPopup& popup = OpenLevel();
    // Now both a card and energy are missing, and the message about the card must come first.
    Save().SubtractCurrency(CurrencyType::Energy, Save().GetCurrency(CurrencyType::Energy), "Test");
    popup.Play();
    ASSERT_TRUE(Shown<UI::TextMessagePopup>()) << "before it asks for energy";
    Shown<UI::TextMessagePopup>()->CloseInstantly();
    Save().AddCurrency(CurrencyType::Energy, 50, "Test");
    popup.Part<Engine::Button>("CardPool").Tap();
    EXPECT_EQ(Shown<CardPoolDisplay>()->Object().Children().size(), 1);

    const FuseEvolveCardIdent& allowed = {CardBaseId::UNIT_ARTEMIS, CardRarity::COMMON};
    Save().GetFuseEvolveCardSaveData().AddFuseEvolveCard(
        GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(allowed));
    // Nothing here puts the new card into the deck: owning it must be enough.
    popup.Play();
    WaitFor(GameStateId::Battle);
}

}  // namespace
}  // namespace Qarn
