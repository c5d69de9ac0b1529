#include "ui/cards/deck/DeckManipulator.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/input/Touches.h"
#include "engine/scene/Scene.h"
#include "engine/ui/layout/RectTransform.h"
#include "gallery/Cards.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "ui/cards/deck/CardPanner.h"

namespace Qarn {
namespace {

using namespace Engine;

// The slots and the panner of the gallery. A deck is written as a letter for each slot, with "-" for an empty one. The
// last slot is locked.
class DeckManipulatorTest : public testing::Test {
protected:
    DeckManipulatorTest() {
        Screen::Set(2048, 1536);
        Await(app_, Scenes::Load("Bootstrap"));
        Await(app_, GameManager::Instance()->LoadPlayer());
        Await(app_, Scenes::Load("Cards"));
        page_ = &Scenes::Active().Find<Gallery::CardTable>(Search::All)->Object();
        page_->SetActive(true);
        for (int frame = 0; frame < 3; ++frame) app_.Step(0.1f);
        deck_ = page_->Get<DeckManipulator>();
        panner_ = page_->GetInChildren<CardPanner>();
    }

    static Card CardOf(char letter) {
        static constexpr std::pair<char, CardBaseId> Letters[] = {{'A', CardBaseId::TOWER_ARCHER},
                                                                  {'M', CardBaseId::TOWER_MORTAR},
                                                                  {'T', CardBaseId::UNIT_TEMPLAR},
                                                                  {'F', CardBaseId::SPELL_FREEZE}};
        const CardBaseId base = std::ranges::find(Letters, letter, &std::pair<char, CardBaseId>::first)->second;
        return Card(*GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({base, CardRarity::COMMON}));
    }

    // All other cards of A, M, T and F are in the panner.
    void SetDeck(std::string_view letters) {
        deck_->ResetClickedCards();
        for (CardSlot* slot : deck_->CardSlots()) slot->ClearCard();
        std::vector<Card> others;
        for (const char letter : std::string_view("AMTF")) {
            const std::size_t slot = letters.find(letter);
            if (slot == std::string_view::npos) {
                others.push_back(CardOf(letter));
            } else {
                deck_->CardSlots()[slot]->InsertCard(CardOf(letter));
            }
        }
        std::vector<const Card*> pointers;
        for (const Card& card : others) pointers.push_back(&card);
        panner_->SetCards(pointers);
        app_.Step(0.02f);
    }
    static char LetterOf(const Card& card) {
        for (const char letter : std::string_view("AMTF")) {
            if (CardOf(letter).CardDescriptor().Ident() == card.CardDescriptor().Ident()) return letter;
        }
        return '?';
    }
    // The deck, and after a space the cards of the panner, whatever their order is.
    std::string Cards() const {
        std::string text;
        for (const CardSlot* slot : deck_->CardSlots()) {
            text += slot->IsFilled() ? LetterOf(slot->GetDraggableCardView()->GetCardView().GetCard()) : '-';
        }
        text += ' ';
        const std::vector<Card> row = panner_->Cards();
        for (const char letter : std::string_view("AMTF")) {
            text.append(static_cast<std::size_t>(std::ranges::count(row, letter, LetterOf)), letter);
        }
        return text;
    }

    // A place is the letter of a card, the number of a slot from 1 to 6, or '.' for the space between.
    Vec2 At(char place) const {
        if (place == '.') return Screen::Size() / 2.0f + Vec2(0, -80);
        const SceneObject* object = nullptr;
        if (place >= '1' && place <= '6') {
            object = &deck_->CardSlots()[static_cast<std::size_t>(place - '1')]->Object();
        } else {
            for (const auto* view : page_->GetAllInChildren<DraggableCardView>()) {
                if (LetterOf(view->GetCardView().GetCard()) == place) object = &view->Object();
            }
        }
        return Screen::Size() / 2.0f + object->GetRectTransform().WorldBounds().Center();
    }
    void Hold(char from, char to, int finger = 0) {
        Touches::Press(finger, At(from));
        app_.Step(0.02f);
        const Vec2 start = At(from), end = At(to);
        for (const float part : {0.1f, 0.5f, 1.0f}) {
            Touches::Move(finger, glm::mix(start, end, part));
            app_.Step(0.02f);
        }
    }
    void Release(int finger = 0) {
        Touches::Release(finger);
        app_.Step(0.02f);
    }
    void Tap(char place, int finger = 0) {
        Touches::Press(finger, At(place));
        app_.Step(0.02f);
        Release(finger);
    }

