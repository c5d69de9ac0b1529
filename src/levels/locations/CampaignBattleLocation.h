/*
 * Declares the campaign's kind of battle location, which combines fixed campaign data with a card
 * pool that changes with the node. SetMapNode has to run before the pool is read, as the pool is
 * worked out there and merely handed out afterwards.
 */
#pragma once

#include "levels/locations/BattleLocation.h"
#include "map/CampaignDifficulty.h"

namespace Qarn {

class FuseEvolveCardLibrary;
namespace GameConfigs {
struct LibCampaign;
}

// A level of a campaign. The player chooses it on the campaign's map.
class CampaignBattleLocation final : public BattleLocation {
public:
    // The campaign, the map and the card library are kept by reference or pointer, so they must
    // outlive the location.
    CampaignBattleLocation(const GameConfigs::LibCampaign& campaign, const Qarn::WorldMapData& map,
                           CampaignDifficulty difficulty, const FuseEvolveCardLibrary& cards);

    const GameConfigs::LibCampaign& Campaign() const { return campaign_; }

    // If the next milestone names cards, only these may be played.
    void SetMapNode(const MapNodeData& node) override;

    BattleLocationType Type() const override { return BattleLocationType::Campaign; }
    LevelDifficulty Difficulty() const override { return difficulty_; }
    std::optional<std::vector<FuseEvolveCardIdent>> CardPoolsOverride() const override { return cardPool_; }
    Engine::OrderedMap<std::string, std::string> CrashReportValues() const override;
    Engine::TextKey MapTitle() const override;
    std::optional<MapGoal> NextGoal() const override;
    std::int32_t EnergyCost() const override;
    std::int32_t ManaNominator() const override;
    std::int32_t ManaDenominator() const override;

protected:
    Qarn::WorldProgress* FindWorldProgress() const override;

private:
    const GameConfigs::LibCampaign& campaign_;
    const FuseEvolveCardLibrary& cards_;
    // Converted once from the campaign's own difficulty type.
    const LevelDifficulty difficulty_;
    // No value before a node is chosen, or if no milestone lies ahead. The level's own cards then
    // apply.
    std::optional<std::vector<FuseEvolveCardIdent>> cardPool_;
};

}  // namespace Qarn
