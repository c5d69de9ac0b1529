/*
 * Turns the time a player lasts in a clan quest battle into rewards, and describes the battle to
 * the rest of the game. SecondsPlayed reads the current fight, so the rewards, gold and experience
 * depend on the moment of the call. The setup and the quest state are fixed in the constructor and
 * only read afterwards; MarkAsPlayed writes to the player's save instead.
 */
#include "battle/ClanQuestsBattleLocation.h"

#include <algorithm>
#include <utility>

#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "clans/ClanConstants.h"
#include "engine/base/Numbers.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

// Adds perSecond for each second played to base, up to most. With 100, 50 and 0.5, 60 seconds give
// 130 and 200 seconds give 150.
static std::int32_t Earned(std::int32_t base, std::int32_t most, float perSecond) {
    const float earned = ClanQuestsBattleLocation::SecondsPlayed() * perSecond;
    // std::clamp needs a lower bound that isn't above the upper one, so a negative most counts as
    // 0.
    return base + std::clamp(Engine::ToInt(earned), 0, std::max(most, 0));
}

// The base class is initialised first and reads the level's fileKey before setup is moved into
// setup_. With an arenaIndex out of range, at() throws; a negative one becomes a huge size_t and
// throws as well.
ClanQuestsBattleLocation::ClanQuestsBattleLocation(Qarn::ClanQuestsSetup setup,
                                                   std::shared_ptr<const ClanQuests> quests, std::int32_t arenaIndex)
    : BattleLocation(setup.levels.at(static_cast<std::size_t>(arenaIndex)).fileKey),
      setup_(std::move(setup)),
      quests_(std::move(quests)),
      arenaIndex_(arenaIndex) {}

std::vector<BattleDeckAutoPickCard> ClanQuestsBattleLocation::QuestCards() const {
    std::vector<BattleDeckAutoPickCard> cards;
    const ClanQuestsBoard done = quests_->GetSumBoardState();
    setup_.board.Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
        const ClanQuestsSetupQuest& quest = *slot.quest;
        // Leaves out tasks that name no card and those the clan has already completed.
        if (quest.cardBaseId == CardBaseId::UNDEFINED || done.GetValueForRow(row, index) >= quest.total) return;
        cards.push_back({.cardIdent = {quest.cardBaseId, quest.cardRarity},
                         .unitKey = quest.unitKey.empty() ? std::nullopt : std::optional(quest.unitKey),
                         .targetFaction = quest.factionType});
    });
    return cards;
}

float ClanQuestsBattleLocation::SecondsPlayed() {
    const FightController& fight = *FightController::Instance();
    // Before the start no time counts, so Earned gives just the base.
    if (!fight.BattleStarted()) return 0;
    return fight.BattleTimer().BattleTimeFromStart() + fight.WaveController().AccumulatedCallEarlyTime();
}

void ClanQuestsBattleLocation::MarkAsPlayed() const {
    ClanQuestSaveData& save = PlayerSave().GetClanSaveData().GetClanQuestSaveData();
    save.SetShift(setup_.shift);
    // Sets this arena's bit and keeps the others: for arena 2, a mask of 1 becomes 1 | 4 = 5.
    save.SetArenaMask(save.ArenaMask() | 1u << arenaIndex_);
}

std::optional<BandSetupLevelData> ClanQuestsBattleLocation::BandSetupOverride() const {
    return Arena().bandSetup ? std::optional(*Arena().bandSetup) : std::nullopt;
}

Engine::OrderedMap<std::string, std::string> ClanQuestsBattleLocation::CrashReportValues() const {
    auto values = BattleLocation::CrashReportValues();
    values.Add("ClanQuestsBattleLocationConfiguration", std::to_string(setup_.address.configuration));
    values.Add("ClanQuestsBattleLocationSeason", std::to_string(setup_.address.season));
    values.Add("ClanQuestsBattleLocationStage", std::to_string(setup_.address.stage));
    return values;
}

std::int32_t ClanQuestsBattleLocation::EnergyCost() const { return Constants::ClanQuests::CLAN_QUEST_ENERGY_COST; }

RewardItemList ClanQuestsBattleLocation::GetLevelRewards(const LevelData&) const {
    RewardItemList rewards;
    if (auto reward = GetCurrentLevelReward(SecondsPlayed())) rewards.push_back(std::move(*reward));
    // Credits depend on the avatar's level, not on the time. The type needs Qarn:: because the
    // member function ClanQuestsSetup hides it in this class.
    const std::int32_t credits = Qarn::ClanQuestsSetup::GetCredits(AvatarLevel());
    if (credits > 0) rewards.push_back({RewardItemType::CLAN_QUESTS_CREDITS, credits, {}});
    return rewards;
}

std::int32_t ClanQuestsBattleLocation::GetRewardAvatarExperience(const LevelData&) const {
    return Earned(setup_.avatarXpBase, setup_.avatarXpVar, setup_.avatarXpPerSecond);
}

std::int32_t ClanQuestsBattleLocation::GetRewardGold(const LevelData&) const {
    return Earned(setup_.goldBase, setup_.goldVar, setup_.goldPerSecond);
}

}  // namespace Qarn
