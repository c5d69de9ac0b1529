/*
 * Shows the arenas that haven't been played yet beside the clan's open tasks, and starts a battle
 * in the selected one. Draw builds everything anew and needs current quests; without them it
 * switches to the board. The parts share selectedArena_: drawing selects the first card, a click
 * selects another, and null means that there is nothing to play, which turns off the play buttons
 * and starts the countdown. A click on a play button passes CanPlay and, if the last ping failed,
 * waits for a new one before PlayLevel.
 */
#include "screens/clanquests/arena/ClanQuestsArenaMenuView.h"

#include <fmt/format.h>

#include <exception>
#include <utility>

#include "battle/deck/BattleDeckAutoPickMechanism.h"
#include "battle/deck/BattleDeckUtils.h"
#include "battle/states/BattleRecord.h"
#include "clans/ClanQuestsArenas.h"
#include "combat/BattleNumbers.h"
#include "engine/base/Names.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/LevelDataLoader.h"
#include "localization/FormatUtils.h"
#include "network/DefaultApiServer.h"
#include "network/PingManager.h"
#include "save/PlayerSaveData.h"
#include "screens/battle/StartBattle.h"
#include "screens/clanquests/arena/ClanQuestsArenaMapItem.h"
#include "screens/clanquests/arena/ClanQuestsArenaRefreshButton.h"
#include "screens/clanquests/tasks/ClanQuestsSlotView.h"
#include "screens/clanquests/tasks/ClanQuestsSlotsView.h"
#include "screens/clanquests/tasks/ClanQuestsTaskDetailsPopup.h"
#include "shell/Game.h"
#include "ui/kit/EachSecond.h"
#include "ui/kit/UIUtils.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(ClanQuestsArenaMenuView);

void ClanQuestsArenaMenuView::OnCreate() {
    Part<Button>("Play").Clicked.Add(this, [this] { HandlePlayButtonClick(false); });
    Part<Button>("AutoPlay").Clicked.Add(this, [this] { HandlePlayButtonClick(true); });
    Part<ClanQuestsArenaRefreshButton>("New").OnRefresh.Add(this, [this] {
        // While the panel is closed nothing is drawn, because OnEnable draws anyway.
        if (Object().IsActive()) Draw();
    });
    Part<ClanQuestsSlotsView>("Tasks").SlotViewClicked.Add(
        this, [](ClanQuestsSlotsView::SlotViewPosition position, ClanQuestsSlotView& view) {
            OpenClanQuestsTaskDetailsPopup(view.SlotData(), Quests().CurrentClanQuests().get(), position.first,
                                           position.second);
        });
    UI::EachSecond(*this, [this] { RedrawAllArenaCompleteText(); });
    if (!HasGame()) return;
    Quests().ClanQuestsForceUpdateBoard.Add(this, &ClanQuestsArenaMenuView::HandleBoardUpdated);
    GameManager::Instance()->ApiServer()->NetworkRequestSucceeded.Add(this,
                                                                      &ClanQuestsArenaMenuView::HandleRequestSucceeded);
}

void ClanQuestsArenaMenuView::OnEnable() {
    if (!HasGame()) return;
    // Made when the panel first opens and kept for later visits. The controller is built from the
    // sprite data, so that comes first; it is also declared first, and so destroyed last.
    if (!miniMaps_) {
        spriteObjects_.emplace();
        miniMaps_.emplace(*spriteObjects_);
    }
    Draw();
}

void ClanQuestsArenaMenuView::OnDisable() {
    Brimwick::Extensions::DestroyChildren(Part("Arenas"));
    Part<ClanQuestsSlotsView>("Tasks").Reset();
    // The cards are being destroyed, so neither the play buttons nor the countdown may count on
    // one of them. OnEnable builds new ones.
    selectedArena_ = nullptr;
    isWaitingForPing_ = false;  // the player has gone elsewhere
}

void ClanQuestsArenaMenuView::Draw() {
    // Must stay first: the methods below dereference the current quests.
    if (!Quests().CurrentClanQuests()) return SwitchView(View::BOARD);
    DrawArenaMaps();
    DrawQuestsBoard();
    Part<ClanQuestsArenaRefreshButton>("New").UpdateRefreshButton();
    const bool hasAutoPlay = AvatarLevel() >= Constants::Autoplay::REQUIRED_AVATAR_LEVEL;
    // Too low a level only makes the button grey. It still takes clicks, so that CanPlay can tell
    // which level is needed. Without a selected arena, both buttons are turned off.
    Part<Button>("AutoPlay").SetGrey(!hasAutoPlay);
    for (const char* button : {"Play", "AutoPlay"}) Part<Button>(button).SetInteractable(selectedArena_ != nullptr);
}

