#include "levels/locations/CampaignBattleLocation.h"

#include <algorithm>
#include <array>
#include <utility>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibCampaignsData.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

namespace {

LevelDifficulty LevelDifficultyOf(CampaignDifficulty difficulty) {
    switch (difficulty) {
        case CampaignDifficulty::HARD:
            return LevelDifficulty::Hard;
        case CampaignDifficulty::VORREL:
            return LevelDifficulty::Vorrel;
        case CampaignDifficulty::NIGHTMARE:
            return LevelDifficulty::Nightmare;
        default:
            return LevelDifficulty::Normal;
    }
}

// The rarities at which the cards of a campaign may be played.
std::array<CardRarity, 2> RaritiesOf(CampaignDifficulty difficulty) {
    switch (difficulty) {
        case CampaignDifficulty::NORMAL:
            return {CardRarity::COMMON, CardRarity::UNCOMMON};
        case CampaignDifficulty::HARD:
            return {CardRarity::UNCOMMON, CardRarity::RARE};
        default:
            return {CardRarity::RARE, CardRarity::EPIC};
    }
}

}  // namespace

CampaignBattleLocation::CampaignBattleLocation(const GameConfigs::LibCampaign& campaign, CampaignDifficulty difficulty,
                                               std::string levelsPath, std::int32_t energyCost,
                                               const FuseEvolveCardLibrary& cards)
    : campaign_(campaign),
      cards_(cards),
      difficulty_(LevelDifficultyOf(difficulty)),
      levelsPath_(std::move(levelsPath)),
      energyCost_(energyCost) {}

void CampaignBattleLocation::SetMapNode(std::int32_t tag, const std::string& levelFileName) {
    levelFilePath_ = levelsPath_ + '/' + levelFileName;
    mapNodeTag_ = tag;
    const auto milestone =
        std::ranges::find_if(campaign_.milestones, [&](const auto& each) { return each.mapNode >= tag; });
    if (milestone == campaign_.milestones.end()) return;
    cardPool_.emplace();
    for (const CardBaseId baseId : milestone->cardPool) {
        for (const CardRarity rarity : RaritiesOf(campaign_.difficulty)) {
            if (cards_.GetCardDescriptor({baseId, rarity})) cardPool_->push_back({baseId, rarity});
        }
    }
}

Engine::OrderedMap<std::string, std::string> CampaignBattleLocation::CrashReportValues() const {
    auto values = BattleLocation::CrashReportValues();
    values.Add("CampaignBattleLocationCampaignId", campaign_.campaignId);
    values.Add("CampaignBattleLocationCampaignDifficulty", std::string(Engine::Enum::Name(difficulty_)));
    return values;
}

MapNodeProgress* CampaignBattleLocation::GetMapNodeProgress() const {
    return &GameManager::PlayerSave()
                ->GetCampaignModeProgress()
                .GetOrCreateCampaignProgress(campaign_.campaignId)
                .worldProgress.GetOrCreateMapNodeProgress(mapNodeTag_);
}

std::int32_t CampaignBattleLocation::ManaNominator() const {
    return difficulty_ == LevelDifficulty::Hard ? Constants::Mana::HARD_CAMPAIGN_MANA_NOMINATOR
                                                : Constants::Mana::DEFAULT_MANA_NOMINATOR;
}

std::int32_t CampaignBattleLocation::ManaDenominator() const {
    return difficulty_ == LevelDifficulty::Hard ? Constants::Mana::HARD_CAMPAIGN_MANA_DENOMINATOR
                                                : Constants::Mana::DEFAULT_MANA_DENOMINATOR;
}

}  // namespace Qarn
