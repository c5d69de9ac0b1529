#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/deck/BattleDeckAutoPickMechanism.h"
#include "clans/ClanQuests.h"
#include "levels/locations/BattleLocation.h"

namespace Qarn {

// A battle for the clan's quests, in one of the player's arenas. It ends when the player has no lives left: the longer
// it lasts, the more it brings. Each arena can be played once before there are new ones.
class ClanQuestsBattleLocation final : public BattleLocation {
public:
    ClanQuestsBattleLocation(Qarn::ClanQuestsSetup setup, std::shared_ptr<const ClanQuests> quests,
                             std::int32_t arenaIndex);

    // The board for which the battle counts, and the arenas of the player.
    const Qarn::ClanQuestsSetup& ClanQuestsSetup() const { return setup_; }
    std::int32_t ClanQuestsArenaIndex() const { return arenaIndex_; }
    // What the clan had done when the player went to battle.
    const ClanQuests& ClanQuestsState() const { return *quests_; }
    // The cards that open tasks ask for, for decks that the game picks.
    std::vector<BattleDeckAutoPickCard> QuestCards() const;

    // Remembers in the save that the player has fought in this arena.
    void MarkAsPlayed() const;
    // How long the player has lasted in the battle. Waves that were called early count as if that time had passed.
    static float SecondsPlayed();
    // What a battle of so many seconds brings, besides gold and experience.
    std::optional<RewardItem> GetCurrentLevelReward(float battleTime) const { return Arena().GetReward(battleTime); }

    BattleLocationType Type() const override { return BattleLocationType::ClanQuests; }
    LevelDifficulty Difficulty() const override { return LevelDifficulty::Normal; }
    std::optional<AffinityFactors> AffinityFactorsOverride() const override { return Arena().affinityFactors; }
    std::optional<BandSetupLevelData> BandSetupOverride() const override;
    Engine::OrderedMap<std::string, std::string> CrashReportValues() const override;

    CurrencyType EntryCurrency() const override { return CurrencyType::BattleTicket; }
    std::int32_t EnergyCost() const override;
    Qarn::StarType StarType() const override { return Qarn::StarType::ClanQuests; }
    // These count the battle that is being played.
    RewardItemList GetLevelRewards(const LevelData& level) const override;
    std::int32_t GetRewardAvatarExperience(const LevelData& level) const override;
    std::int32_t GetRewardGold(const LevelData& level) const override;

private:
    const ClanQuestsSetupLevel& Arena() const { return setup_.levels.at(static_cast<std::size_t>(arenaIndex_)); }

    const Qarn::ClanQuestsSetup setup_;
    const std::shared_ptr<const ClanQuests> quests_;
    const std::int32_t arenaIndex_;
};

}  // namespace Qarn
