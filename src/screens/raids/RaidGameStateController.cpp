/*
 * Runs a screen with one tab and one section for each raid tier. ObtainData chooses the tier,
 * ShowMenu draws all tabs and opens the chosen one, and HandleTabClick refreshes a section when
 * its tab is turned on or its raid changes. HandleTabClick also hands the shown raid to the
 * current game state.
 */
#include "screens/raids/RaidGameStateController.h"

#include <fmt/format.h>

#include <string>
#include <utility>

#include "cards/rewards/RaidUtils.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/Toggle.h"
#include "map/MapEvents.h"
#include "map/RaidGameStateData.h"
#include "network/AccountManager.h"
#include "notifications/BadgeUtils.h"
#include "screens/GameStateManager.h"
#include "screens/raids/RaidSection.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/kit/RedBadge.h"
#include "ui/kit/TabButton.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

ENGINE_COMPONENT(RaidGameStateController);

void RaidGameStateController::OnCreate() {
    for (const RaidTier tier : Engine::Enum::Values<RaidTier>()) {
        Tab(tier).Object().Require<Engine::Toggle>().Changed.Add(this, [this, tier](bool isOn) {
            // The toggle reports being turned off as well. Without this check the tab that the
            // player leaves would be handled too.
            if (isOn) HandleTabClick(tier);
        });
        Section(tier).RaidChanged.Add(this, [this, tier] { HandleTabClick(tier); });
    }
}

UI::TabButton& RaidGameStateController::Tab(RaidTier tier) const {
    // The parts are found by the name of the enum value, with "Tab" added for the tab. Renaming a
    // value or a part on one side only breaks the lookup.
    return Part<UI::TabButton>(std::string(Engine::Enum::Name(tier)) + "Tab");
}

RaidSection& RaidGameStateController::Section(RaidTier tier) const {
    return Part<RaidSection>(Engine::Enum::Name(tier));
}

void RaidGameStateController::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    // Null or data of another kind leaves the tier as it was.
    if (const auto* raid = dynamic_cast<const RaidGameStateData*>(data.get())) tier_ = raid->raid.tier;
}

void RaidGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    PanelsManager::Instance()->TopPanel().DrawBackButtonAttentionGrabber(false);
    for (const RaidTier tier : Engine::Enum::Values<RaidTier>()) {
        GlobalNotifier::Instance().TriggerAndReport(RaidMenuInitCompleteEvent(tier));
        DrawTab(tier);
    }
    Tab(tier_).SetActive(true);
    // The direct call refreshes the page even if the toggle reports no change, for instance
    // because it was on already.
    HandleTabClick(tier_);
}

void RaidGameStateController::HideMenu() {
    for (const RaidTier tier : Engine::Enum::Values<RaidTier>()) Section(tier).RecycleItems();
    MenuGameStateController::HideMenu();
}

void RaidGameStateController::DrawTab(RaidTier tier) const {
    UI::TabButton& tab = Tab(tier);
    // Without a raid the tab keeps the title and icon that it has.
    if (const GameConfigs::LibRaid* raid = Section(tier).Raid()) {
        tab.SetTitle(raid->titleKey);
        tab.SetIcon(Engine::Sprite::Find(fmt::format("ui/{}", RaidUtils::GetRaidButtonSpriteName(raid->id))));
    }
    tab.DrawSection();
    if (tab.BadgeCount() > 0) tab.Part<UI::RedBadge>("Badge").SetBadgeText("!");
}

void RaidGameStateController::HandleTabClick(RaidTier tier) {
    // Comes first, so that the tab and the figures below use the raid that the section has after
    // the refresh.
    Section(tier).Refresh();
    // Comes before DrawTab, so that the tab is drawn with the tier already marked. It is left out
    // while the save can't be changed.
    if (AccountManager::CanChangePlayerSave()) BadgeUtils::MarkRaidsIntroduced(tier);
    DrawTab(tier);
    const GameConfigs::LibRaid* raid = Section(tier).Raid();
    if (raid) {  // the player finds the same page again after a battle
        GameManager::Instance()->GameStateManager()->CurrentGameState().ObtainData(
            std::make_shared<RaidGameStateData>(*raid));
    }
    for (const char* list : {"Guards", "Remarks"}) {
        // The children are named after raid ids. Only those of the shown raid appear, and none if
        // there is no raid.
        for (const auto& each : Part(list).Children()) each->SetActive(raid && each->Name() == raid->id);
    }
}

}  // namespace Qarn
