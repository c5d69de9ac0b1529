/*
 * Runs one step of the tutorial's script by looking up a function for the action's type in one of
 * two tables. Switches come first: depending on isOn, they set a lock and give the tutorial
 * manager a callback that undoes it, or they release what is held under that type. Other actions
 * go straight to their function. The functions keep no state of their own; hands, messages and
 * locks belong to the manager. Battles and screens are looked up anew in each step, because the
 * player may have moved on since the last one.
 */
#include "screens/tutorial/TutorialActions.h"

#include <memory>
#include <utility>
#include <vector>

#include "battle/deck/BattleCardsController.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/TowerUpgradeButton.h"
#include "battle/input/BattleCameraController.h"
#include "battle/input/BattleTouchHandler.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibTutorialData.h"
#include "engine/scene/SceneObject.h"
#include "framework/Logging.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/battle/BattleDeckController.h"
#include "screens/campaigns/CampaignsGameStateController.h"
#include "screens/cards/CardsGameStateController.h"
#include "screens/quests/QuestSlotView.h"
#include "screens/shop/NewShopGameStateController.h"
#include "screens/shop/ShopChestsSection.h"
#include "screens/tutorial/TutorialManager.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/input/EscManager.h"
#include "shop/NewShopGameStateData.h"
#include "ui/kit/UIObjectIdHolder.h"

