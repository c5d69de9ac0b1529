/*
 * Opens chests in two ways that meet in one last step. Open takes chests out of the save and keeps
 * one reward from each. For chests with a choice, Show only reads the save and draws the contents
 * from the slot's seed, and Take later compares that seed, uses up the chest and keeps the picked
 * rewards. Both end in Give, which starts the wait, adds the rewards, exchanges duplicates and
 * then reports. If the save may not be changed, Open and Take return an empty Loot before they
 * touch it.
 */
#include "cards/chests/ChestOpener.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "cards/ChestEvents.h"
#include "cards/chests/ChestRandomPickingMechanism.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/base/Errors.h"
#include "map/AssaultManager.h"
#include "network/AccountManager.h"
#include "network/DefaultApiServer.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/offers/SpecialOffersManager.h"

namespace Qarn {

namespace {

const GameConfigs::LibChest* FindChest(ChestId id) { return Configuration().ChestsData().GetChestData(id); }

// The wait for the next free chest begins when the last one is opened. Claiming that one has cleared the time, so if
// there is a time, the player has won this chest, such as in a raid. Star chests wait from when they are claimed: no
// stars count meanwhile.
void StartCooldown(ChestId id) {
    const GameConfigs::LibChest* chest = FindChest(id);
    if (!chest || !chest->generator || chest->generator->type != ChestGeneratorType::COOLDOWN) return;
    ChestsSaveData& chests = PlayerSave().GetChestsSaveData();
    // A wait that already runs is kept, not restarted: with a cooldown of 3600 seconds, a chest
    // opened at 10:00 sets 11:00, and another one opened at 10:30 leaves it there.
    if (chests.GetChestResetTime(id)) return;
    const auto cooldown = Engine::TimeSpan::FromSeconds(chest->generator->cooldown);
    chests.SetChestResetTime(id, Now() + cooldown);
}

// Returns what the player got for the duplicates.
RewardItemList ExchangeDuplicates() {
    FuseEvolveCardSaveData& cards = SavedCards();
    // Cleared first, so that the conversion covers just the duplicates found now.
    cards.ClearUnconvertedCardIdents();
    cards.AddUnconvertedCardIdents(cards.FindDuplicateCard());
    return cards.ConvertUnconvertedCards();
}

// Tells the rest of the game. The player keeps the rewards if something of this fails.
void Report(ChestId id, std::int32_t count, const RewardItemList& rewards,
            const std::optional<FuseEvolveCardIdent>& newCard) {
    GameManager& game = *GameManager::Instance();
    GlobalNotifier::Instance().TriggerAndReport(ChestUnlockedEvent(id));
    // Each step has its own guard, so that an exception in one doesn't keep the later ones from
    // running.
    Engine::CatchAndReport(
        [&] { QuestManager::Report({.event = QuestEvent::OpenChests, .amount = count, .chestId = id}); });
    Engine::CatchAndReport([&] {
        if (game.AssaultManager()) PlayerSave().GetAssaultsProgress().UpdateCurrentShardScore(rewards);
    });
    Engine::CatchAndReport([&] {
        if (newCard && game.SpecialOffersManager()) game.SpecialOffersManager()->ProcessCardOffer(*newCard);
    });
    Engine::CatchAndReport([&] {
        if (game.ApiServer()) {
            game.ApiServer()->ReportChest(id, count).Catch([](std::exception_ptr) {});  // the failure was logged
        }
        const GameConfigs::LibChest* chest = FindChest(id);
        if (!chest || chest->trackName.empty()) return;
        // Analytics gets one event per chest, while the quests and the server get the count in a
        // single report.
        for (std::int32_t i = 0; i < count; ++i) {
            game.AnalyticsManager()->SendEvent("ChestOpened", {{"ChestTrackName", chest->trackName}},
                                               ProviderId::AnalyticsSdk);
        }
    });
}

}  // namespace

ChestOpener::Loot ChestOpener::Open(ChestId id, std::int32_t count) {
    if (!AccountManager::CanChangePlayerSave()) return {};
    const GlobalNotifier::Hold hold;
    // With 3 chests in the save, a request for 10 opens 3. GetRewards takes the chests out of the
    // save itself, so nothing after it may do so again.
    count = std::min(count, PlayerSave().GetChestsSaveData().GetChestCount(id));
    return count > 0 ? Give(id, count, ChestRandomPickingMechanism::GetRewards(id, count)) : Loot();
}

ChestOpener::Choice ChestOpener::Show(ChestId id) {
    const ChestsSaveData& chests = PlayerSave().GetChestsSaveData();
    const GameConfigs::LibChest* chest = FindChest(id);
    const ChestSaveSlot* slot = chests.FindChestSaveSlot(id);
    if (!chest || !slot || slot->count < 1) return {};
    Choice choice{.id = id, .seed = slot->seed};
    Engine::Random random(slot->seed);
    const bool isFirst = chest->firstPick && slot->openedFrequency == 0;
    choice.rewards = ChestRandomPickingMechanism::GetRewards(id, false, isFirst, random, slot->seed);
    // A negative number of picks becomes 0. If 3 picks are configured but only 2 rewards were
    // drawn, it is 2, as Take would otherwise refuse every selection.
    choice.picks = std::min<std::size_t>(std::max(chest->picks, 0), choice.rewards.size());
    return choice;
}

ChestOpener::Loot ChestOpener::Take(const Choice& choice, const std::vector<std::size_t>& picked) {
    if (!AccountManager::CanChangePlayerSave()) return {};
    const GlobalNotifier::Hold hold;
    ChestsSaveData& chests = PlayerSave().GetChestsSaveData();
    const ChestSaveSlot* slot = chests.FindChestSaveSlot(choice.id);
    if (!slot || slot->count < 1 || slot->seed != choice.seed) return {};
    RewardItemList rewards;
    // Goes through the rewards, not the picked indexes, so an index that is out of range or given
    // twice adds nothing. With 2 picks, {1, 1} finds one reward and is refused below.
    for (std::size_t i = 0; i < choice.rewards.size(); ++i) {
        if (std::ranges::find(picked, i) != picked.end()) rewards.push_back(choice.rewards[i]);
    }
    if (rewards.size() != choice.picks) return {};
    // The chest is used up only after all checks have passed, so a refused choice costs nothing.
    chests.OpenChests(choice.id, 1);
    return Give(choice.id, 1, rewards);
}

// Expects that the caller has already taken the chests out of the save.
ChestOpener::Loot ChestOpener::Give(ChestId id, std::int32_t count, const RewardItemList& rewards) {
    StartCooldown(id);
    std::optional<FuseEvolveCardIdent> newCard;
    // Has to run before the rewards are given, because afterwards the save would contain these
    // cards too. If several are new, the last one counts.
    for (const RewardItem& reward : rewards) {
        const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id);
        if (card && !SavedCards().ContainsCardIdent(*card)) newCard = *card;
    }
    Loot loot{.rewards = RewardsGiver::GiveRewards(rewards)};
    loot.exchanged = ExchangeDuplicates();
    Report(id, count, loot.rewards, newCard);
    return loot;
}

}  // namespace Qarn
