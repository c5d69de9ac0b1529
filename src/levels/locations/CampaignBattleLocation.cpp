/*
 * Plays the levels of a campaign map, with progress kept in the save under the campaign's id.
 * Choosing a node also decides which cards are allowed, by way of the milestone that the node
 * leads to. The difficulty is fixed at construction and selects the mana ratio.
 */
#include "levels/locations/CampaignBattleLocation.h"

#include <algorithm>

#include "config/LibCampaignsData.h"
#include "levels/locations/CardPools.h"
#include "levels/locations/LevelDifficultyOf.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

CampaignBattleLocation::CampaignBattleLocation(const GameConfigs::LibCampaign& campaign, const Qarn::WorldMapData& map,
                                               CampaignDifficulty difficulty, const FuseEvolveCardLibrary& cards)
    : BattleLocation(map), campaign_(campaign), cards_(cards), difficulty_(LevelDifficultyOf(difficulty)) {}

void CampaignBattleLocation::SetMapNode(const MapNodeData& node) {
    BattleLocation::SetMapNode(node);
    // Takes the first milestone in the list at or after the node. With milestones at nodes 5 and
    // 10, node 5 belongs to the first and node 6 to the second. This relies on the list being
    // sorted by node.
    const auto milestone =
        std::ranges::find_if(campaign_.milestones, [&](const auto& each) { return each.mapNode >= node.tag; });
    // Clears the pool of the node chosen before, which would otherwise still apply to nodes behind
    // the last milestone.
    cardPool_.reset();
    if (milestone == campaign_.milestones.end()) return;
    cardPool_ = SelectCardPool(milestone->cardPool, campaign_.difficulty, cards_);
}

Engine::OrderedMap<std::string, std::string> CampaignBattleLocation::CrashReportValues() const {
    auto values = BattleLocation::CrashReportValues();
    values.Add("CampaignBattleLocationCampaignId", campaign_.campaignId);
    values.Add("CampaignBattleLocationCampaignDifficulty", std::string(Engine::Enum::Name(difficulty_)));
    return values;
}

WorldProgress* CampaignBattleLocation::FindWorldProgress() const {
    // Creates the entry if the campaign is new to the player, so the result is not null, and stars
    // go into the save from the first battle on.
    return &PlayerSave().GetCampaignModeProgress().GetOrCreateCampaignProgress(campaign_.campaignId).worldProgress;
}

Engine::TextKey CampaignBattleLocation::MapTitle() const { return {campaign_.campaignTitle}; }

std::optional<MapGoal> CampaignBattleLocation::NextGoal() const {
    // Both pointers can be followed without a check, because the constructor demands a map.
    return MapGoal::Next(*WorldMapData(), *WorldProgress(), campaign_.milestones, campaign_.rewardPerfect);
}

std::int32_t CampaignBattleLocation::EnergyCost() const { return WorldMapData()->EnergyCost(); }

std::int32_t CampaignBattleLocation::ManaNominator() const {
    // ManaDenominator must test the same condition, since the two numbers form one ratio.
    return difficulty_ == LevelDifficulty::Hard ? Constants::Mana::HARD_CAMPAIGN_MANA_NOMINATOR
                                                : Constants::Mana::DEFAULT_MANA_NOMINATOR;
}

std::int32_t CampaignBattleLocation::ManaDenominator() const {
    return difficulty_ == LevelDifficulty::Hard ? Constants::Mana::HARD_CAMPAIGN_MANA_DENOMINATOR
                                                : Constants::Mana::DEFAULT_MANA_DENOMINATOR;
}

}  // namespace Qarn
