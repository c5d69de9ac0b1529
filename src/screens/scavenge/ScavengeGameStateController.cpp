/*
 * Runs the screen that lists the places to search. ObtainData must come before ShowMenu, which
 * reads the wish it stored, makes the items on the first visit, then marks and scrolls to the
 * places that fit. HideMenu takes the marks and the wish away but keeps the items for the next
 * visit. Once a second the daily reset is applied if due, and the items are redrawn.
 */
#include "screens/scavenge/ScavengeGameStateController.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "config/LibScavengeLevelData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "map/MapEvents.h"
#include "map/ScavengeGameStateData.h"
#include "map/ScavengeManager.h"
#include "save/PlayerSaveData.h"
#include "screens/scavenge/ScavengeDetailPopup.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "ui/cards/upgrade/MaterialFinder.h"
#include "ui/kit/EachSecond.h"

namespace Qarn {

ENGINE_COMPONENT(ScavengeGameStateController);

void ScavengeGameStateController::OnCreate() {
    UI::EachSecond(*this, [this] { UpdateScavengeItems(); });
}

// Appends without clearing, so ShowMenu calls it only while the list is empty. A second call would
// show each place twice.
void ScavengeGameStateController::AddPlaces() {
    for (const auto& level : Configuration().ScavengeLevelData().ScavengeLevelList()) {
        ScavengeItemView& item = Instantiate(scavengeItemViewPrefab_, &Part("Places"));
        item.Init(level);
        item.ScavengeItemClicked.Add(this, &ScavengeGameStateController::OnScavengeItemClicked);
        scavengeItemViews_.push_back(&item);
    }
}

void ScavengeGameStateController::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    // The cast gives null for missing data or data of another kind, and ShowMenu then marks
    // nothing.
    wanted_ = std::dynamic_pointer_cast<const ScavengeGameStateData>(data);
}

void ScavengeGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    if (scavengeItemViews_.empty()) AddPlaces();
    UpdateScavengeItems();
    if (wanted_) StartItemFocus(*wanted_);
}

void ScavengeGameStateController::HideMenu() {
    for (const ScavengeItemView* item : scavengeItemViews_) item->CleanHighlight();
    Part<Engine::ScrollView>("List").SetPosition({0, 0});
    wanted_ = nullptr;
    MenuGameStateController::HideMenu();
}

void ScavengeGameStateController::UpdateScavengeItems() const {
    ScavengeManager::ResetIfDue();
    for (const ScavengeItemView* item : scavengeItemViews_) item->Draw();
    ScavengeModeProgress& progress = PlayerSave().GetScavengeModeProgress();
    // Without this return the event would be raised every second, though nothing had changed.
    if (progress.GetUnseenCount() == 0) return;
    progress.MarkAllScavengesSeen();
    GlobalNotifier::Instance().TriggerAndReport(ScavengeBadgeCountChangedEvent());
}

// Marks the first place that shows the material. What is too rare for that is marked where it is found first.
// Of anything else, all places that show it are marked, and the last one that the player can search is in view.
void ScavengeGameStateController::StartItemFocus(const ScavengeGameStateData& wanted) const {
    // SnapTo reads the positions of items that may have been made a moment ago, so they have to be
    // arranged first.
    Engine::Layout::ArrangeNow(Object());
    const auto shows = [&](const ScavengeItemView* item) { return item->Shows(wanted); };
    if (wanted.materialId) {
        auto found = std::ranges::find_if(scavengeItemViews_, shows);
        if (found == scavengeItemViews_.end()) {
            found = std::ranges::find_if(scavengeItemViews_, [&](const auto* item) { return item->Has(wanted); });
        }
        if (found == scavengeItemViews_.end()) return;
        (*found)->CreateHighlight(wanted);
        return SnapTo(**found);
    }
    for (const ScavengeItemView* item : scavengeItemViews_) {
        if (!shows(item)) continue;
        item->CreateHighlight(wanted);
        // Each call replaces the position set before. If places 1, 4 and 6 fit and 6 is locked,
        // the list ends up at 4; if all are locked, it doesn't move.
        if (ScavengeManager::CheckScavengeLevelUnlocked(item->GetLibScavengeLevel())) SnapTo(*item);
    }
}

// Brings the place to the left edge.
void ScavengeGameStateController::SnapTo(const ScavengeItemView& item) const {
    auto& list = Part<Engine::ScrollView>("List");
    const auto& rect = item.Object().GetRectTransform();
    // The list takes its position as a share of the range it can scroll. With content of 3000 and
    // a viewport of 1000, an item 300 wide centred at 650 has its left edge at 500, which gives
    // 500 / 2000 = 0.25. Items near the end are clamped to 1, and if everything fits, nothing is
    // divided or moved.
    const float range = list.Content().Size().x - list.Viewport().Size().x;
    const float left = rect.AnchoredPosition().x - rect.Size().x / 2;
    if (range > 0) list.SetPosition({std::clamp(left / range, 0.0f, 1.0f), 0});
}

void ScavengeGameStateController::OnScavengeItemClicked(const GameConfigs::LibScavengeLevel& level) {
    Audio().PlaySfx(SFX::BUTTON1);
    if (!ScavengeManager::CheckScavengeLevelUnlocked(level)) return OpenScavengeLockedPopup(level);
    OpenScavengeDetailPopup(level);
}

void ScavengeGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f("scavengeItemViewPrefab", scavengeItemViewPrefab_);
}

}  // namespace Qarn