    App app_;
    SceneObject* page_ = nullptr;
    DeckManipulator* deck_ = nullptr;
    CardPanner* panner_ = nullptr;
};

TEST_F(DeckManipulatorTest, TheRowBeginsWithTheBestCards) {
    Card archer = CardOf('A'), templar = CardOf('T'), freeze = CardOf('F');
    templar.SetRank(2);
    freeze.SetRank(3);
    panner_->SetCards({&archer, &templar, &freeze});
    std::string order;
    for (const Card& card : panner_->Cards()) order += LetterOf(card);
    EXPECT_EQ(order, "FTA") << "whatever their groups are";
}

TEST_F(DeckManipulatorTest, CardsGoWhereTheyAreDropped) {
    constexpr struct {
        std::string_view deck;
        char from, to;
        std::string_view expected;
    } Cases[] = {
        {"A", 'M', '2', "AM---- TF"},    // into an empty slot
        {"A", 'M', '1', "M----- ATF"},   // the other card goes back
        {"A", 'M', 'A', "M----- ATF"},   // also if the finger is over the card
        {"A", 'M', '.', "A----- MTF"},   // beside the slots
        {"A", 'M', '6', "A----- MTF"},   // locked
        {"AM", 'A', '3', "-MA--- TF"},   // from slot to slot
        {"AM", 'A', '2', "-A---- MTF"},  // the cards don't change places
        {"AM", 'A', '.', "-M---- ATF"},  // out of the deck
        {"AM", 'A', '6', "-M---- ATF"},
    };
    for (const auto& [deck, from, to, expected] : Cases) {
        SetDeck(deck);
        Hold(from, to);
        Release();
        EXPECT_EQ(Cards(), expected) << deck << " " << from << to;
    }
}

TEST_F(DeckManipulatorTest, TapsSelectACardAndThenASlot) {
    constexpr struct {
        std::string_view deck, taps, expected;
    } Cases[] = {
        {"A", "M2", "AM---- TF"},                                // from the panner
        {"A", "M2T3", "AMT--- F"},                               // nothing stays selected
        {"A", "MM2", "A----- MTF"},                              // the second tap takes the first one back
        {"A", "MT2", "AT---- MF"},                               // another card
        {"A", "A3", "--A--- MTF"},                               // from slot to slot
        {"A", "AA3", "A----- MTF"}, {"A", "MA3", "--A--- MTF"},  // a slot with a card is selected, too
        {"A", "M62", "AM---- TF"},  {"A", "A62", "A----- MTF"},  // a locked slot only ends the selection of a slot
        {"A", "2M", "A----- MTF"},
    };
    for (const auto& [deck, taps, expected] : Cases) {
        SetDeck(deck);
        for (const char place : taps) Tap(place);
        EXPECT_EQ(Cards(), expected) << deck << " " << taps;
    }
}

TEST_F(DeckManipulatorTest, AnInterruptedDragPutsTheCardBack) {
    const std::function<void()> interruptions[] = {
        [&] { page_->SetActive(false), page_->SetActive(true); },
        [&] { app_.SetPaused(true), app_.SetPaused(false); },
    };
    for (const auto& interrupt : interruptions) {
        for (const char card : {'A', 'M'}) {
            SetDeck("A");
            Hold(card, '3');
            interrupt();
            Release();
            EXPECT_EQ(Cards(), "A----- MTF");
        }
    }
}

// One finger drags a card out of its place, another one taps or drags something else, and then the first one lets go.
TEST_F(DeckManipulatorTest, ASecondFingerNeitherCopiesNorLosesADraggedCard) {
    bool isDragging = false;
    deck_->DragChanged.Add([&](bool isNow) { isDragging = isNow; });
    constexpr struct {
        char card;
        std::string_view touched;
        bool isDrag;  // from the first place to the second; taps otherwise
        std::string_view expected;
    } Cases[] = {
        {'M', "2", false, "A----- MTF"},
        {'A', "2", false, "------ AMTF"},
        {'A', "M1", false, "M----- ATF"},
        {'A', "M1", true, "M----- ATF"},
    };
    for (const auto& [card, touched, isDrag, expected] : Cases) {
        SetDeck("A");
        Hold(card, '.');
        if (isDrag) {
            Hold(touched[0], touched[1], 1);
            Release(1);
        } else {
            for (const char place : touched) Tap(place, 1);
        }
        Release();
        EXPECT_EQ(Cards(), expected) << card << touched << isDrag;
        EXPECT_FALSE(isDragging) << "the buttons of the screen wait for the end";
    }
}

// With hundreds of cards, a view passes from card to card while the row scrolls.
TEST_F(DeckManipulatorTest, TheSelectedCardStaysSelectedWhileTheRowScrolls) {
    std::vector<Card> cards;
    for (const CardRarity rarity : Engine::Enum::Values<CardRarity>()) {
        for (const auto* card : GameManager::Instance()->FuseEvolveCardLibrary()->GetCardsOfRarity(rarity)) {
            if (card->base.group != CardGroup::EQUIPMENT) cards.emplace_back(*card);
        }
    }
    std::vector<const Card*> pointers;
    for (const Card& card : cards) pointers.push_back(&card);
    SetDeck("");
    panner_->SetCards(pointers);
    app_.Step(0.02f);
    const std::vector<Card> row = panner_->Cards();
    ASSERT_GT(row.size(), 30u);
    const FuseEvolveCardIdent first = row.front().CardDescriptor().Ident();
    panner_->Clicked(row.front());

    panner_->SetPosition({1, 0});
    app_.Step(0.02f);
    EXPECT_FALSE(panner_->FindView(first));
    EXPECT_TRUE(panner_->FindView(row.back().CardDescriptor().Ident()));
    const auto views = panner_->Object().GetAllInChildren<DraggableCardView>();
    EXPECT_LT(views.size(), 12u);
    const auto glows = [](const DraggableCardView* view) {
        return view->GetCardView().Object().Find("Glow")->IsActive();
    };
    EXPECT_TRUE(std::ranges::none_of(views, glows));
    deck_->CardSlots()[0]->Clicked(*deck_->CardSlots()[0]);
    EXPECT_EQ(deck_->GetCurrentDeck().at(0).CardDescriptor().Ident(), first);
    EXPECT_EQ(panner_->Cards().size(), row.size() - 1);
}

}  // namespace
}  // namespace Qarn
