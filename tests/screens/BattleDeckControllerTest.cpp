/*
 * Checks the deck screen that comes before a battle: which cards it offers at a level, what it
 * saves, and what it asks before it hands the cards over. Each test opens the screen with a stored
 * neutral deck and a stub level, acts on it by method calls or simulated touches, and reads decks
 * back as strings of letters. Results come from three places: the deck on the screen, the save,
 * and the battle callback, which fills taken_. The save and the popups are global, so the tests
 * hide the menu before they read the saved deck, and some close popups before they count again.
 */
#include "screens/battle/BattleDeckController.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/input/Touches.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/BattleLocation.h"
#include "localization/LocalizationManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "ui/PopupManager.h"
#include "ui/attributes/StatRow.h"
#include "ui/cards/deck/CardPanner.h"
#include "ui/cards/deck/DeckManipulator.h"
#include "ui/cards/details/CardContentView.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {
namespace {

// The cards of a new player, as letters.
constexpr std::pair<char, CardBaseId> Letters[] = {
    {'A', CardBaseId::TOWER_ARCHER},        {'M', CardBaseId::TOWER_MORTAR},      {'T', CardBaseId::UNIT_TEMPLAR},
    {'S', CardBaseId::SPELL_METEOR_STRIKE}, {'I', CardBaseId::TOWER_ILLUMINATOR}, {'F', CardBaseId::SPELL_FREEZE}};

// Keeps the order, so "MT" gives the mortar and then the templar, and an empty string gives an
// empty list. Each letter has to be in Letters, because the result of the search is dereferenced
// at once.
std::vector<FuseEvolveCardIdent> Idents(std::string_view letters) {
    std::vector<FuseEvolveCardIdent> idents;
    for (const char letter : letters) {
        idents.push_back(
            {std::ranges::find(Letters, letter, &std::pair<char, CardBaseId>::first)->second, CardRarity::COMMON});
    }
    return idents;
}

// The inverse of Idents. The projection tells how to reach the ident, so one function reads both
// the cards on the screen and the entries of a save. Rarity is dropped, and a card outside Letters
// can't be written.
template <class Range, class Projection>
std::string Text(const Range& cards, Projection identOf) {
    std::string text;
    for (const auto& card : cards) {
        text +=
            std::ranges::find(Letters, std::invoke(identOf, card).baseId, &std::pair<char, CardBaseId>::second)->first;
    }
    return text;
}

FuseEvolveCardIdent IdentOf(const Card& card) { return card.CardDescriptor().Ident(); }

// A level where only some cards may be played, and which can lend one.
class Location final : public BattleLocation {
public:
    // The allowed cards are converted at once, but the lent card stays a view, so its characters
    // must outlive the location. The tests pass literals.
    Location(const char* level, std::string_view allowedCards, const AffinityFactors& factors,
             std::string_view lentCard)
        : BattleLocation(level), allowedCards_(Idents(allowedCards)), factors_(factors), lentCard_(lentCard) {}
    BattleLocationType Type() const override { return BattleLocationType::Test; }
    LevelDifficulty Difficulty() const override { return LevelDifficulty::Normal; }
    // This is engaged even when the list is empty, so the level is limited to these cards in each
    // test.
    std::optional<std::vector<FuseEvolveCardIdent>> CardPoolsOverride() const override { return allowedCards_; }
    std::optional<AffinityFactors> AffinityFactorsOverride() const override { return factors_; }
    // Builds a new card on each call and looks only at the first letter. It needs the card
    // library, so the configuration must have been loaded.
    std::optional<Card> LentCard() const override {
        if (lentCard_.empty()) return std::nullopt;
        return Card(*GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(Idents(lentCard_).front()));
    }

private:
    const std::vector<FuseEvolveCardIdent> allowedCards_;
    const AffinityFactors factors_;
    const std::string_view lentCard_;
};

class BattleDeckControllerTest : public testing::Test {
protected:
    // The order matters: the scene brings the GameManager, the wait brings its libraries, and only
    // then can the default save be read. Each test gets a new save, so decks and levels don't leak
    // from one test to the next.
    BattleDeckControllerTest() {
        Engine::Screen::Set(2048, 1536);
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app_, GameManager::Instance()->ConfigurationLoaded());
        Engine::SceneObject& camera = Engine::SceneObject::Create("camera");
        camera.Add<Engine::Camera>().SetSize(Engine::Canvas::Height / 2);
        camera.Add<Engine::TouchLayer>();
        GameManager::SetPlayerSave(
            std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    }

