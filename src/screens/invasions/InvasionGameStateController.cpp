/*
 * Runs the screen of the active invasion: its title, its grades, the countdown and the way to a
 * grade's map. ShowMenu remembers the invasion and its generation, and IsOver compares them with
 * what the manager says now, so that a screen left open notices the end as well as a successor.
 * Both the countdown and the start button go through that check, and hasToldEnd_ keeps them from
 * telling the end twice.
 */
#include "screens/invasions/InvasionGameStateController.h"

#include <memory>
#include <string>
#include <utility>

#include "config/LibInvasionsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/locations/InvasionBattleLocation.h"
#include "localization/FormatUtils.h"
#include "map/InvasionManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "screens/events/EventOver.h"
#include "screens/invasions/InvasionGradeItemView.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

using GameConfigs::LibInvasionGrade;

ENGINE_COMPONENT(InvasionGameStateController);

static InvasionManager& Invasions() { return *GameManager::Instance()->InvasionManager(); }

void InvasionGameStateController::OnCreate() {
    UI::EachSecond(*this, [this] { DrawTime(); });
}

void InvasionGameStateController::ShowMenu() {
    invasion_ = Invasions().GetActiveInvasion();
    generation_ = Invasions().GetCurrentGeneration();
    // If the invasion is over already when the screen is shown, the end counts as told, and the
    // player leaves without the message.
    hasToldEnd_ = IsOver();
    if (invasion_) SetTitle({invasion_->titleKey});
    MenuGameStateController::ShowMenu();
    TopPanel& top = PanelsManager::Instance()->TopPanel();
    top.DrawBackButtonAttentionGrabber(false);
    if (invasion_) top.ShowTitleIcon("ui/" + invasion_->dashboardButtonIcon);
    // Past this line, invasion_ isn't null. MarkAsSeen and PopulateItems use it without a check of
    // their own, so they have to stay below.
    if (IsOver()) return LeaveEvent();
    MarkAsSeen();
    PopulateItems();
    DrawTime();
}

void InvasionGameStateController::MarkAsSeen() const {
    if (!AccountManager::CanChangePlayerSave()) return;
    InvasionsProgress& progress = PlayerSave().GetInvasionsProgress();
    // The id and the generation are stored together, as the id alone wouldn't tell one generation
    // from another.
    progress.latestSeenInvasion = invasion_->id;
    progress.latestSeenInvasionGeneration = generation_;
    PlayerSave().SetDirty();
}

// Another invasion may have begun meanwhile.
bool InvasionGameStateController::IsOver() const {
    // The null check has to come first. A changed generation counts as the end even if there is
    // time left, because that time would belong to the successor.
    return !invasion_ || Invasions().GetCurrentGeneration() != generation_ ||
           Invasions().GetTimeLeftFromInvasion() <= Engine::TimeSpan();
}

// The hardest grade that is open to the player is larger than the others.
void InvasionGameStateController::PopulateItems() {
    Engine::SceneObject& items = Part("Grades");
    Brimwick::Extensions::DestroyChildrenImmediate(items);
    // The last open grade in the list wins, so the list has to run from easy to hard. If the first
    // 2 of 4 available grades are open, the second one is enlarged. If none is open, this stays
    // null and all of them get the ordinary look.
    const LibInvasionGrade* next = nullptr;
    for (const LibInvasionGrade& grade : invasion_->grades) {
        if (grade.available && InvasionGradeItemView::IsOpen(*invasion_, grade)) next = &grade;
    }
    for (const LibInvasionGrade& grade : invasion_->grades) {
        if (!grade.available) continue;
        // Compares addresses, which works because both loops go through the same list by
        // reference.
        const char* look = &grade == next ? "screens/Invasion/NextGrade" : "screens/Invasion/Grade";
        auto& view = Instantiate(Engine::Template::Require(look), &items).Require<InvasionGradeItemView>();
        view.Object().SetName(std::string(Engine::Enum::Name(grade.id)));
        view.Init(*invasion_, grade, &grade == next);
        view.StartButtonClicked.Add(this, &InvasionGameStateController::HandleStart);
    }
}

void InvasionGameStateController::DrawTime() {
    if (IsOver()) return TellEnd();
    const Engine::TimeSpan left = Invasions().GetTimeLeftFromInvasion();
    Part<Engine::Label>("Time/Text").SetKey({"UI_RAID_TIME_LEFT"}, {FormatUtils::FormatTimeSpan(left)});
}

void InvasionGameStateController::TellEnd() {
    // The exchange sets the flag and returns its old value: the first call goes on to tell the
    // end, and those of the following seconds return here.
    if (std::exchange(hasToldEnd_, true)) return;
    TellThatEventIsOver({"UI_INVASIONLAYER_INVASION_OVER_TITLE"}, {"UI_INVASIONLAYER_INVASION_OVER_TEXT"});
}

void InvasionGameStateController::HandleStart(const LibInvasionGrade& grade) {
    // Asked again at the tap, since the invasion may have ended after the last tick of the
    // countdown.
    if (IsOver()) return TellEnd();
    if (!AccountManager::CanChangePlayerSave()) return;
    auto data = std::make_shared<WorldMapGameStateData>();
    // The location of the battle travels to the world map inside the state data, so it has to be
    // set before the state changes.
    data->battleLocation = InvasionBattleLocation::Enter(*invasion_, grade);
    GameManager::Instance()->ChangeGameState(GameStateId::WorldMap, data);
}

}  // namespace Qarn
