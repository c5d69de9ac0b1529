/*
 * Tests the cards screen: the order and filters of its grid, the marks of new cards, the upgrade
 * popups with their prices, and the pictures of a card pool. Most tests use CardsScreenTest, which
 * builds the screen directly and changes the save behind it; CardsVisitTest goes through the
 * lobby, because it needs real ways between screens. What the player sees is collected by
 * ShownCards from the views in the grid. A test must set up the save before it opens the screen,
 * and calling Open again counts as another visit.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/library/UpgradeShortfall.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/draw/Camera.h"
#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "localization/LocalizationManager.h"
#include "screens/cards/CardGrid.h"
#include "screens/cards/CardsGameStateController.h"
#include "support/LobbyTest.h"
#include "support/PlayerTest.h"
#include "ui/PopupManager.h"
#include "ui/cards/CardPoolDisplay.h"
#include "ui/cards/details/CardDetailPopup.h"
#include "ui/cards/upgrade/CardUpgradePopup.h"
#include "ui/cards/upgrade/CardUpgradeWithGemsPopup.h"

namespace Qarn {
namespace {

using testing::ElementsAre, testing::IsEmpty;
using enum CardBaseId;
constexpr CardRarity COMMON = CardRarity::COMMON, RARE = CardRarity::RARE;

// The cards that the player sees, from left to right.
std::vector<std::string> ShownCards(const Engine::SceneObject& screen) {
    std::vector<UpgradableCardView*> views = screen.Part("Items").GetAllInChildren<UpgradableCardView>();
    // Sorts by column first and then downwards. As y grows upwards, it is negated: cards at (0,
    // -10) and (0, -200) get the keys (0, 10) and (0, 200), so the upper one comes first.
    std::ranges::stable_sort(views, {}, [](const UpgradableCardView* view) {
        const Engine::Vec2 position = view->Object().GetRectTransform().AnchoredPosition();
        return std::pair(position.x, -position.y);
    });
    std::vector<std::string> names;
    for (const UpgradableCardView* view : views) names.push_back(view->Object().Name());
    return names;
}

// Replaces whatever the player owned. Equipment is left out, and so is a card that has no common
// version, for which the library returns null.
void OwnAllCommonCards(FuseEvolveCardSaveData& cards) {
    cards.ClearAllLumps();
    const FuseEvolveCardLibrary& library = *GameManager::Instance()->FuseEvolveCardLibrary();
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        for (const CardBaseId base : library.GetCardBaseIds(group)) {
            if (const auto* card = library.GetCardDescriptor({base, COMMON})) cards.AddFuseEvolveCard(card);
        }
    }
}

class CardsScreenTest : public PlayerTest {
protected:
    static FuseEvolveCardSaveData& Cards() { return Save().GetFuseEvolveCardSaveData(); }
    // The card must be owned, as the lump is used without a check. The reference leads into the
    // save, so changes to it count for the player at once.
    static Card& CardOf(CardBaseId base) { return Cards().GetLumpByCardId({base, COMMON})->GetCard(); }
    // Clears the collection first, so the player owns exactly the given cards, and none at all for
    // an empty list.
    static void Own(std::initializer_list<FuseEvolveCardIdent> idents) {
        Cards().ClearAllLumps();
        for (const FuseEvolveCardIdent& ident : idents) {
            Cards().AddFuseEvolveCard(GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(ident));
        }
    }
    // Builds the screen at the first call and shows the same one again later. A test that destroys
    // the screen gets a new one here, which stands for a restart of the game.
    void Open() {
        if (!screen_) {
            const auto screen = Engine::Template::Require("screens/Cards/Cards");
            screen_ = &Instantiate(screen).Require<CardsGameStateController>();
        }
        screen_->ShowMenu();
        Wait(0.1f);
    }
    Engine::SceneObject& Part(std::string_view path) const { return screen_->Part(path); }
    template <class T>
    T& Part(std::string_view path) const {
        return screen_->Part<T>(path);
    }
    // Flips the filter instead of setting it, so the result depends on the calls before it.
    void Switch(const char* filter) const {
        auto& toggle = Part("Filters").Part<Engine::Toggle>(filter);
        toggle.SetOn(!toggle.IsOn());
    }
    std::vector<std::string> Shown() const { return ShownCards(screen_->Object()); }
    static void Tap(const Engine::Component& popup, const char* button) { popup.Part<Engine::Button>(button).Tap(); }

    // Has to become empty when its object is destroyed, because Open decides by it whether to
    // build a new screen.
    Engine::Ref<CardsGameStateController> screen_;
};

TEST_F(CardsScreenTest, StrongCardsComeFirstInEachGroup) {
    Own({{SPELL_FREEZE, COMMON},
         {BOOTS_BASIC, COMMON},
         {TOWER_ARCHER, COMMON},
         {UNIT_TEMPLAR, COMMON},
         {TOWER_MORTAR, COMMON},
         {TOWER_ILLUMINATOR, COMMON}});
    CardOf(TOWER_MORTAR).SetRank(2);
    // The expected order is read by columns: the mortar has the highest rank and comes first, the
    // illuminator stands below it as the third tower, and the archer follows in the next column.
    Open();
    // The third tower begins the second row.
    EXPECT_THAT(Shown(), ElementsAre("TOWER_MORTAR_COMMON", "TOWER_ILLUMINATOR_COMMON", "TOWER_ARCHER_COMMON",
                                     "SPELL_FREEZE_COMMON", "UNIT_TEMPLAR_COMMON", "BOOTS_BASIC_COMMON"));
    Own({});
    Open();
    EXPECT_TRUE(Part("NoCards").IsActive());
}

TEST_F(CardsScreenTest, EachVisitBeginsWithTheFirstCards) {
    OwnAllCommonCards(Cards());
    Open();
    auto& grid = Part<CardGrid>("Cards");
    // Moves away from the first cards. Shown lists the cards that have a view at the current
    // position, which is why another position gives another list.
    grid.SetPosition({1, 0});
    Wait(0.1f);
    const std::vector<std::string> last = Shown();
    Open();
    EXPECT_NEAR(grid.Position().x, 0, 0.001f);
    EXPECT_NE(Shown(), last);
}

TEST_F(CardsScreenTest, FiltersAreKeptForExperiencedPlayers) {
    Own({{TOWER_ARCHER, COMMON}, {UNIT_TEMPLAR, COMMON}, {HELMET_MINOKING, RARE}});
    Save().SetAvatarLevel(20);
    Save().SetClean();
    Open();
    // The first visit may write to the save itself, so the flag is cleared once more and the
    // second visit alone is judged.
    Save().SetClean();
    Open();
    EXPECT_EQ(Save().DataDirtiness(), PlayerSaveData::Dirtiness::NotDirty) << "nothing has changed";
    // With TOWER and RARE off, the archer falls out by its group and the helmet by its rarity,
    // which leaves the templar.
    Switch("TOWER");
    Switch("RARE");
    EXPECT_THAT(Shown(), ElementsAre("UNIT_TEMPLAR_COMMON"));
    Switch("COMMON");
    EXPECT_THAT(Shown(), IsEmpty());
    EXPECT_TRUE(Part("NoCards").IsActive());

    // Destroys the screen but keeps the save, so whatever a filter remembers afterwards must come
    // from there.
    const auto restartAt = [this](int level) {
        DestroyNow(screen_->Object());
        Save().SetAvatarLevel(level);
        Open();
        return Shown().size();
    };
    // Three filters are off by now, yet at level 24 a restart shows all three cards again. At
    // level 25 the last state is taken over, which was everything. Then TOWER is switched off, and
    // the restart at 26 still hides the archer: 3 - 1 = 2.
    EXPECT_EQ(restartAt(24), 3);
    EXPECT_EQ(restartAt(25), 3) << "what was shown last";
    Switch("TOWER");
    EXPECT_EQ(restartAt(26), 2);
}

TEST_F(CardsScreenTest, NewCardsAreMarkedUntilTheyAreTapped) {
    Own({{TOWER_ARCHER, COMMON}, {UNIT_TEMPLAR, COMMON}});
    for (auto& [ident, lump] : Cards().GetAllLumps()) lump.SetIsNew(true);
    const auto isMarked = [this](const char* card) { return Part(card).Part("New").IsActive(); };
    Open();
    // Showing the screen already clears the flags in the save, while the marks on the views stay
    // for this visit. A tap removes one mark, and the next Open removes the rest, as the save no
    // longer calls any card new.
    EXPECT_EQ(Cards().CountLumpsReveal(), 0) << "a player who leaves now doesn't see it again";
    EXPECT_TRUE(isMarked("TOWER_ARCHER_COMMON") && isMarked("UNIT_TEMPLAR_COMMON"));
    Part<Engine::Button>("TOWER_ARCHER_COMMON").Tap();
    EXPECT_FALSE(isMarked("TOWER_ARCHER_COMMON"));
    Open();
    EXPECT_FALSE(isMarked("UNIT_TEMPLAR_COMMON"));
}

TEST_F(CardsScreenTest, EachUpgradeIsPaidOnce) {
    Save().AddCurrency(CurrencyType::Gold, 10'000, "Test");
    Save().AddMaterial(MaterialId::WOOD_1, 1000);
    Card& card = CardOf(TOWER_ARCHER);
    // Taken before the first upgrade, because the cost belongs to the current level and changes
    // with it. The same goes for the amounts of gold and wood.
    const FuseEvolveUpgradeCost cost = card.GetUpgradeCost();
    const int gold = Save().GetCurrency(CurrencyType::Gold), wood = Save().GetMaterial(MaterialId::WOOD_1);
    Open();
    Part<Engine::Button>("TOWER_ARCHER_COMMON").Tap();
    const auto& popup = *screen_->Object().GetInChildren<CardUpgradePopup>();
    // Three taps in a row buy one level, from 1 to 2, and the checks below expect the price to be
    // gone once.
    for (int i = 0; i < 3; ++i) Tap(popup, "Upgrade");
    EXPECT_EQ(card.Level(), 2);
    EXPECT_EQ(Save().GetCurrency(CurrencyType::Gold), gold - cost.gold);
    EXPECT_EQ(Save().GetMaterial(MaterialId::WOOD_1), wood - cost.materials.at(0).count);
    EXPECT_EQ(Part("TOWER_ARCHER_COMMON").Part<Engine::Label>("Score/Number").Text(), std::to_string(card.Score()));
    // Gives the popup time to accept the button again; the next tap then counts.
    Wait(3);
    Tap(popup, "Upgrade");
    EXPECT_EQ(card.Level(), 3);

    // At the highest level the same button raises the rank instead and sets the level back to 1.
    // The first tap fails for want of materials and must leave the rank alone.
    card.SetLevel(card.GetMaxLevel());
    Wait(3);
    Tap(popup, "Upgrade");
    EXPECT_EQ(card.Rank(), 1) << "needs other materials";
    for (const MaterialAmount& material : card.GetUpgradeCost().materials) Save().AddMaterial(material.id, 100);
    Tap(popup, "Upgrade");
    EXPECT_EQ(card.Rank(), 2);
    EXPECT_EQ(card.Level(), 1);
}

// Who wants to see no more of the triumph taps where the button is.
TEST_F(CardsScreenTest, ADoubleTapThatEndsATriumphPaysNoUpgrade) {
    // Touches are sent through the camera and its touch layer here, instead of calling Tap on the
    // button, so that they reach whatever lies on top at that place.
    Engine::SceneObject& camera = Engine::SceneObject::Create("camera");
    camera.Add<Engine::Camera>().SetSize(Engine::Canvas::Height / 2);
    camera.Add<Engine::TouchLayer>();
    Save().AddCurrency(CurrencyType::Gold, 10'000, "Test");
    Save().AddMaterial(MaterialId::WOOD_1, 1000);
    Open();
    Part<Engine::Button>("TOWER_ARCHER_COMMON").Tap();
    const auto& popup = *screen_->Object().GetInChildren<CardUpgradePopup>();
    Wait(0.5f);
    // Adds the world position of the button to the middle of the screen without scaling. This
    // counts on a camera that looks at the origin and on world units that are as large as pixels.
    const Engine::Vec2 button =
        Engine::Screen::Size() / 2.0f + popup.Part("Upgrade").GetRectTransform().WorldBounds().Center();
    const auto tap = [&] {
        Engine::Touches::Press(0, button);
        Wait(0.05f);
        Engine::Touches::Release(0);
        Wait(0.05f);
    };
    // In each round the first tap buys a level and starts the triumph. Of the two quick taps after
    // it, one ends the triumph and the other lands on the button, where it must not pay: the level
    // is 2 after the first round, not 3. The pause at the end lets the button count again for the
    // next round.
    for (const int level : {2, 3}) {
        tap();
        Wait(0.6f);
        for (int i = 0; i < 2; ++i) tap();
        EXPECT_EQ(CardOf(TOWER_ARCHER).Level(), level);
        EXPECT_FALSE(popup.Part("Triumph").IsActive());
        Wait(0.3f);
    }
}

TEST_F(CardsScreenTest, SpellsAreSeenAtWork) {
    Own({{SPELL_FREEZE, COMMON}});
    Open();
    Part<Engine::Button>("SPELL_FREEZE_COMMON").Tap();
    const auto& popup = *screen_->Object().GetInChildren<CardUpgradePopup>();
    EXPECT_NE(popup.Part("Stage/Figure").GetInChildren<Engine::FigureGraphic>(), nullptr);
}

TEST_F(CardsScreenTest, ThePageOfALockedCardOnlyPromisesItsBestValues) {
    Own({{TOWER_ARCHER, COMMON}});
    // Returns an empty text when the lock is hidden, which is the case for a card that the player
    // owns.
    const auto readLock = [](CardBaseId base, const CardDetailPopupConfig& config) {
        const Card card(*GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({base, COMMON}));
        const Engine::SceneObject& lock = OpenCardDetailPopup(card, config).Part("Locked");
        return lock.IsActive() ? lock.Part<Engine::Label>("Text").Text() : "";
    };
    EXPECT_EQ(readLock(TOWER_ARCHER, {}), "");
    EXPECT_EQ(readLock(SPELL_FREEZE, {}), LocalizationManager::Instance().Translate("UI_CARD_NOT_OWNED").text);
    // A card that is forced on the popup is locked as well, but its text differs from the one for
    // a card that isn't owned.
    EXPECT_EQ(readLock(SPELL_FREEZE, {.forceGivenCard = true}), "Locked");
}

TEST_F(CardsScreenTest, GemsBuyWhatIsMissing) {
    // Adds the difference, so the player has exactly 1000 gems whatever the save began with.
    Save().AddCurrency(CurrencyType::Gems, 1000 - Gems(), "Test");
    Save().SubtractMaterial(MaterialId::WOOD_1, 7);
    Card& card = CardOf(TOWER_ARCHER);
    for (int purchase = 0; purchase < 6; ++purchase) {
        // Without gold the upgrade can't be paid, so there is something to buy again in each
        // round. The price is asked for afterwards, as it depends on what is missing.
        Save().SubtractCurrency(CurrencyType::Gold, Save().GetCurrency(CurrencyType::Gold), "Test");
        const int gems = Gems(), price = ShortfallOf(card).gems;
        auto& popup = OpenCardUpgradeWithGemsPopup(card);
        Wait(0.5f);
        Tap(popup, "Buy");
        EXPECT_EQ(Gems(), gems) << "asks for a second tap";
        // After the tap that only asked, three more taps must charge the price once.
        for (int i = 0; i < 3; ++i) Tap(popup, "Buy");
        // Purchases 0 to 4 go through. The sixth is refused, so the gems stay and the upgrade
        // remains out of reach.
        const bool isSold = purchase < 5;  // a day
        EXPECT_EQ(Gems(), isSold ? gems - price : gems);
        EXPECT_EQ(Save().HasUpgradeResource(card.GetUpgradeCost()), isSold);
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    }
}

TEST_F(CardsScreenTest, PricesOfWhatIsMissing) {
    Save().SubtractMaterial(MaterialId::WOOD_1, Save().GetMaterial(MaterialId::WOOD_1));
    // Brings the gold to exactly 100, so the cases below can count from there: a cost of 101 lacks
    // 1, and 601 lacks 501.
    Save().AddCurrency(CurrencyType::Gold, 100 - Save().GetCurrency(CurrencyType::Gold), "Test");
    constexpr MaterialId Wood = MaterialId::WOOD_1, Unsold = MaterialId::TOKEN_CLAN_1;  // 0.1 gems, and no price
    struct Case {
        FuseEvolveUpgradeCost cost;
        float factor;
        std::size_t goods;
        int gems;
    };
    // Gems are rounded up: 11 wood at 0.1 are 1.1 and cost 2, and a hundredth of a gem still costs
    // 1. Material without a price counts neither as goods nor in the sum, so 3 Unsold with 10 Wood
    // make one kind of goods for 10 * 0.1 = 1 gem.
    for (const auto& [cost, factor, goods, gems] : {
             Case{{{}, 100}, 5, 0, 0},
             Case{{{}, 101}, 5, 1, 5},
             Case{{{}, 601}, 5, 1, 10},
             Case{{{{Wood, 11}}, 0}, 1, 1, 2},
             Case{{{{Wood, 1}}, 0}, 0.1f, 1, 1},  // never free
             Case{{{{Wood, 21}}, 101}, 1.4f, 2, 5},
             Case{{{{Unsold, 3}}, 0}, 1, 0, 0},
             Case{{{{Unsold, 3}, {Wood, 10}}, 0}, 1, 1, 1},
         }) {
        const UpgradeShortfall shortfall = UpgradeShortfall::Of(cost, Save(), factor);
        EXPECT_EQ(shortfall.goods.size(), goods);
        EXPECT_EQ(shortfall.gems, gems);
    }
}

TEST_F(CardsScreenTest, OnePictureStandsForAllCardsOfARarity) {
    std::vector<FuseEvolveCardIdent> common;
    for (const auto* card : GameManager::Instance()->FuseEvolveCardLibrary()->GetCardsOfRarity(COMMON)) {
        // Equipment is left out, and the pool still counts as the whole rarity: it gets a single
        // picture below.
        if (card->base.group != CardGroup::EQUIPMENT) common.push_back(card->Ident());
    }
    // Lacks the first card, so the rarity is incomplete and each remaining card needs its own
    // view.
    const std::vector<FuseEvolveCardIdent> some(common.begin() + 1, common.end());
    std::vector<FuseEvolveCardIdent> withHelmet = common;
    // The complete rarity keeps its one picture and the helmet adds another, which makes 2.
    withHelmet.push_back({HELMET_MINOKING, RARE});
    struct Case {
        std::vector<FuseEvolveCardIdent> pool;
        std::size_t views;
    };
    auto& popup = Instantiate(Engine::Template::Require("Prefabs/UI/PopupsSystem/Popups/CardsAllowedPopup"));
    auto& display = *popup.GetInChildren<CardPoolDisplay>();
    for (const auto& [pool, views] : {Case{common, 1}, Case{some, some.size()}, Case{withHelmet, 2}}) {
        display.InitWithPool(pool);
        EXPECT_EQ(display.Object().Children().size(), views);
        // Drawing again must replace the views; if it added to them, the count would double.
        display.Redraw();
        EXPECT_EQ(display.Object().Children().size(), views) << "after an upgrade";
    }
}

// Uses the lobby, since these visits lead to other screens and back.
class CardsVisitTest : public LobbyTest {};

TEST_F(CardsVisitTest, OnlyWhoLooksForAMaterialFindsTheSameList) {
    constexpr FuseEvolveCardIdent Freeze{SPELL_FREEZE, COMMON}, Gained{TOWER_ARCHER, RARE};
    FuseEvolveCardSaveData& cards = Save().GetFuseEvolveCardSaveData();
    OwnAllCommonCards(cards);
    // The freeze spell alone is new, so its mark can be followed through the visits.
    for (auto& [ident, lump] : cards.GetAllLumps()) lump.SetIsNew(ident == Freeze);
    Save().GetTutorialSaveData().AddCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    // Takes away all materials, so the upgrade popup has something missing to look for.
    for (const MaterialId material : Engine::Enum::Values<MaterialId>()) {
        Save().SubtractMaterial(material, Save().GetMaterial(material));
    }
    Manager().GoTo(GameStateId::Cards);
    Step(0.5f);
    const Engine::SceneObject& screen = Shown<CardsGameStateController>()->Object();
    auto& grid = screen.Part<CardGrid>("Cards");
    const auto isNew = [&](const char* card) { return screen.Part(card).Part("New").IsActive(); };
    const std::vector<std::string> list = ShownCards(screen);
    ASSERT_TRUE(isNew("SPELL_FREEZE_COMMON"));
    // A position other than 0 is needed to tell later whether a return keeps the place or starts
    // anew.
    ASSERT_GT(grid.Position().x, 0);

    Tap(screen, list.front());
    Step(0.5f);
    // Leaves through the popup for the Scavenge screen, lets the caller change the save there, and
    // comes back. The popup stays open meanwhile.
    const auto lookForMaterial = [&](const auto& gain) {
        Tap(screen.Part("CardUpgradePopup"), "Cost/Materials/MaterialCost/Find");
        Step(0.5f);
        ASSERT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Scavenge);
        gain();
        Manager().Back();
        Step(0.5f);
    };
    Card& freeze = cards.GetLumpByCardId(Freeze)->GetCard();
    // These changes would give the list another order if it were sorted again. The list and the
    // mark must stay, while the level in the popup and the score on the card must follow the save.
    lookForMaterial([&] {
        for (auto& [ident, lump] : cards.GetAllLumps()) lump.GetCard().SetLevel(2);
        freeze.SetRank(3);
    });
    EXPECT_EQ(screen.Part("CardUpgradePopup").Part<Engine::Label>("Steps/Now").Text(), "Level 2");
    EXPECT_EQ(ShownCards(screen), list);
    EXPECT_TRUE(isNew("SPELL_FREEZE_COMMON"));
    EXPECT_EQ(screen.Part("SPELL_FREEZE_COMMON").Part<Engine::Label>("Score/Number").Text(),
              std::to_string(freeze.Score()));
    lookForMaterial(
        [&] { cards.AddFuseEvolveCard(GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(Gained)); });
    // The gained archer is a tower and has its place near the start, so the grid must go there
    // before its view can be found.
    grid.SetPosition({0, 0});
    Step(0.1f);
    EXPECT_TRUE(isNew("TOWER_ARCHER_RARE"));

    // The other way back: the popup is closed and the player goes to another screen on their own.
    // This return begins a new visit, at position 0 and without the mark.
    grid.SetPosition({1, 0});
    screen.Part<CardUpgradePopup>("CardUpgradePopup").Close();
    Step(0.5f);
    Manager().GoTo(GameStateId::AvatarView);
    Step(0.5f);
    Manager().Back();
    Step(0.5f);
    EXPECT_EQ(grid.Position().x, 0);
    EXPECT_FALSE(isNew("TOWER_ARCHER_RARE"));
}

}  // namespace
}  // namespace Qarn
