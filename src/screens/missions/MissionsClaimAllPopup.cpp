/*
 * Completes missions and lists their results in a popup. The missions are already completed and
 * the rows drawn when the popup opens, so closing it doesn't undo or delay anything.
 */
#include "screens/missions/MissionsClaimAllPopup.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "quests/MissionsManager.h"
#include "screens/missions/MissionsGenericTitle.h"
#include "shell/Game.h"
#include "ui/PopupManager.h"
#include "ui/kit/FitWindow.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(MissionsClaimAllPopup);

static void DrawRow(Engine::SceneObject& row, const MissionsManager::Conclusion& conclusion) {
    // Looks names up within this row, since every row has parts of the same names.
    const auto part = [&](const char* name) -> Engine::SceneObject& { return row.Part(name); };
    part("Title").Require<Engine::Label>().SetKey({MissionsGenericTitle::GetKey(conclusion.rewards)});
    part("SuccessRate").Require<Engine::Label>().SetKey({"UI_MISSIONSLAYER_SUCCESS_RATE"}, {conclusion.successRate});
    part("Result").Require<Engine::Image>().SetSprite(
        Engine::Sprite::Find(conclusion.isSuccess ? "ui/menu_yes" : "ui/menu_no"));
    for (const RewardItem& reward : conclusion.rewards) {
        AddItem(part("Rewards"), reward,
                {.isShowAmount = true,
                 .forceAmount = true,
                 .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    }
}

// Meant to run once per popup, as rows are added and not cleared.
void MissionsClaimAllPopup::ClaimAll() {
    MissionsManager& missions = Missions();
    for (const std::string& key : missions.GetAvailableMissionSlotKeys()) {
        const auto conclusion = missions.CompleteSlot(key);
        // A slot that yields no conclusion gets no row, so the keys needn't be filtered
        // beforehand.
        if (!conclusion) continue;
        DrawRow(Instantiate(Engine::Template::Require("screens/Missions/ClaimedMission"), &Part("Missions")),
                *conclusion);
    }
    // Comes after the loop, because the window is fitted to the rows that are there by then.
    FitWindowToGrid(Object(), "Missions", 1, 3);
}

MissionsClaimAllPopup& OpenMissionsClaimAllPopup() {
    auto& popup = UI::PopupManager::Instance()->CreatePopup<MissionsClaimAllPopup>();
    popup.ClaimAll();
    popup.Open();
    return popup;
}

}  // namespace Qarn