// Other members fight, too.
void ClanQuestsArenaMenuView::HandleBoardUpdated() {
    if (!Object().IsActive()) return;
    // Only the tasks are drawn again, so the selected arena and the scroll position survive what
    // other members do.
    Quests().CurrentClanQuests() ? DrawQuestsBoard() : SwitchView(View::BOARD);
}

void ClanQuestsArenaMenuView::DrawQuestsBoard() {
    const ClanQuests& quests = *Quests().CurrentClanQuests();
    const auto board = Quests().SetupData().GetBoardByAddress(quests.address);
    auto& tasks = Part<ClanQuestsSlotsView>("Tasks");
    // Emptied before the board is looked up, so that no old tasks remain if it isn't found.
    tasks.Reset();
    if (!board) return;
    int count = 0;
    board->Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
        const auto values = ClanQuestsSlotValues::Of(quests, row, index);
        // Finished tasks are left out: with a total of 20, a slot at 19 is shown, but not one at
        // 20 or 25.
        if (values.all >= slot.quest->total) return;
        tasks.GetSlotView(row, index).Init(ClanQuestsSlotView::ViewState::Incomplete, slot, values);
        ++count;
    });
    Part<Label>("TaskCount").SetText(fmt::to_string(count));
}

void ClanQuestsArenaMenuView::DrawArenaMaps() {
    Engine::SceneObject& parent = Part("Arenas");
    // The old cards have to be gone at once, because HandleSelectArena goes through the children
    // of this parent and the layout is arranged further down.
    Brimwick::Extensions::DestroyChildrenImmediate(parent);
    selectedArena_ = nullptr;
    const auto setup = ClanQuestsArenas::Get();
    ClanQuestsArenaMapItem* first = nullptr;
    // Without a setup the loop doesn't run, which looks the same as when all arenas have been
    // played. The index counts played arenas, too: if 0 has been played, the first card stands for
    // arena 1.
    for (std::int32_t i = 0; setup && i < std::ssize(setup->levels); ++i) {
        if (ClanQuestsArenas::IsPlayed(i)) continue;
        auto& item = Instantiate(Engine::Template::Require("screens/ClanQuests/ArenaItem"), &parent)
                         .Require<ClanQuestsArenaMapItem>();
        item.Init(std::make_shared<ClanQuestsBattleLocation>(*setup, Quests().CurrentClanQuests(), i), *miniMaps_);
        item.Clicked.Add(this, &ClanQuestsArenaMenuView::HandleSelectArena);
        if (!first) first = &item;
    }
    Part("AllPlayed").SetActive(!first);
    if (!first) return RedrawAllArenaCompleteText();
    // One arena is always selected when there are cards, so the player can fight without choosing
    // first.
    HandleSelectArena(*first);
    // New cards have no final positions before the layout has run, and the scrolling below needs
    // them.
    Engine::Layout::ArrangeNow(Object());
    UIUtils::HorizontalScrollRectFocusItem(Part<Engine::ScrollView>("List"), first->Object().GetRectTransform());
}

void ClanQuestsArenaMenuView::RedrawAllArenaCompleteText() {
    // Called each second, but there is only something to tell while no arena is selected.
    if (selectedArena_ || !HasGame()) return;
    if (ClanQuestsArenas::IsRefreshFree()) return Draw();
    constexpr std::int64_t Second = 1'000'000'000;
    // Time until the next shift, from nanoseconds to whole seconds: 90'000'000'000 becomes 90.
    const std::int64_t left = Quests().ShiftRemainingTime(Quests().CurrentShift() + 1, Second) / Second;
    Part<Label>("AllPlayed/Text")
        .SetKey({"UI_CLANLAYER_QUESTS_ARENA_ALL_PLAYED_%@"}, {FormatUtils::FormatSeconds(left, false)});
}

