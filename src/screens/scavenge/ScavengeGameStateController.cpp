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
#include "ui/kit/UIUtils.h"

namespace Qarn {

ENGINE_COMPONENT(ScavengeGameStateController);

void ScavengeGameStateController::OnCreate() {
    UI::EachSecond(*this, [this] { UpdateScavengeItems(); });
}

void ScavengeGameStateController::AddPlaces() {
    for (const auto& level : Configuration().ScavengeLevelData().ScavengeLevelList()) {
        ScavengeItemView& item = Instantiate(scavengeItemViewPrefab_, &Part("Places"));
        item.Init(level);
        item.ScavengeItemClicked.Add(this, &ScavengeGameStateController::OnScavengeItemClicked);
        scavengeItemViews_.push_back(&item);
    }
}

void ScavengeGameStateController::ObtainData(const std::shared_ptr<IGameStateData>& data) {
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
    if (progress.GetUnseenCount() == 0) return;
    progress.MarkAllScavengesSeen();
    GlobalNotifier::Instance().TriggerAndReport(ScavengeBadgeCountChangedEvent());
}

// Marks the places that most likely have it. Those that the player can't search yet only count if there are no others.
void ScavengeGameStateController::StartItemFocus(const ScavengeGameStateData& wanted) const {
    const auto rate = [&](const ScavengeItemView* item) {
        const double chance = item->ChanceOf(wanted);
        const bool isUnlocked = ScavengeManager::CheckScavengeLevelUnlocked(item->GetLibScavengeLevel());
        return chance > 0 && isUnlocked ? 1 + chance : chance;
    };
    double best = 0;
    for (const ScavengeItemView* item : scavengeItemViews_) best = std::max(best, rate(item));
    if (best <= 0) return;
    auto& list = Part<Engine::ScrollView>("List");
    Engine::Layout::ArrangeNow(Object());
    for (const ScavengeItemView* item : scavengeItemViews_) {
        if (rate(item) < best) continue;
        item->CreateHighlight(wanted);
        UIUtils::HorizontalScrollRectFocusItem(list, item->Object().GetRectTransform());
    }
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
