/*
 * Checks card views and deck slots in a running app, with real templates and card data. One test
 * compares a pooled view before and after reuse through a textual description, one follows
 * affinity factors to the shown number, and one unlocks a slot through the save and an ad event.
 * The last drags cards with two fingers on the gallery page and checks after each round that every
 * card lies in exactly one slot. All need the configuration, which the fixture waits for before it
 * makes a card.
 */
#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "cards/affinity/AffinityFactors.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/draw/gpu/Material.h"
#include "engine/input/Touches.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "gallery/Cards.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/pooling/PoolingManager.h"
#include "shop/ads/VideoAdManager.h"
#include "support/Await.h"
#include "ui/cards/UpgradableCardView.h"
#include "ui/cards/deck/CardSlot.h"
#include "ui/cards/deck/VideoAdCardSlot.h"

namespace Qarn {
namespace {

using namespace Engine;
using testing::ElementsAre;

// Tests of cards on the screen, with the game's own templates and cards.
class CardViewsTest : public testing::Test {
protected:
    CardViewsTest() {
        Screen::Set(2048, 1536);
        Await(app_, Scenes::Load("Bootstrap"));
        Await(app_, GameManager::Instance()->ConfigurationLoaded());
    }

    // The descriptor is dereferenced at once, so the library must have the card in the given
    // rarity.
    static Card CardOf(CardBaseId base, CardRarity rarity = CardRarity::COMMON) {
        return Card(*GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({base, rarity}));
    }