void ClanQuestsArenaMenuView::HandleSelectArena(ClanQuestsArenaMapItem& item) {
    selectedArena_ = &item;
    // Every card is told, so that the one selected before loses its gold and shrinks.
    for (ClanQuestsArenaMapItem* each : Part("Arenas").GetAllInChildren<ClanQuestsArenaMapItem>()) {
        each->PlaySelectAnimation(each == &item);
    }
    // Whoever leads those in the arena waits beside it.
    const std::string_view level = Engine::FileStem(item.Location()->LevelFilePath());
    // The children are named after level files: for "a/north.x", the leader called "north" is
    // shown. If no name fits, nobody is.
    for (const auto& leader : Part("Leaders").Children()) leader->SetActive(leader->Name() == level);
}

// --- To battle

void ClanQuestsArenaMenuView::HandlePlayButtonClick(bool isAutoPlay) {
    // Checked before the network is asked, so the player learns at once what is lacking.
    if (!CanPlay(isAutoPlay)) return;
    if (GameManager::Instance()->PingManager()->IsLastPingSucceeded()) return PlayLevel(isAutoPlay);
    isAutoPlay_ = isAutoPlay;
    // HandleRequestSucceeded goes on from here. A failed ping leaves this set, so a later one that
    // succeeds still starts the battle, unless the panel has been closed meanwhile.
    isWaitingForPing_ = true;
    // After a failure, a popup lets the player try again.
    GameManager::Instance()->ApiServer()->ForcePing().Catch([](std::exception_ptr) { return 0; });
}

void ClanQuestsArenaMenuView::HandleRequestSucceeded(NetworkRequestType type) {
    // The type is tested first, so other requests don't use up the flag. The exchange clears it,
    // so one click starts one battle at most, and pings that nobody here waits for do nothing.
    if (type != NetworkRequestType::ForcePing || !std::exchange(isWaitingForPing_, false)) return;
    // Energy, charges or the selection may have changed during the wait.
    if (CanPlay(isAutoPlay_)) PlayLevel(isAutoPlay_);
}

bool ClanQuestsArenaMenuView::CanPlay(bool isAutoPlay) const {
    // The popups come in a fixed order, and only the first thing lacking is told: avatar level,
    // then charges, then energy. Playing by hand needs just the energy.
    if (!selectedArena_) return false;
    PlayerSaveData& save = PlayerSave();
    using namespace Constants::Autoplay;
    if (isAutoPlay && save.GetAvatarSaveData().GetAvatarLevel() < REQUIRED_AVATAR_LEVEL) {
        UI::OpenTextMessagePopup(
            UI::TextMessageConfig{{"UI_MAPPLAYLEVEL_AUTOPLAY_LOCKED_TITLE"},
                                  {"UI_MAPPLAYLEVEL_AUTOPLAY_AVATAR_LEVEL_LOCKED_TEXT", {REQUIRED_AVATAR_LEVEL}}});
        return false;
    }
    if (isAutoPlay && !save.IsEnoughMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1, AUTOMATON_CHARGE_COST)) {
        UI::OpenAutoplayUnavailablePopup(UI::TextMessageConfig{{"UI_MAPPLAYLEVEL_AUTOPLAY_UNAVAILABLE_TITLE"},
                                                               {"UI_MAPPLAYLEVEL_AUTOPLAY_UNAVAILABLE_TEXT"}});
        return false;
    }
    return BattleRecord::CheckEnergy(*selectedArena_->Location(), {});
}

void ClanQuestsArenaMenuView::PlayLevel(bool isAutoPlay) {
    // A copy of the shared pointer keeps the location alive when the panel closes and its cards
    // are destroyed.
    const std::shared_ptr<ClanQuestsBattleLocation> location = selectedArena_->Location();
    PlayerSaveData& save = PlayerSave();
    FuseEvolveCardSaveData& cards = save.GetFuseEvolveCardSaveData();
    BattleDeckIndex deck = cards.CurrentBattleDeckIndex();
    if (isAutoPlay) {
        // Autoplay has a deck index of its own, so the cards picked here don't replace the deck
        // that the player has put together.
        deck = BattleDeckIndex::Autoplay;
        const auto level = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::MiniMap);
        cards.SetBattleDeck(
            deck, BattleDeckAutoPickMechanism::AutoPick(cards.GetAllCards(), level->AutoPickInfo(),
                                                        BattleDeckUtils::AutoplaySlots(save), location->QuestCards()));
    }
    // The location carries only the index, so the deck must already be in the save, and the index
    // must be set before the battle starts.
    location->SetBattleDeckIndex(deck);
    StartBattle(location, {.isAutoplay = isAutoPlay});
}

}  // namespace Qarn
