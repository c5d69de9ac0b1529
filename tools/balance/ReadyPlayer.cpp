#include "balance/ReadyPlayer.h"

#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "map/WorldMapData.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {

static void Improve(Card& card, std::int32_t score) {
    while (card.Score() < score && !card.IsMaxed()) {
        if (card.IsFusePossible()) {
            card.SetLevel(card.Level() + 1);
        } else {
            card.SetLevel(Card::MINIMUM_LEVEL);
            card.SetRank(card.Rank() + 1);
        }
    }
}

void CreatePlayer(const std::string& folder, std::int32_t level) {
    constexpr std::int32_t FirstScore = 100, ScoreForALevel = 8;  // of each card
    constexpr std::int32_t Energy = 200, Charges = 20;
    Engine::App app({.playerFolder = folder});
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    GameManager& game = *GameManager::Instance();
    Engine::Await(app, game.LoadPlayer());

    PlayerSaveData& save = *GameManager::PlayerSave();
    save.SetAvatarLevel(level);
    save.AddCurrency(CurrencyType::Energy, Energy, "Test");
    save.AddMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1, Charges);
    for (auto& [ident, lump] : save.GetFuseEvolveCardSaveData().GetAllLumps()) {
        Improve(lump.GetCard(), FirstScore + ScoreForALevel * level);
    }
    for (const auto section : Engine::Enum::Values<TutorialSectionId>()) {
        save.GetTutorialSaveData().AddCompletedTutorialSection(section);
    }
    const GameConfigs::LibCampaign& first = *game.LibraryManager()->CampaignsData().GetAllCampaigns().front();
    WorldProgress& world = save.GetCampaignModeProgress().GetOrCreateCampaignProgress(first.campaignId).worldProgress;
    for (const MapNodeData& node : WorldMapData::Get(first.file).MapNodes()) {
        world.GetOrCreateMapNodeProgress(node.tag).SetStarsEarned(1);
    }
    for (const auto& milestone : first.milestones) world.AddCompletedMilestone(milestone.mapNode);
    Engine::Await(app, game.AccountManager()->StoreAllChanges());
}

}  // namespace Qarn
