/*
 * Sets up a game whose campaigns come from generated files and can be given a player who has
 * almost finished them. The constructor writes a map file for each campaign into a temporary
 * folder, which is the content folder of the App, and loads the matching campaign records into the
 * configuration. Play() then replaces the player's save and walks through the campaigns found
 * there. It must run before code that needs a player.
 */
#pragma once

#include <memory>
#include <string>

#include "config/LibCampaignsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/TemporaryFolder.h"

namespace Qarn {

// A game with many campaigns, each with a map of its own and a milestone at every fifth node. Each requires the one
// before.
class Campaigns {
public:
    static constexpr int Maps = 40, NodesPerMap = 30;

    explicit Campaigns(const std::string& name) {
        std::string rows = "levels_path level/forest\n";
        for (int node = 0; node < NodesPerMap; ++node) {
            const std::string tag = std::to_string(node);
            // The tag is joined with 0.5 as text: node 7 lies at 70.5 and node 12 at 120.5, so
            // neighbours are 10 apart.
            rows += "mapnode " + tag + "0.5 96 " + tag + " level 0 2.5 NODE_" + tag + " // forest" + tag + "\n";
            rows += "mapedge " + tag + " " + std::to_string(node + 1) + "\n";
        }
        Json milestones = Json::Array();
        // Gives the nodes 4, 9, 14, 19, 24 and 29, six milestones for each map.
        for (int node = 4; node < NodesPerMap; node += 5) milestones.Append(Json::Object("MapNode", node));
        Json campaigns = Json::Array();
        for (int map = 0; map < Maps; ++map) {
            const std::string id = name + std::to_string(map);
            folder_.Write("map/" + id + ".txt", rows);
            Json required = Json::Array();
            // The first campaign requires nothing, so its list stays empty. With the name
            // "rewards", rewards3 requires rewards2.
            if (map > 0) required.Append(name + std::to_string(map - 1));
            // The milestones are cloned because each campaign needs them again, while the list of
            // requirements is made anew and can be moved. The file is named without its ending.
            campaigns.Append(Json::Object("CampaignID", id, "File", "map/" + id, "Available", true, "Milestones",
                                          milestones.Clone(), "RequiredCampaignIds", std::move(required)));
        }
        Engine::SceneObject::Create().Add<GameManager>().LibraryManager.Build();
        const GameConfigs::LibraryManager& configuration = *GameManager::Instance()->LibraryManager();
        for (const GameConfigs::ConfigFile& file : configuration.Files()) {
            // Only the record of the campaigns is filled; the others stay as they were built.
            if (file.name == GameConfigs::LibraryManager::CAMPAIGNS_DATA_FILE) {
                file.record->Load(Json::Object("Campaigns", Json::Object("NORMAL", std::move(campaigns))));
            }
        }
        all = configuration.CampaignsData().GetAllCampaigns();
    }

    // Gives the game a player who lacks a single star on each map.
    void Play() const {
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
        CampaignModeProgress& progress = GameManager::PlayerSave()->GetCampaignModeProgress();
        for (const GameConfigs::LibCampaign* campaign : all) {
            CampaignProgress& record = progress.GetOrCreateCampaignProgress(campaign->campaignId);
            for (int node = 0; node < NodesPerMap; ++node) {
                // Two stars on the first node and three on the other 29 make 89 of 90, so that no
                // map counts as perfect.
                record.worldProgress.GetOrCreateMapNodeProgress(node).SetStarsEarned(node == 0 ? 2 : 3);
                // Marks all nodes, also those without a milestone, so that no milestone is left to
                // claim.
                record.worldProgress.AddCompletedMilestone(node);
            }
        }
    }

    GameConfigs::LibCampaignsData::Campaigns all;

private:
    // Must stay before app_, which takes its path while being built and is destroyed first.
    Engine::TemporaryFolder folder_;
    Engine::App app_{{.contentFolder = folder_.Path()}};
};

}  // namespace Qarn
