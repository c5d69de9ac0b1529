/*
 * Turns completed tasks, rows and boards into rewards for the player. The work has two halves: the
 * Mark functions check what is complete and unclaimed, record the claim in the save and return the
 * setup's rewards, and the public functions then hand these out or put them into the inbox.
 * Evaluations are built anew for each check, so a claim made a moment ago already counts.
 */
#include "clans/ClanQuestsRewards.h"

#include <fmt/format.h>

#include <optional>
#include <utility>

#include "cards/rewards/RewardsGiver.h"
#include "clans/ClanQuestsEvaluation.h"
#include "clans/ClanQuestsManager.h"
#include "engine/base/Random.h"
#include "inbox/InboxManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

namespace {

const ClanQuestsSetupData& Setup() { return GameManager::Instance()->ClanQuestsManager()->SetupData(); }
ClanQuestSaveData& Save() { return PlayerSave().GetClanSaveData().GetClanQuestSaveData(); }

// A row or task can be without a reward.
RewardItemList ListOf(const RewardItem* reward) { return reward ? RewardItemList{*reward} : RewardItemList(); }

}  // namespace

bool ClanQuestsRewards::CanClaim(const ClanQuests& quests) {
    // A player whom the board doesn't list gets nothing, and neither does one whose save is in
    // another season.
    return AccountManager::CanChangePlayerSave() && quests.GetSelf() && Save().ActiveSeason() == quests.address.season;
}

bool ClanQuestsRewards::HasRewardsToClaim(const ClanQuests& quests) {
    return CanClaim(quests) && ClanQuestsEvaluation(quests).CanClaim();
}

RewardItemList ClanQuestsRewards::MarkRow(const ClanQuests& quests, std::size_t row, std::size_t slot) {
    const auto board = Setup().GetBoardByAddress(quests.address);
    const ClanQuestsEvaluation evaluation(quests);
    // The evaluation answers false for a row or slot that it doesn't have, so such indices end
    // here, before the claim is stored.
    if (!board || !CanClaim(quests) || !evaluation.IsSlotComplete(row, slot) || evaluation.IsSlotClaimed(row, slot)) {
        return {};
    }
    PlayerLogEntries::Add({.command = "ClanQuestClaimRow", .target1 = fmt::format("{}_{}", row, slot)});
    // The claim is stored even if the task has no reward, and then the returned list is empty.
    Save().ClaimStage(quests.address.stage, static_cast<std::int32_t>(row), static_cast<std::int32_t>(slot));
    return ListOf(board->GetSlot(row, slot)->reward);
}

RewardItemList ClanQuestsRewards::MarkBannerRow(const ClanQuests& quests, std::size_t row) {
    const auto board = Setup().GetBoardByAddress(quests.address);
    const ClanQuestsEvaluation evaluation(quests);
    if (!board || !CanClaim(quests) || !evaluation.IsRowComplete(row) || evaluation.IsRowClaimed(row)) return {};
    const auto index = static_cast<std::int32_t>(row);
    PlayerLogEntries::Add({.command = "ClanQuestClaimBannerRow", .amount = index});
    // Without a slot, the claim is for the row itself, apart from those for its tasks.
    Save().ClaimStage(quests.address.stage, index);
    return ListOf(board->rows[row].reward);
}

RewardItemList ClanQuestsRewards::MarkAll(const ClanQuests& quests) {
    const auto board = Setup().GetBoardByAddress(quests.address);
    if (!board || !HasRewardsToClaim(quests)) return {};
    PlayerLogEntries::Add({.command = "ClanQuestClaimAll"});
    RewardItemList all;
    const auto append = [&](const RewardItemList& more) { all.insert(all.end(), more.begin(), more.end()); };
    // Each call checks its own row or task again and returns an empty list for what is incomplete
    // or claimed, so no filter is needed here. The reward for the whole board isn't included;
    // MarkLeagueReward handles it.
    for (std::size_t row = 0; row < board->rows.size(); ++row) {
        append(MarkBannerRow(quests, row));
        for (std::size_t slot = 0; slot < board->rows[row].slots.size(); ++slot) append(MarkRow(quests, row, slot));
    }
    return all;
}

std::optional<RewardItemList> ClanQuestsRewards::MarkLeagueReward(const ClanQuests& quests) {
    const auto board = Setup().GetBoardByAddress(quests.address);
    if (!board || !CanClaim(quests) || !ClanQuestsEvaluation(quests).GetBoard().CanClaim()) return {};
    const std::int64_t stage = quests.address.stage;
    // Stored before the season is checked, so a reward that has lapsed is also marked and isn't
    // offered again.
    Save().ClaimStage(stage);
    // In a new season, the clan is in the first league again.
    const ClanQuestsHeader* active = GameManager::Instance()->ClanQuestsManager()->ActiveHeader();
    if (active && active->address.season != quests.address.season) return {};
    PlayerLogEntries::Add({.command = "ClanQuestClaimLeagueReward", .amount = static_cast<std::int32_t>(stage)});
    // A complete board without rewards gives an empty list, which differs from none:
    // ClaimLeagueReward still reports the promotion.
    return board->rewards;
}

RewardItemList ClanQuestsRewards::ClaimRow(const ClanQuests& quests, std::size_t row, std::size_t slot) {
    // Spans both marking and giving, as in the functions below.
    const GlobalNotifier::Hold hold;
    return RewardsGiver::GiveRewards(MarkRow(quests, row, slot));
}

RewardItemList ClanQuestsRewards::ClaimBannerRow(const ClanQuests& quests, std::size_t row) {
    const GlobalNotifier::Hold hold;
    return RewardsGiver::GiveRewards(MarkBannerRow(quests, row));
}

RewardItemList ClanQuestsRewards::ClaimAll(const ClanQuests& quests) {
    const GlobalNotifier::Hold hold;
    return RewardsGiver::GiveRewards(MarkAll(quests));
}

std::optional<ClanQuestsRewards::Promotion> ClanQuestsRewards::ClaimLeagueReward(const ClanQuests& quests) {
    const GlobalNotifier::Hold hold;
    const auto rewards = MarkLeagueReward(quests);
    if (!rewards) return {};
    // Season 2 and stage 3 give the seed 3 + 2 * 31 = 65 for each member.
    Engine::Random random(quests.address.GetSeed());  // all members get the same
    ClanQuestsAddress next = quests.address;
    ++next.stage;
    // The league stops at the last one: with 5 leagues, finishing stage 7 leads to league 5 again.
    return Promotion{RewardsGiver::GiveRewards(*rewards, random), Setup().GetLeagueForAddress(next)};
}

void ClanQuestsRewards::SendToInbox(const ClanQuests& quests) {
    const GlobalNotifier::Hold hold;
    RewardItemList all;
    // Rewards are drawn now, so the message holds fixed items. A draw without a result is left
    // out.
    for (const RewardItem& reward : MarkAll(quests)) {
        if (const auto drawn = RewardsGiver::Draw(reward)) all.Add(*drawn);
    }
    // The same seed as in ClaimLeagueReward. One generator serves the whole list, so the draws
    // depend on the order of the rewards.
    Engine::Random random(quests.address.GetSeed());
    for (const RewardItem& reward : MarkLeagueReward(quests).value_or(RewardItemList())) {
        if (const auto drawn = RewardsGiver::Draw(reward, random)) all.Add(*drawn);
    }
    // No message is sent if nothing was left to claim, so a repeated call for the same board adds
    // none.
    if (!all.empty()) InboxManager::AddMessage("INBOX_MESSAGE_CLAN_QUESTS", std::move(all));
}

}  // namespace Qarn
