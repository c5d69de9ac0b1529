/*
 * Lists the available missions and keeps the list current while the player looks at it. Every
 * second, and whenever a popup closes, Rebuild compares a fresh list from ListMissions with
 * shown_. It creates the views anew if something differs, and otherwise just updates their times.
 * Taps lead to a popup for one mission, and ClaimAll to one that ends those that are over.
 */
#include "screens/missions/MissionsGameStateController.h"

#include <algorithm>
#include <tuple>

#include "audio/AudioManager.h"
#include "config/LibMissionsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "quests/MissionsManager.h"
#include "screens/missions/MissionsClaimAllPopup.h"
#include "screens/missions/MissionsPopup.h"
#include "shell/Game.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

ENGINE_COMPONENT(MissionsGameStateController);

std::vector<MissionsGameStateController::MissionItemSort> MissionsGameStateController::ListMissions() {
    std::vector<MissionItemSort> missions;
    for (const std::string& key : Missions().GetAvailableMissionSlotKeys()) {
        const GameConfigs::LibMission* mission = Missions().GetMissionForSlot(key);
        if (!mission) continue;
        // Whether the player has seen an offer makes no difference here.
        const MissionState state = Missions().GetSlotState(key);
        // MissionItemView::Init marks an offer as seen. Were that a difference, the next Rebuild
        // would replace the view and its "New" mark would vanish after a second.
        missions.push_back({state == MissionState::InactiveUnseen ? MissionState::InactiveSeen : state, mission, key});
    }
    std::ranges::stable_sort(missions, {}, [](const MissionItemSort& item) {
        // False sorts before true, so missions that are over come first, then offers, then active
        // ones, with the shorter first within each group. An offer of 4 hours thus precedes an
        // active mission of 1 hour. Equal ones keep the order of their slot keys.
        return std::tuple(item.state != MissionState::Over, item.state == MissionState::Active, item.mission->duration);
    });
    return missions;
}

void MissionsGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    // Has to precede Rebuild, which lists the states as it finds them.
    Missions().CheckMissionsState();
    shown_.clear();  // cards may be better now
    Rebuild();
}

// Missions begin and end, and new ones come.
void MissionsGameStateController::OnCreate() {
    UI::EachSecond(*this, [this] { Rebuild(); });
}

void MissionsGameStateController::Rebuild() {
    // The second condition lets the very first call through even if there are no missions, so that
    // "Empty" is shown then.
    if (std::vector<MissionItemSort> missions = ListMissions(); missions != shown_ || missionItems_.empty()) {
        for (MissionItemView* item : missionItems_) DestroyNow(item->Object());
        missionItems_.clear();
        missionSlotItemsRoot_->SetActive(!missions.empty());
        for (const MissionItemSort& mission : missions) {
            missionItems_.push_back(&Instantiate(missionItemPrefab_, missionSlotItemsRoot_.Get()));
            // Init requires a mission in the slot, which holds because ListMissions skips slots
            // without one.
            missionItems_.back()->Init(mission.slotKey);
            missionItems_.back()->Clicked.Add(this, &MissionsGameStateController::SelectMissionSlot);
        }
        // From here on, missions is moved from, so the lines below read shown_.
        shown_ = std::move(missions);
        // Missions that are over sort first, so the front one tells whether there are any.
        // ClaimAll relies on this too.
        const bool isAnyOver = !shown_.empty() && shown_.front().state == MissionState::Over;
        Part<Engine::Button>("ClaimAll").SetGrey(!isAnyOver);
        Part("Empty").SetActive(shown_.empty());
    }
    for (const MissionItemView* item : missionItems_) item->DrawTime();
    if (const auto date = Missions().GetRefreshDate()) {
        Part<Engine::Label>("Refresh/Text")
            .SetKey({"UI_MISSIONSLAYER_NEW_MISSIONS_IN"}, {FormatUtils::FormatTimeSpan(*date - Now())});
    }
}

void MissionsGameStateController::SelectMissionSlot(const std::string& slotKey) {
    // The list can be up to a second old, so the mission may be gone by the time of the tap.
    if (!Missions().GetMissionForSlot(slotKey)) return;
    Audio().PlaySfx(SFX::BUTTON1);
    // Rebuilds as soon as the popup has closed, without waiting for the next second.
    OpenMissionsPopup(slotKey).SetCloseFinished({this, &MissionsGameStateController::Rebuild});
}

void MissionsGameStateController::ClaimAll() {
    if (shown_.empty() || shown_.front().state != MissionState::Over) {
        UI::OpenTextMessagePopup(
            UI::TextMessageConfig{{"UI_MISSIONSLAYER_TITLE"}, {"APP_UI_MISSIONSLAYER_NO_MISSIONS_TO_CLAIM"}});
        return;
    }
    OpenMissionsClaimAllPopup().SetCloseFinished({this, &MissionsGameStateController::Rebuild});
}

void MissionsGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f("missionItemPrefab", missionItemPrefab_)("missionSlotItemsRoot", missionSlotItemsRoot_);
    f.Operation("ClaimAll", &MissionsGameStateController::ClaimAll);
}

}  // namespace Qarn