namespace Qarn {

using Brimwick::Logging, Engine::Ref, Engine::Scenes, GameConfigs::LibTutorialAction;

namespace {

using Ids = UIObjectIdUtils;

// Returns null, and logs what isn't possible, if there is no battle.
FightController* FindBattle(const LibTutorialAction& action) {
    // A fight that exists but isn't initialized yet counts as no battle, so callers can use its
    // parts without a further test.
    FightController* fight = FightController::Instance();
    if (fight && fight->BattleInitialized()) return fight;
    Logging::LogErrorFormat("Trying to run {0}, but there is no battle!", Engine::Enum::Name(action.type));
    return nullptr;
}

// The same for a screen of the lobby.
template <class Screen>
Screen* FindScreen(const LibTutorialAction& action) {
    if (auto* screen = Scenes::FindComponent<Screen>()) return screen;
    Logging::LogErrorFormat(
        "Trying to run {0}, but we are in {1} Game State!", Engine::Enum::Name(action.type),
        Engine::Enum::Name(GameManager::Instance()->GameStateManager()->CurrentGameState().StateId()));
    return nullptr;
}

// --- Hands

void ShowTap(const LibTutorialAction& action, TutorialManager& tutorial) {
    // A tap whose point can't be found clears the hands on the screen. A drag or a pinch in the
    // same situation leaves them alone.
    TutorialTarget point = TutorialPointUtils::GetTapPoint(action.startPoint);
    point ? tutorial.GauntletTap(std::move(point), action.rotation) : tutorial.RemoveGauntlets();
}

// Needs both ends. If one can't be found, the step ends without a log entry, and hands that are
// already there stay.
void ShowDrag(const LibTutorialAction& action, TutorialManager& tutorial) {
    TutorialTarget start = TutorialPointUtils::GetTutorialCanvasPoint(action.startPoint);
    TutorialTarget end = TutorialPointUtils::GetTutorialCanvasPoint(action.endPoint);
    if (start && end) tutorial.GauntletDrag(std::move(start), std::move(end));
}

// Two hands move at once, each with a start, an end and a rotation of its own. All four points
// must be found, since half a pinch would teach the wrong gesture.
void ShowPinch(const LibTutorialAction& action, TutorialManager& tutorial) {
    TutorialTarget start1 = TutorialPointUtils::GetTutorialCanvasPoint(action.startPoint);
    TutorialTarget end1 = TutorialPointUtils::GetTutorialCanvasPoint(action.endPoint);
    TutorialTarget start2 = TutorialPointUtils::GetTutorialCanvasPoint(action.startPoint2);
    TutorialTarget end2 = TutorialPointUtils::GetTutorialCanvasPoint(action.endPoint2);
    if (!start1 || !end1 || !start2 || !end2) return;
    tutorial.GauntletPinch(std::move(start1), std::move(end1), action.rotation, std::move(start2), std::move(end2),
                           action.rotation2);
}

// The flags are bits, so one action can clear several things: with GAUNTLETS and NARRATOR set, the
// hands and the narrator go and the small message stays.
void ClearUi(const LibTutorialAction& action, TutorialManager& tutorial) {
    if (action.uiTypeFlags & LibTutorialAction::GAUNTLETS) tutorial.RemoveGauntlets();
    if (action.uiTypeFlags & LibTutorialAction::SMALL_MESSAGE) tutorial.RemoveMessage();
    if (action.uiTypeFlags & LibTutorialAction::NARRATOR) tutorial.RemoveNarrator();
}

// --- Locks. The screen or the battle may be gone when they are released.

void BlockUiTouch(const LibTutorialAction& action, TutorialManager& tutorial) {
    // The lookup comes before the block, so an unknown id leaves touches as they were and
    // registers no lock.
    const auto* touchable = UIObjectIdHolder::Find(action.touchableUiObjectId);
    if (!touchable) {
        return Logging::LogErrorFormat("Cannot find UITutorialGameObject with id {0} in map!",
                                       action.touchableUiObjectId);
    }
    tutorial.BlockUITouch(touchable->Object());
    // The callback keeps a plain reference to the manager, so it may run only while the manager
    // lives.
    tutorial.Lock(action.type, [&tutorial] { tutorial.UnblockUITouch(); });
}

// Reads isOn by itself and therefore has its place in FunctionOf instead of SwitchOf: with a
// cardIdent, "off" means to unlock one card, which a plain release can't express. Without a
// cardIdent, "on" locks the whole hand and "off" releases that lock.
void LockBattleCards(const LibTutorialAction& action, TutorialManager& tutorial) {
    FightController* fight = FindBattle(action);
    if (!fight) return;
    if (action.cardIdent) {
        if (action.isOn) return Logging::LogError("Locking specific cardIdent is not supported!");
        // Frees this card alone. The lock registered for the whole hand isn't released here, so
        // the other cards stay locked until an action without cardIdent comes.
        return fight->BattleCardsController().Unlock(*action.cardIdent);
    }
    if (!action.isOn) return tutorial.Release(action.type);
    fight->BattleCardsController().SetAllLocked(true);
    // The callback holds a Ref and not the raw pointer, because it may run after the battle is
    // gone. The Ref then tests false and there is nothing left to undo.
    tutorial.Lock(action.type, [fight = Ref<FightController>(fight)] {
        if (fight) fight->BattleCardsController().SetAllLocked(false);
    });
}

void StallBattle(const LibTutorialAction& action, TutorialManager& tutorial) {
    FightController* fight = FindBattle(action);
    if (!fight) return;
    // BeginnerHelp also asks for this state and shows no hand in the battle while the timer is
    // stalled.
    fight->BattleTimer().SetStalled(true);
    tutorial.Lock(action.type, [fight = Ref<FightController>(fight)] {
        if (fight) fight->BattleTimer().SetStalled(false);
    });
}

void RestrictBattleTouch(const LibTutorialAction& action, TutorialManager& tutorial) {
    FightController* fight = FindBattle(action);
    // The touch area stays unrestricted if there is no battle, if the action names no point or if
    // the point can't be found in the level. FindBattle logs the first case; the other two end
    // silently here.
    const auto point =
        fight && action.restrictedPoint ? TutorialPointUtils::GetLevelPoint(*action.restrictedPoint) : std::nullopt;
    if (!point) return;
    fight->BattleTouchHandler().RestrictTouchArea(*point, action.restrictedRadius);
    tutorial.Lock(action.type, [fight = Ref<FightController>(fight)] {
        if (fight) fight->BattleTouchHandler().UnrestrictTouchArea();
    });
}

// Locks something of a component that may be gone when it is released.
template <class T>
void LockIn(const LibTutorialAction& action, TutorialManager& tutorial, T* component, void (*setEnabled)(T&, bool)) {
    // Null means that the caller's search failed. FindScreen has logged that already, so it isn't
    // reported twice.
    if (!component) return;
    setEnabled(*component, false);
    // setEnabled is a plain function pointer, so the callback can copy it without keeping anything
    // alive. It also means that the lambdas passed in can't capture anything; what they need has
    // to come through the component.
    tutorial.Lock(action.type, [component = Ref<T>(component), setEnabled] {
        if (component) setEnabled(*component, true);
    });
}

// One action serves two places: the camera if there is a fight, otherwise the world map. It asks
// for the fight directly and not through FindBattle, because having none is a normal case here and
// shouldn't be logged. The fight also needn't be initialized yet.
void LockPanPinch(const LibTutorialAction& action, TutorialManager& tutorial) {
    if (FightController* fight = FightController::Instance()) {
        // The type is spelled out because a lambda doesn't convert to a function pointer while the
        // template argument is still being deduced. The other calls of LockIn name it for the same
        // reason.
        return LockIn<BattleCameraController>(
            action, tutorial, &fight->BattleCameraController(),
            [](BattleCameraController& camera, bool enabled) { camera.SetPanPinchEnabled(enabled); });
    }
    LockIn<WorldMapGameStateController>(
        action, tutorial, FindScreen<WorldMapGameStateController>(action),
        [](WorldMapGameStateController& map, bool enabled) { map.SetPanPinchEnabled(enabled); });
}

template <class Screen>
void LockScrolling(const LibTutorialAction& action, TutorialManager& tutorial) {
    LockIn<Screen>(action, tutorial, FindScreen<Screen>(action),
                   [](Screen& screen, bool enabled) { screen.SetScrollingEnabled(enabled); });
}

// Scrolling belongs to the part "Chests" and not to the shop screen, so LockScrolling doesn't fit.
// The part is only asked for once the shop is found.
void LockChestScrolling(const LibTutorialAction& action, TutorialManager& tutorial) {
    auto* shop = FindScreen<NewShopGameStateController>(action);
    LockIn<ShopChestsSection>(action, tutorial, shop ? &shop->Part<ShopChestsSection>("Chests") : nullptr,
                              [](ShopChestsSection& page, bool enabled) { page.SetScrollingEnabled(enabled); });
}

// Setting and resetting must use the same id. The manager comes from GameManager and not from a
// battle or a screen, so the callback keeps a plain reference without a test for null.
void LockEscape(const LibTutorialAction& action, TutorialManager& tutorial) {
    EscManager& escManager = *GameManager::Instance()->EscManager();
    escManager.SetEscBlock(EscBlockId::Tutorial);
    tutorial.Lock(action.type, [&escManager] { escManager.ResetEscBlock(EscBlockId::Tutorial); });
}

// --- Names for what hands point to

void NameBattleCards(const LibTutorialAction& action, TutorialManager&) {
    // Only these cards can get a name. The rarity is part of the comparison, so an archer that
    // isn't COMMON is passed over.
    static constexpr std::pair<FuseEvolveCardIdent, const char*> Names[] = {
        {{CardBaseId::TOWER_ARCHER, CardRarity::COMMON}, Ids::BATTLECARD_COMMON_ARCHER},
        {{CardBaseId::TOWER_PIRATE, CardRarity::COMMON}, Ids::BATTLECARD_COMMON_PIRATE},
        {{CardBaseId::SPELL_BEARTRAP, CardRarity::COMMON}, Ids::BATTLECARD_COMMON_BEARTRAP},
        {{CardBaseId::TOWER_ILLUMINATOR, CardRarity::COMMON}, Ids::BATTLECARD_COMMON_ILLUMINATOR},
        {{CardBaseId::UNIT_TEMPLAR, CardRarity::COMMON}, Ids::BATTLECARD_COMMON_TEMPLAR},
        {{CardBaseId::SPELL_METEOR_STRIKE, CardRarity::COMMON}, Ids::BATTLECARD_COMMON_METEOR}};
    const FightController* fight = FindBattle(action);
    if (!fight) return;
    // Names go to the cards that are in the list now; cards that come later need the action again.
    // Two equal cards both get the same id.
    for (const BattleCard& card : fight->BattleCardsController().BattleCards()) {
        for (const auto& [ident, name] : Names) {
            if (card.GetCard().CardDescriptor().Ident() == ident) {
                Ids::AddHolderWithId(fight->BattleOverlay().ViewOf(card), name);
            }
        }
    }
}

void NameTowerUpgrade(const LibTutorialAction& action, TutorialManager&) {
    if (!FindBattle(action)) return;
    // A button must exist already, so the tower's upgrades have to be open before this step.
    // Otherwise nothing gets the id, and no log tells of it.
    if (const auto* button = Scenes::FindComponent<TowerUpgradeButton>()) {
        Ids::AddHolderWithId(button->Object(), Ids::TOWER_UPGRADE_ITEM);
    }
}

void NameQuest(const LibTutorialAction& action, TutorialManager&) {
    // FindScreen takes any component, here a single quest slot. If there are several, the parts of
    // the one it returns get the ids.
    const auto* quest = FindScreen<QuestSlotView>(action);
    if (!quest) return;
    Ids::AddHolderWithId(quest->Part("Reward"), Ids::QUEST_REWARD);
    Ids::AddHolderWithId(quest->Part("Abandon"), Ids::QUEST_ABANDON_BUTTON);
}

void NameChest(const LibTutorialAction& action, TutorialManager&) {
    if (auto* shop = FindScreen<NewShopGameStateController>(action)) shop->AttachUIObjectIds();
}

void NameUpgradableCard(const LibTutorialAction& action, TutorialManager&) {
    const auto* screen = FindScreen<CardsGameStateController>(action);
    if (!screen) return;
    // Uses the same search as BeginnerHelp, so the script and that help agree on which card to
    // improve.
    if (auto* card = screen->FindUpgradableCard()) return Ids::AddHolderWithId(*card, Ids::UPGRADABLE_CARD);
    Logging::LogError("No upgradable card found to attach UIObjectId to!");
}

void NameCampaign(const LibTutorialAction& action, TutorialManager&) {
    if (auto* screen = FindScreen<CampaignsGameStateController>(action)) screen->AttachUIObjectIds();
}

// --- Cards

// Cards that the player doesn't have are left out.
void SetBattleDeck(const LibTutorialAction& action, TutorialManager&) {
    std::vector<const Card*> deck;
    // Keeps the order of the script. If it wants three cards and the player has two of them, the
    // deck gets those two; if he has none, an empty deck is set.
    for (const auto& wanted : action.deck) {
        if (const auto* lump = SavedCards().GetLumpByCardId(wanted.ident)) deck.push_back(&lump->GetCard());
    }
    SavedCards().SetBattleDeck(BattleDeckIndex::Neutral, deck);
}

void AddCard(const LibTutorialAction& action, TutorialManager&) {
    // Makes the step repeatable: a player who has the card already, perhaps from an earlier run of
    // the tutorial, gets no second one.
    if (SavedCards().ContainsCardIdent(action.card)) return;
    SavedCards().AddFuseEvolveCard(CardLibrary().GetCardDescriptor(action.card));
}

// --- Ways through the game

void SkipBattleDeck(const LibTutorialAction& action, TutorialManager&) {
    if (auto* deck = FindScreen<BattleDeckController>(action)) deck->SkipWith(action.battleDeckIndex);
}

void FocusChest(const LibTutorialAction& action, TutorialManager&) {
    // The screen that is found isn't used. The test keeps the step from pulling a player into the
    // shop who is somewhere else.
    if (!FindScreen<NewShopGameStateController>(action)) return;
    auto page = std::make_shared<NewShopGameStateData>(action.chestIdToFocus);
    // isOn has another meaning here than in the switches: it tells whether the chest is shown
    // expanded.
    page->isChestExpanded = action.isOn;
    // The player is in the shop already; the change of state serves to hand over the new data with
    // the chest to focus.
    GameManager::Instance()->ChangeGameState(GameStateId::Shop, std::move(page));
}

void CloseContext(const LibTutorialAction& action, TutorialManager&) {
    if (FightController* fight = FindBattle(action)) fight->CloseContext();
}

void ZoomIn(const LibTutorialAction& action, TutorialManager&) {
    if (const FightController* fight = FindBattle(action)) fight->BattleCameraController().ZoomIn();
}

// Completing MORE_CAMPAIGNS also ends the hints of BeginnerHelp, which checks that section before
// it shows a hand.
void CompleteSection(const LibTutorialAction& action, TutorialManager&) {
    PlayerSave().GetTutorialSaveData().AddCompletedTutorialSection(action.sectionToComplete);
}

using Function = void (*)(const LibTutorialAction&, TutorialManager&);

// Actions that lock something also free it again. `isFree` is the value of their switch that frees it.
struct Switch {
    // Null if the type isn't a switch.
    Function lock;
    bool isFree;
};

// The names of the types decide isFree: BLOCKED, STALLED and RESTRICTED lock when they are on, so
// false frees them, while the ENABLED ones lock when they are off, so true does. A new case with
// the wrong value would lock when it should release.
Switch SwitchOf(GameConfigs::TutorialActionType type) {
    using enum GameConfigs::TutorialActionType;
    switch (type) {
        case TOGGLE_UI_TOUCH_BLOCKED:
            return {&BlockUiTouch, false};
        case TOGGLE_BATTLE_STALLED:
            return {&StallBattle, false};
        case TOGGLE_BATTLE_TOUCH_RESTRICTED:
            return {&RestrictBattleTouch, false};
        case TOGGLE_PAN_PINCH_ENABLED:
            return {&LockPanPinch, true};
        case TOGGLE_BATTLE_DECK_TO_BATTLE_ENABLED:
            return {[](const LibTutorialAction& action, TutorialManager& tutorial) {
                        LockIn<BattleDeckController>(
                            action, tutorial, FindScreen<BattleDeckController>(action),
                            [](BattleDeckController& deck, bool enabled) { deck.SetToBattleEnabled(enabled); });
                    },
                    true};
        case TOGGLE_ESCAPE_PROCESSING_ENABLED:
            return {&LockEscape, true};
        case TOGGLE_CHEST_MENU_SCROLL_ENABLED:
            return {&LockChestScrolling, true};
        case TOGGLE_CARDS_MENU_SCROLL_ENABLED:
            return {&LockScrolling<CardsGameStateController>, true};
        case TOGGLE_CAMPAIGN_MENU_SCROLL_ENABLED:
            return {&LockScrolling<CampaignsGameStateController>, true};
        default:
            // Leaves lock null, which sends RunTutorialAction on to FunctionOf.
            return {};
    }
}

Function FunctionOf(GameConfigs::TutorialActionType type) {
    using enum GameConfigs::TutorialActionType;
    switch (type) {
        case SHOW_SMALL_MESSAGE:
            // Captures nothing, like the other lambdas here, since only then it converts to
            // Function.
            return [](const auto& action, TutorialManager& tutorial) {
                tutorial.ShowMessage(action.textKey, action.messageOffset);
            };
        case GAUNTLET_TAP:
            return &ShowTap;
        case GAUNTLET_DRAG:
            return &ShowDrag;
        case GAUNTLET_PINCH:
            return &ShowPinch;
        case CLEAR_TUTORIAL_UI:
            return &ClearUi;
        case SHOW_NARRATOR:
            return [](const auto& action, TutorialManager& tutorial) { tutorial.ShowNarrator(action.dialogues); };
        case TOGGLE_BATTLE_CARDS_LOCKED:
            return &LockBattleCards;
        case ATTACH_IDS_TO_BATTLE_CARDS:
            return &NameBattleCards;
        case ATTACH_IDS_TO_TOWER_UPGRADES:
            return &NameTowerUpgrade;
        case ATTACH_IDS_TO_QUEST_ITEMS:
            return &NameQuest;
        case ATTACH_IDS_TO_CHEST_ITEMS:
            return &NameChest;
        case ATTACH_IDS_TO_CARDS_MENU_ITEMS:
            return &NameUpgradableCard;
        case ATTACH_IDS_TO_CAMPAIGN_MENU_ITEMS:
            return &NameCampaign;
        case SKIP_BATTLE_DECK:
            return &SkipBattleDeck;
        case SET_TUTORIAL_SECTION_COMPLETE:
            return &CompleteSection;
        case FOCUS_CHEST_ITEM:
            return &FocusChest;
        case ZOOM_IN_BATTLE_CAMERA:
            return &ZoomIn;
        case CLOSE_CONTEXT:
            return &CloseContext;
        case SET_BATTLEDECK:
            return &SetBattleDeck;
        case ADD_CARD:
            return &AddCard;
        case GOTO_GAMESTATE:
            return [](const auto& action, TutorialManager&) {
                GameManager::Instance()->ChangeGameState(action.gameState);
            };
        case PRESS_BACK_BUTTON:
            return [](const auto&, TutorialManager&) { GameManager::Instance()->EscManager()->ProcessEsc(); };
        default:
            return nullptr;
    }
}

}  // namespace

void RunTutorialAction(const LibTutorialAction& action, TutorialManager& tutorial) {
    const Switch toggle = SwitchOf(action.type);
    if (!toggle.lock) return FunctionOf(action.type)(action, tutorial);
    // For TOGGLE_BATTLE_STALLED isFree is false: isOn = true differs, so StallBattle runs, and
    // isOn = false matches, so the lock is released. TOGGLE_PAN_PINCH_ENABLED works the other way
    // round. A release looks for no battle or screen here; the callbacks check by themselves what
    // is left.
    action.isOn == toggle.isFree ? tutorial.Release(action.type) : toggle.lock(action, tutorial);
}

}  // namespace Qarn