    static FuseEvolveCardSaveData& Save() { return GameManager::PlayerSave()->GetFuseEvolveCardSaveData(); }
    static std::string SavedDeck() {
        return Text(*Save().GetAllDecks().Find(BattleDeckIndex::Neutral), &FuseEvolveCardIdentSaveLump::CardIdent);
    }
    // Stores the deck before the screen is created, so that the screen starts from it. A test may
    // call this repeatedly: the former screen is destroyed, while other changes to the save, such
    // as card levels, remain. The level is kept in level_ because the screen is given a reference
    // to it. The last step lets one frame pass before a test looks at the screen.
    void Open(std::string_view savedDeck, std::string_view allowedCards, const AffinityFactors& factors = {},
              std::string_view lentCard = {}, const char* level = "level/first_steps") {
        FuseEvolveCardSaveData::Deck deck;
        for (const FuseEvolveCardIdent& ident : Idents(savedDeck)) deck.emplace_back(ident);
        Save().SetBattleDeck(BattleDeckIndex::Neutral, std::move(deck));
        const auto location = std::make_shared<Location>(level, allowedCards, factors, lentCard);
        level_ = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle);
        if (screen_) DestroyNow(screen_->Object());
        screen_ =
            &Instantiate(Engine::TemplateOf<BattleDeckController>(Engine::Template::Require("screens/Battle/Deck")));
        screen_->Init(*level_, location);
        screen_->ShowMenu();
        screen_->ToBattleClicked.Add([this](const std::vector<Card>& cards) { taken_ = Text(cards, IdentOf); });
        // A test that opens the screen again must not see the cards that the former one handed
        // over.
        taken_.clear();
        app_.Step(0.02f);
    }
    DeckManipulator& Deck() const { return *screen_->Object().GetInChildren<DeckManipulator>(); }
    // Counts only questions, while OpenedPopupsCount also counts plain messages. The difference
    // tells whether a tap led to a hint or to a question.
    static std::size_t Questions() {
        return UI::PopupManager::Instance()->GetPopupsHolder().GetAllInChildren<UI::YesNoPopup>().size();
    }
    std::string Others() const { return Text(screen_->Object().GetInChildren<CardPanner>()->Cards(), IdentOf); }

    Engine::App app_;
    std::unique_ptr<LevelData> level_;
    Engine::Ref<BattleDeckController> screen_;
    std::string taken_;  // to the battle
};

TEST_F(BattleDeckControllerTest, ALookAtALevelKeepsTheDeck) {
    constexpr struct {
        std::string_view saved, allowed, deck, others, savedAfterwards;
    } Cases[] = {
        {"AMTS", "AMTSIF", "AMTS", "IF", "AMTS"},
        {"AMTSIF", "AMTSIF", "AMTS", "IF", "AMTS"},  // new players have more cards than slots
        {"AMTS", "MIF", "M", "IF", "AMTS"},          // the others come back at the next level
        {"", "AMTSIF", "", "AMITSF", ""},
    };
    for (const auto& [saved, allowed, deck, others, savedAfterwards] : Cases) {
        Open(saved, allowed);
        EXPECT_EQ(Text(Deck().GetCurrentDeck(), IdentOf), deck) << saved;
        // Both strings are sorted, because the order in which the remaining cards are shown
        // doesn't matter here.
        std::string sorted = Others(), expected(others);
        std::ranges::sort(sorted);
        std::ranges::sort(expected);
        EXPECT_EQ(sorted, expected) << saved;
        screen_->HideMenu();
        EXPECT_EQ(SavedDeck(), savedAfterwards);
    }
}

TEST_F(BattleDeckControllerTest, LeavingDuringADragPutsTheCardBack) {
    Open("AMTS", "AMTSIF");
    // World positions start at the centre of the screen and touches at its corner, hence the added
    // half of the screen size. Slot 1 holds M.
    const Engine::Vec2 card =
        Engine::Screen::Size() / 2.0f + Deck().CardSlots()[1]->Object().GetRectTransform().WorldBounds().Center();
    Engine::Touches::Press(0, card);
    app_.Step(0.02f);
    // The finger goes far below the slot, so the card leaves the deck and ATS remains.
    Engine::Touches::Move(0, card - Engine::Vec2(0, 500));
    app_.Step(0.02f);
    ASSERT_EQ(Text(Deck().GetCurrentDeck(), IdentOf), "ATS");
    // The finger is never lifted: the screen is left while the card still hangs on it, and M has
    // to return to its former place between A and T.
    screen_->HandleEscKey();
    screen_->HideMenu();
    EXPECT_EQ(SavedDeck(), "AMTS");
}

TEST_F(BattleDeckControllerTest, ATapOnACardShowsWhatItCanDo) {
    Open("AMTS", "AMTSIF");
    const auto stats = [&] { return screen_->Object().GetAllInChildren<StatRow>().size(); };
    // The point is computed once, so the second tap hits the same place as the first.
    const Engine::Vec2 card =
        Engine::Screen::Size() / 2.0f + Deck().CardSlots()[0]->Object().GetRectTransform().WorldBounds().Center();
    for (const std::size_t shown : {5, 0}) {  // range, reload, damage, uses and cost; a second tap puts the card down
        // Press and release are in separate frames, so that the screen sees both.
        Engine::Touches::Press(0, card);
        app_.Step(0.02f);
        Engine::Touches::Release(0);
        app_.Step(0.02f);
        EXPECT_EQ(stats(), shown);
    }
}