    App app_;
};

// Everything that a player could see of an object and those below it.
std::string Describe(const SceneObject& object) {
    // A hidden object adds nothing, nor do its children, so a badge that was shown and hidden
    // again reads the same as one never shown.
    if (!object.IsActiveSelf()) return "";
    std::string text = object.Name() + '(';
    if (const auto* image = object.Get<Image>()) {
        // An image without a sprite gives "-" and any material adds "*", so a tilted object with
        // only an empty image becomes "Name(- tilted)". Which material it is doesn't show, and
        // neither do position and size.
        text += image->GetSprite() ? image->GetSprite()->name : "-";
        if (image->GetMaterial()) text += '*';
    }
    if (auto* label = object.Get<Label>()) text += label->Text() + ToText(label->GetColor());
    // The comparison is exact, so a reused view must get back the identity rotation itself and not
    // one close to it.
    if (object.LocalRotation() != Quat{1, 0, 0, 0}) text += " tilted";
    for (const auto& child : object.Children()) text += Describe(*child);
    return text + ')';
}

TEST_F(CardViewsTest, AReusedFaceKeepsNothingOfTheLastCard) {
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    const TemplateOf<UpgradableCardView> cell(Template::Require("ui/CardCell"));
    const Card plain = CardOf(CardBaseId::TOWER_ARCHER),
               precious = CardOf(CardBaseId::SWORD_HAMMEROFLIGHT, CardRarity::RARE);
    const auto show = [&](const Card& card) -> UpgradableCardView& {
        auto& view = PoolingManager::GetPooledObject(cell, &canvas);
        view.GetCardView().Init(card, CardView::ViewOption::Score);
        return view;
    };
    UpgradableCardView& first = show(plain);
    // Taken from a fresh view, before anything has changed it, as the measure for the reused one.
    const std::string expected = Describe(first.Object());
    PoolingManager::RecycleObject(&first);

    int calls = 0;
    UpgradableCardView& view = show(precious);
    // Without the same object back from the pool, the rest would say nothing about reuse.
    ASSERT_EQ(&view, &first);
    view.GetCardView().Init(precious, CardView::ViewOption::Preview);
    view.GetCardView().SetAffinityFactors({1.5f, 1.5f, 1.5f, 1.5f});
    view.GetCardView().SetGlow(true);
    view.GetCardView().SetGrey(true);
    view.GetCardView().Clicked.Add([&](CardView&) { ++calls; });
    view.Clicked.Add([&](UpgradableCardView&) { ++calls; });
    view.ShowBlueBadge(true);
    view.ShowMaxIcon(true);
    view.ShowUpgradeIcon(UpgradableCardView::UpgradeOption::RankUp);
    view.PlayReveal(0, SFX::NEW_CARD_COMMON);
    view.Object().SetLocalRotation(glm::angleAxis(0.2f, Vec3(0, 0, 1)));
    app_.Step(0.1f);
    // Shows that the description notices the changes; otherwise the equality below would prove
    // nothing.
    EXPECT_NE(Describe(view.Object()), expected);
    PoolingManager::RecycleObject(&view);

    EXPECT_EQ(Describe(show(plain).Object()), expected);
    // The events are raised directly, and the count stays at 0 only if recycling has removed both
    // handlers.
    view.Clicked(view);
    view.GetCardView().Clicked(view.GetCardView());
    EXPECT_EQ(calls, 0);
    PoolingManager::RecycleObject(&view);
}

TEST_F(CardViewsTest, ALevelChangesTheScore) {
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    auto& view = Instantiate(Template::Require("ui/Card"), &canvas).Require<CardView>();
    const Card card = CardOf(CardBaseId::UNIT_TEMPLAR);  // of the sun, with a score of 100
    ASSERT_EQ(card.Score(), 100);
    view.Init(card, CardView::ViewOption::Score);
    const SceneObject& modifier = *view.Object().Find("Modifier");
    // With a score of 100 a factor reads as a percentage: 1.159 adds 15.9 and shows "+15", and
    // 0.949 takes 5.1 and shows "-5". The fraction is cut off towards zero, not rounded, as 15.9
    // would become 16.
    for (const auto& [factor, text] : {std::pair{1.159f, "+15"}, {0.949f, "-5"}}) {
        view.SetAffinityFactors({1, factor, 1, 1});
        EXPECT_TRUE(modifier.IsActive());
        EXPECT_EQ(modifier.Part<Label>("Number").Text(), text);
    }
    // Only the second factor concerns this card. It is 1 here, so nothing is shown although the
    // others are 2.
    view.SetAffinityFactors({2, 1, 2, 2});
    EXPECT_FALSE(modifier.IsActive());
}

TEST_F(CardViewsTest, AnAdOpensASlotOfTheDeck) {
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    // This refers into the save, so it is taken after the new save is in place.
    FuseEvolveCardSaveData& cards = GameManager::PlayerSave()->GetFuseEvolveCardSaveData();
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    auto& slot = Instantiate(Template::Require("ui/VideoAdCardSlot"), &canvas).Require<VideoAdCardSlot>();
    const Card card = CardOf(CardBaseId::TOWER_ARCHER);
    const auto isOpen = [&](int level, bool hasWatched) {
        GameManager::PlayerSave()->GetAvatarSaveData().SetAvatarLevel(level);
        cards.SetVideoAdSlot(hasWatched);
        // The slot reads the level and the ad flag anew here; the setters alone aren't relied on
        // to change it.
        slot.InitLock();
        return slot.IsInsertable(card);
    };
    EXPECT_FALSE(isOpen(2, true));
    EXPECT_FALSE(isOpen(3, false));
    EXPECT_TRUE(isOpen(3, true));
    slot.InsertCard(card);
    EXPECT_EQ(cards.VideoAdSlotCard()->CardIdent(), card.CardDescriptor().Ident());

    EXPECT_FALSE(isOpen(3, false));
    // InitLock isn't called this time. The flag is already in the save, and the event of the
    // finished ad has to make the slot open itself.
    cards.SetVideoAdSlot(true);
    VideoAdManager::Instance().onAdSuccess(VideoAdType::BATTLE_DECK);
    for (int frame = 0; frame < 5; ++frame) app_.Step(0.1f);
    EXPECT_TRUE(slot.IsInsertable(card));
    EXPECT_FALSE(slot.Object().Find("Ad")->IsActive());
}

// Two fingers drag cards between the slots of the gallery, and it is hidden or the app is paused meanwhile.
TEST_F(CardViewsTest, EachCardIsInOnePlaceHoweverADragEnds) {
    Await(app_, GameManager::Instance()->LoadPlayer());
    Await(app_, Scenes::Load("Cards"));
    // The search includes inactive objects, since the page is only switched on in the next line.
    SceneObject& page = Scenes::Active().Find<Gallery::CardTable>(Search::All)->Object();
    page.SetActive(true);
    // A few frames let the layout settle before centres are read from it.
    for (int frame = 0; frame < 3; ++frame) app_.Step(0.1f);
    const std::vector<CardSlot*> slots = page.GetAllInChildren<CardSlot>();
    const auto center = [](const Component& component) {
        return component.Object().GetRectTransform().WorldBounds().Center();
    };
    // Returns the card of each slot, UNDEFINED for an empty one, and checks on the way that each
    // view lies exactly on its slot and that no card is left under "Dragged".
    const auto cards = [&] {
        std::vector<CardBaseId> cards;
        for (const CardSlot* slot : slots) {
            const auto* view = slot->GetDraggableCardView();
            EXPECT_EQ(slot->IsFilled(), view != nullptr);
            if (view) EXPECT_EQ(center(*view), center(*slot));
            cards.push_back(view ? view->GetCardView().GetCard().CardDescriptor().base.baseId : CardBaseId::UNDEFINED);
        }
        EXPECT_THAT(page.Find("Dragged")->Children(), testing::IsEmpty());
        return cards;
    };
    const std::vector<CardBaseId> before = cards();
    ASSERT_EQ(before.size(), 6u);
    ASSERT_NE(before[3], CardBaseId::UNDEFINED);
    const auto at = [&](std::size_t slot) { return Screen::Size() / 2.0f + center(*slots[slot]); };
    // The finger stays down at the end, so two drags can overlap and the caller decides when each
    // one ends.
    const auto drag = [&](int finger, std::size_t from, std::size_t to) {
        Touches::Press(finger, at(from));
        app_.Step(0.02f);
        Touches::Move(finger, at(to));
        app_.Step(0.02f);
    };
    // Both switch off and on again with no frame between, so the drag has to end through the
    // change itself and not through a later step.
    const std::function<void()> interruptions[] = {
        [&] { page.SetActive(false), page.SetActive(true); },
        [&] { app_.SetPaused(true), app_.SetPaused(false); },
    };
    for (const auto& interrupt : interruptions) {
        drag(0, 0, 4);
        drag(1, 1, 3);
        interrupt();
        // The fingers lift only after the interruption, over slots 4 and 3, and this must no
        // longer drop anything.
        Touches::Release(0);
        Touches::Release(1);
        app_.Step(0.02f);
        EXPECT_EQ(cards(), before);
    }
    drag(0, 0, 4);
    drag(1, 1, 2);
    // Now nothing interrupts. The second finger lets go first, both within one frame, and the
    // cards of slots 0 and 1 end in slots 4 and 2.
    Touches::Release(1);
    Touches::Release(0);
    app_.Step(0.02f);
    EXPECT_THAT(cards(), ElementsAre(CardBaseId::UNDEFINED, CardBaseId::UNDEFINED, before[1], before[3], before[0],
                                     CardBaseId::UNDEFINED));
}

}  // namespace
}  // namespace Qarn
