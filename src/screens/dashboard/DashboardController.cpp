/*
 * Runs the home screen's campaign map, from choosing a level to starting its battle. The first
 * ShowMenu creates an object for each level; every ShowMenu then chooses a level and redraws.
 * IsOpen derives what can be played from the stars in the save, and Choose and ShowLevels rely on
 * it. Fight turns the chosen level into a battle.
 */
#include "screens/dashboard/DashboardController.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <string>

#include "audio/AudioManager.h"
#include "battle/states/BattleRecord.h"
#include "battle/states/BattleStateManager.h"
#include "combat/units/UnitType.h"
#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/CampaignBattleLocation.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shop/offers/SpecialOffersManager.h"
#include "ui/kit/StarsGroup.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Button, Engine::Image, Engine::Label, Engine::SceneObject;

ENGINE_COMPONENT(DashboardController);

void DashboardController::CreateLevels() {
    campaign_ = GameManager::Instance()
                    ->LibraryManager()
                    ->CampaignsData()
                    .GetCampaignsWithDifficulty(CampaignDifficulty::NORMAL)
                    .front();
    // chosen_ and the click handlers point into this map's nodes, so they must stay in place as
    // long as the screen exists.
    map_ = &WorldMapData::Get(campaign_->file);
    Part<Label>("Campaign").SetKey({campaign_->campaignTitle});
    Part<Label>("EnergyCost/Number").SetText(fmt::format("{}", map_->EnergyCost()));
    for (const MapNodeData& node : map_->MapNodes()) {
        // ShowLevels skips the same nodes and pairs the rest with these objects by position, so
        // both loops must keep the same filter and order.
        if (node.type != MapNodeType::LEVEL) continue;
        SceneObject& object = Instantiate(nodePrefab_, nodesParent_.Get());
        object.SetName(node.levelFileName);
        object.GetInChildren<Button>()->Clicked.Add(this, [this, &node] { Choose(node); });
    }
}

// The first battle that the player can play and hasn't won is chosen already.
void DashboardController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    if (!campaign_) CreateLevels();
    // Each open level replaces the one before, and the loop ends at the first without stars. If
    // the open levels have 3, 2 and 0 stars, the third is chosen; if all are won, the last one
    // stays chosen.
    for (const MapNodeData& node : map_->MapNodes()) {
        if (!IsOpen(node)) continue;
        chosen_ = &node;
        if (StarsAt(node.tag) == 0) break;
    }
    ShowLevels();
    SpecialOffersManager& offers = *GameManager::Instance()->SpecialOffersManager();
    offers.TryGenerateChurningOffer();
    offers.TryGenerateMaterialOffer();
}

void DashboardController::HandleEscKey() { UI::OpenAppExitPopup(); }

// Returns 0 for a campaign or level without progress as well, so 0 means not won.
std::int32_t DashboardController::StarsAt(std::int32_t tag) const {
    const CampaignProgress* campaign =
        GameManager::PlayerSave()->GetCampaignModeProgress().GetCampaignProgress(campaign_->campaignId);
    const MapNodeProgress* node = campaign ? campaign->worldProgress.GetMapNodeProgress(tag) : nullptr;
    return node ? node->StarsEarned() : 0;
}

// A level is open if it is the root, has been won, or is joined by a road to a won level. Roads
// count both ways: with stars at 1, a road stored as 1 to 2 or as 2 to 1 opens level 2.
bool DashboardController::IsOpen(const MapNodeData& node) const {
    return node.type == MapNodeType::LEVEL && (node.tag == map_->RootMapNodeTag() || StarsAt(node.tag) > 0 ||
                                               std::ranges::any_of(map_->MapEdges(), [&](const MapEdgeData& road) {
                                                   return (road.fromTag == node.tag && StarsAt(road.toTag) > 0) ||
                                                          (road.toTag == node.tag && StarsAt(road.fromTag) > 0);
                                               }));
}

void DashboardController::Choose(const MapNodeData& node) {
    // Closed levels keep their buttons clickable; a click just buzzes and leaves the choice as it
    // was.
    if (!IsOpen(node)) {
        GameManager::Instance()->AudioManager()->PlaySfx(SFX::BUZZ);
        return;
    }
    chosen_ = &node;
    ShowLevels();
}

// Needs a chosen level, since the title at the end is read from it. ShowMenu chooses one before
// the first call.
void DashboardController::ShowLevels() {
    std::size_t i = 0;
    for (const MapNodeData& node : map_->MapNodes()) {
        if (node.type != MapNodeType::LEVEL) continue;
        // After this line i is the level's number, counted from 1. Bosses count too, though they
        // show a skull: with a boss in third place, the map reads 1, 2, skull, 4.
        const SceneObject& object = *nodesParent_->Children().at(i++);
        const SceneObject& button = *object.Find("Node");
        const std::int32_t stars = StarsAt(node.tag);
        const bool isOpen = IsOpen(node), isBoss = node.HasFlag(MapNodeFlag::MAPNODE_BIT_BOSS);
        // The first match wins: a closed boss is grey, and a boss stays red after it has been won.
        const char* color = !isOpen ? "grey" : isBoss ? "red" : stars > 0 ? "blue" : "green";
        button.Require<Image>().SetSprite(Engine::Sprite::Find(fmt::format("map/map_node_{}", color)));
        button.Find("Number")->SetActive(isOpen && !isBoss);
        button.Find("Number")->Require<Label>().SetText(fmt::format("{}", i));
        button.Find("Icon")->SetActive(!isOpen || isBoss);
        // Matters for closed levels and bosses, as the icon is hidden on the others.
        button.Find("Icon")->Require<Image>().SetSprite(Engine::Sprite::Find(isOpen ? "ui/skull" : "ui/lock"));
        button.Find("Stars")->SetActive(isOpen);
        button.Find("Stars")->Require<UI::StarsGroup>().SetStar(stars);
        // Compares addresses, which works because chosen_ points to a node of this same map.
        object.Find("Chosen")->SetActive(&node == chosen_);
    }
    const auto level = LevelDataLoader::LoadLevel(*LocationOf(*chosen_), LevelDataLoadMode::LevelPreparationPopup);
    Part<Label>("Level").SetKey({level->TitleKey()});
}

std::shared_ptr<const BattleLocation> DashboardController::LocationOf(const MapNodeData& node) const {
    auto location =
        std::make_shared<CampaignBattleLocation>(*campaign_, campaign_->difficulty, map_->LevelsPath(),
                                                 map_->EnergyCost(), *GameManager::Instance()->FuseEvolveCardLibrary());
    location->SetMapNode(node.tag, node.levelFileName);
    return location;
}

void DashboardController::Fight() {
    auto battle = std::make_shared<BattleGameStateData>();
    // Set first, because the energy check below reads the location.
    battle->battleLocation = LocationOf(*chosen_);
    // On false, no battle starts. Fight itself is handed over as the callback, and a new call
    // builds the battle data afresh from the level chosen then.
    if (!BattleRecord::CheckEnergy(*battle->battleLocation, {this, &DashboardController::Fight})) return;
    battle->avatar = std::make_shared<UnitType>(GameManager::PlayerSave()->GetAvatarSaveData().GetAvatarUnitType());
    battle->seed = Engine::Chance::Range(0, 1'000'000);
    GameManager::Instance()->ChangeGameState(GameStateId::Battle, std::move(battle));
}

void DashboardController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f("nodePrefab", nodePrefab_)("nodesParent", nodesParent_);
    // Registered by name, as no click handler for it is added in the code here.
    f.Operation("Fight", &DashboardController::Fight);
}

}  // namespace Qarn