// The values that players read, such as "936–1,123", leave little space for their names.
TEST_F(BattleDeckControllerTest, NamesOfValuesAreNotBrokenInAnyLanguage) {
    Open("AMTS", "AMTSIF");
    Engine::SceneObject& selected = screen_->Part("Selected");
    // No card was tapped, so the panel has to be switched on by hand.
    selected.SetActive(true);
    const FuseEvolveCardLibrary& library = *GameManager::Instance()->FuseEvolveCardLibrary();
    for (const GameLanguage language : Engine::Enum::Values<GameLanguage>()) {
        LocalizationManager::Instance().SetLanguage(language);
        for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
            for (const CardBaseId id : library.GetCardBaseIds(group)) {
                // The last rarity in the list, with the highest rank and level, gives large values
                // and so leaves the names little room.
                Card card(*library.GetCardDescriptor({id, library.GetCardRarities(id).back()}));
                card.SetRank(card.GetMaxRank());
                card.SetLevel(card.GetMaxLevel());
                selected.Require<CardContentView>().Draw(card, false);
                // The lines depend on the final widths, so the layout is made now instead of in a
                // later frame.
                Engine::Layout::ArrangeNow(screen_->Object());
                for (const StatRow* row : selected.GetAllInChildren<StatRow>()) {
                    auto& name = row->Part<Engine::Label>("Title");
                    const Engine::TextLayout& layout = name.GetTextLayout();
                    for (const Engine::TextLayout::Line& line : layout.Lines()) {
                        // The first line starts at glyph 0. A later one must start at a glyph that
                        // may begin a line; otherwise the break went through a word.
                        EXPECT_TRUE(line.firstGlyph == 0 || layout.Text().glyphs[line.firstGlyph].mayStartLine)
                            << Engine::Enum::Name(language) << ", " << Engine::Enum::Name(id) << ": " << name.Text();
                    }
                }
            }
        }
    }
}

TEST_F(BattleDeckControllerTest, EachAffinityHasItsDeck) {
    // Switches to a deck by its toggle and returns the cards that are then shown, so each call
    // checks the switch as well as the content.
    const auto choose = [&](const char* deck) {
        screen_->Part("Decks").Part<Engine::Toggle>(deck).SetOn(true);
        return Text(Deck().GetCurrentDeck(), IdentOf);
    };
    Open("AMTS", "AMTSIF");
    EXPECT_FALSE(screen_->Part("Decks").IsActive());
    // Factors other than 1 bring up the toggles for the decks, which stay hidden with the default
    // factors. Sun is marked with its factor and Moon isn't.
    Open("AMTS", "AMTSIF", {1, 1.2f, 1, 0.8f});
    EXPECT_TRUE(screen_->Part("Decks").IsActive());
    EXPECT_TRUE(screen_->Part("Sun").Part("Factor").IsActive());
    EXPECT_FALSE(screen_->Part("Moon").Part("Factor").IsActive());
    EXPECT_EQ(choose("Sun"), "AMTS") << "a copy at first";
    // Only the deck of Sun is emptied. Moon and the saved neutral deck must keep AMTS, which shows
    // that they share no cards with it.
    Deck().TakeOutAllCardsFromDeck();
    EXPECT_EQ(choose("Moon"), "AMTS");
    EXPECT_EQ(choose("Sun"), "");
    screen_->HideMenu();
    EXPECT_EQ(SavedDeck(), "AMTS");

    // The choice of Sun outlasts hiding the menu, though the neutral deck can still be chosen.
    screen_->ShowMenu();
    EXPECT_TRUE(screen_->Part<Engine::Toggle>("Sun").IsOn());
    EXPECT_EQ(choose("Neutral"), "AMTS");
}

