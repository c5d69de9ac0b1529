#include "clans/ClanQuestsRewards.h"

#include <fmt/format.h>

#include <algorithm>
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
RewardItemList Give(const RewardItem* reward) {
    return reward ? RewardsGiver::GiveRewards(RewardItemList{*reward}) : RewardItemList();
}

void Append(RewardItemList& all, const RewardItemList& more) { all.insert(all.end(), more.begin(), more.end()); }

// In a new season, the clan is in the first league again.
bool IsSeasonOver(const ClanQuests& quests) {
    const ClanQuestsHeader* active = GameManager::Instance()->ClanQuestsManager()->ActiveHeader();
    return active && active->address.season != quests.address.season;
}

}  // namespace

bool ClanQuestsRewards::CanClaim(const ClanQuests& quests) {
    return AccountManager::CanChangePlayerSave() && quests.GetSelf() && Save().ActiveSeason() == quests.address.season;
}

bool ClanQuestsRewards::HasRewardsToClaim(const ClanQuests& quests) {
    return CanClaim(quests) && ClanQuestsEvaluation(quests).CanClaim();
}

RewardItemList ClanQuestsRewards::ClaimRow(const ClanQuests& quests, std::size_t row, std::size_t slot) {
    const auto board = Setup().GetBoardByAddress(quests.address);
    const ClanQuestsEvaluation evaluation(quests);
    if (!board || !CanClaim(quests) || !evaluation.IsSlotComplete(row, slot) || evaluation.IsSlotClaimed(row, slot)) {
        return {};
    }
    const GlobalNotifier::Hold hold;
    PlayerLogEntries::Add({.command = "ClanQuestClaimRow", .target1 = fmt::format("{}_{}", row, slot)});
    Save().ClaimStage(quests.address.stage, static_cast<std::int32_t>(row), static_cast<std::int32_t>(slot));
    return Give(board->GetSlot(row, slot)->reward);
}

RewardItemList ClanQuestsRewards::ClaimBannerRow(const ClanQuests& quests, std::size_t row) {
    const auto board = Setup().GetBoardByAddress(quests.address);
    const ClanQuestsEvaluation evaluation(quests);
    if (!board || !CanClaim(quests) || !evaluation.IsRowComplete(row) || evaluation.IsRowClaimed(row)) return {};
    const GlobalNotifier::Hold hold;
    const auto index = static_cast<std::int32_t>(row);
    PlayerLogEntries::Add({.command = "ClanQuestClaimBannerRow", .amount = index});
    Save().ClaimStage(quests.address.stage, index);
    return Give(board->rows[row].reward);
}

RewardItemList ClanQuestsRewards::ClaimAll(const ClanQuests& quests) {
    const auto board = Setup().GetBoardByAddress(quests.address);
    if (!board || !HasRewardsToClaim(quests)) return {};
    const GlobalNotifier::Hold hold;
    PlayerLogEntries::Add({.command = "ClanQuestClaimAll"});
    RewardItemList all;
    for (std::size_t row = 0; row < board->rows.size(); ++row) {
        Append(all, ClaimBannerRow(quests, row));
        for (std::size_t slot = 0; slot < board->rows[row].slots.size(); ++slot) {
            Append(all, ClaimRow(quests, row, slot));
        }
    }
    return all;
}

std::optional<ClanQuestsRewards::Promotion> ClanQuestsRewards::ClaimLeagueReward(const ClanQuests& quests) {
    const auto board = Setup().GetBoardByAddress(quests.address);
    const ClanQuestsEvaluation evaluation(quests);
    if (!board || !CanClaim(quests) || !evaluation.GetBoard().CanClaim()) return {};
    const GlobalNotifier::Hold hold;
    const std::int64_t stage = quests.address.stage;
    Save().ClaimStage(stage);
    if (IsSeasonOver(quests)) return {};
    PlayerLogEntries::Add({.command = "ClanQuestClaimLeagueReward", .amount = static_cast<std::int32_t>(stage)});
    // All members get the same.
    Engine::Random random(quests.address.GetSeed());
    ClanQuestsAddress next = quests.address;
    ++next.stage;
    return Promotion{RewardsGiver::GiveRewards(board->rewards, random), Setup().GetLeagueForAddress(next)};
}

void ClanQuestsRewards::SendToInbox(const ClanQuests& quests) {
    const auto board = Setup().GetBoardByAddress(quests.address);
    if (!board || !HasRewardsToClaim(quests)) return;
    const GlobalNotifier::Hold hold;
    PlayerLogEntries::Add({.command = "ClanQuestClaimAll"});
    const ClanQuestsEvaluation evaluation(quests);
    const std::int64_t stage = quests.address.stage;
    RewardItemList all;
    const auto add = [&](const std::optional<RewardItem>& drawn) {
        if (!drawn) return;
        const auto same = std::ranges::find_if(
            all, [&](const RewardItem& other) { return other.type == drawn->type && other.id == drawn->id; });
        same == all.end() ? all.push_back(*drawn) : void(same->count += drawn->count);
    };
    board->Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
        if (!evaluation.IsSlotComplete(row, index) || evaluation.IsSlotClaimed(row, index)) return;
        Save().ClaimStage(stage, static_cast<std::int32_t>(row), static_cast<std::int32_t>(index));
        if (slot.reward) add(RewardsGiver::Draw(*slot.reward));
    });
    for (std::size_t row = 0; row < board->rows.size(); ++row) {
        if (!evaluation.IsRowComplete(row) || evaluation.IsRowClaimed(row)) continue;
        Save().ClaimStage(stage, static_cast<std::int32_t>(row));
        if (board->rows[row].reward) add(RewardsGiver::Draw(*board->rows[row].reward));
    }
    if (evaluation.GetBoard().CanClaim()) {
        Save().ClaimStage(stage);
        Engine::Random random(quests.address.GetSeed());
        for (const RewardItem& reward : IsSeasonOver(quests) ? RewardItemList() : board->rewards) {
            add(RewardsGiver::Draw(reward, random));
        }
    }
    if (!all.empty()) InboxManager::AddMessage("INBOX_MESSAGE_CLAN_QUESTS", std::move(all));
}

}  // namespace Qarn
