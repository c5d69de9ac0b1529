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
    // `levelsPath` is the folder with the levels of the map, and `energyCost` what each of them costs.
    CampaignBattleLocation(const GameConfigs::LibCampaign& campaign, CampaignDifficulty difficulty,
                           std::string levelsPath, std::int32_t energyCost, const FuseEvolveCardLibrary& cards);

    // Chooses a level by the tag of its node on the map. If the next milestone names cards, only these may be played.
    void SetMapNode(std::int32_t tag, const std::string& levelFileName);

    BattleLocationType Type() const override { return BattleLocationType::Campaign; }
    const std::string& LevelFilePath() const override { return levelFilePath_; }
    LevelDifficulty Difficulty() const override { return difficulty_; }
    std::optional<std::vector<FuseEvolveCardIdent>> CardPoolsOverride() const override { return cardPool_; }
    Engine::OrderedMap<std::string, std::string> CrashReportValues() const override;
    MapNodeProgress* GetMapNodeProgress() const override;
    std::int32_t EnergyCost() const override { return energyCost_; }
    std::int32_t ManaNominator() const override;
    std::int32_t ManaDenominator() const override;

private:
    const GameConfigs::LibCampaign& campaign_;
    const FuseEvolveCardLibrary& cards_;
    const LevelDifficulty difficulty_;
    const std::string levelsPath_;
    const std::int32_t energyCost_;
    std::string levelFilePath_;
    std::int32_t mapNodeTag_ = 0;
    std::optional<std::vector<FuseEvolveCardIdent>> cardPool_;
};

}  // namespace Qarn