TEST_F(BattleDeckControllerTest, NobodyGoesWithoutCardsByMistake) {
    UI::PopupManager& popups = *UI::PopupManager::Instance();
    Open("", "AMTSIF");
    // With an empty deck each tap opens one more popup and never leads to the battle, however
    // often it is repeated.
    for (int tap = 0; tap < 2; ++tap) {
        screen_->ToBattle();
        EXPECT_EQ(popups.OpenedPopupsCount(), tap + 1);
    }
    EXPECT_EQ(taken_, "");

    Open("AT", "AMTSIF");
    // The first tap warns of free slots and the second asks about weak cards. The second round
    // shows that both start anew when the menu is shown again.
    for (int showing = 0; showing < 2; ++showing) {
        screen_->ToBattle();
        EXPECT_EQ(Questions(), 0) << "two slots are free, which is only a message";
        screen_->ToBattle();
        EXPECT_EQ(Questions(), 1) << "they are weak";
        EXPECT_EQ(taken_, "");
        popups.CloseAllPopupsInstantly();
        screen_->HideMenu();  // for a look at the collection
        screen_->ShowMenu();
        app_.Step(0.02f);
    }
    for (int tap = 0; tap < 2; ++tap) screen_->ToBattle();
    // The newest question is the last in the holder, and only its Yes hands over the cards.
    popups.GetPopupsHolder().GetAllInChildren<UI::YesNoPopup>().back()->Part<Engine::Button>("Yes").Clicked();
    EXPECT_EQ(taken_, "AT");

    // The level allows nothing beyond the deck, so the second tap goes to battle without a
    // question.
    Open("AT", "AT");
    screen_->ToBattle();
    screen_->ToBattle();
    EXPECT_EQ(taken_, "AT") << "there are no other cards";

    Open("", "AMTSIF");
    // Four picked cards fill the slots, so a single tap is enough. One letter stands for each
    // card, hence the length of 4.
    screen_->AutoPick();
    EXPECT_EQ(Deck().GetCurrentDeck().size(), 4u);
    screen_->ToBattle();
    EXPECT_EQ(taken_.size(), 4u);

    // On this level S and F can't come along. A deck of only these two gets no question even at
    // the second tap, while AMSF has no free slot and is asked about at the first.
    constexpr const char* WithoutSpells = "level/wet_paint";
    Open("SF", "AMTSIF", {}, {}, WithoutSpells);
    for (int tap = 0; tap < 2; ++tap) screen_->ToBattle();
    EXPECT_EQ(Questions(), 0) << "no card of the deck can come along";
    Open("AMSF", "AMTSIF", {}, {}, WithoutSpells);
    screen_->ToBattle();
    EXPECT_EQ(Questions(), 1) << "no slot is free";
}

TEST_F(BattleDeckControllerTest, ALentCardKeepsItsSlot) {
    // M is lent and also allowed, so the automatic pick could choose the player's own M too.
    Open("", "AMTSIF", {1, 1.2f, 1, 1}, "M");
    EXPECT_TRUE(screen_->Part("Affinities").IsActive()) << "there are no decks that show them";
    screen_->HideMenu();
    screen_->ShowMenu();
    screen_->AutoPick();
    const std::string deck = Text(Deck().GetCurrentDeck(), IdentOf);
    // The whole string has to match: four cards with the lent one in front. The count below rules
    // out a second M.
    EXPECT_THAT(deck, testing::MatchesRegex("M...")) << deck;
    EXPECT_EQ(std::ranges::count(deck, 'M'), 1);
}

// The automatic pick may replace cards, but the sum of the scores must not fall. Four pairs of
// strong cards and four full decks give 16 combinations.
TEST_F(BattleDeckControllerTest, FillingWeakensNoDeck) {
    const auto score = [&] {
        int sum = 0;
        for (const Card& card : Deck().GetCurrentDeck()) sum += card.Score();
        return sum;
    };
    // Sets all six cards back to level 1 before it raises the strong ones to 9, so no round
    // inherits from the one before. The levels go into the save, so this has to come before Open.
    const auto improveOnly = [](std::string_view strong) {
        for (const FuseEvolveCardIdent& ident : Idents("AMTSIF")) Save().GetLumpByCardId(ident)->GetCard().SetLevel(1);
        for (const FuseEvolveCardIdent& ident : Idents(strong)) Save().GetLumpByCardId(ident)->GetCard().SetLevel(9);
    };
    for (const std::string_view strong : {"MA", "IA", "TF", "SF"}) {
        improveOnly(strong);
        for (const std::string_view deck : {"AMTS", "AMIT", "AIFS", "MIFT"}) {
            Open(deck, "AMTSIF");
            const int former = score();
            screen_->AutoPick();
            EXPECT_GE(score(), former) << strong << ' ' << deck;
        }
    }
    // Three strong cards and one free slot: the pick may fill the slot but has to keep the three
    // in their order.
    improveOnly("AMI");
    Open("AMI", "AMTSIF");
    screen_->AutoPick();
    EXPECT_THAT(Text(Deck().GetCurrentDeck(), IdentOf), testing::ContainsRegex("AMI.")) << "the last place was free";
    // The levels are still those of AMI, so the free slot should go to one of these three towers.
    Open("TSF", "AMTSIF");
    screen_->AutoPick();
    EXPECT_THAT(Text(Deck().GetCurrentDeck(), IdentOf), testing::ContainsRegex("[AMI]")) << "it had no tower";
}

}  // namespace
}  // namespace Qarn
