/*
 * Lists the members who gave the most materials this week, and adds the player's own row below if
 * they aren't among those shown. Each change of donations or members draws the whole list anew,
 * because the rows take names and portraits from the members.
 */
#include "screens/clans/ClanDonatorsPopup.h"

#include <algorithm>

#include "clans/ClanManager.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "screens/clans/ClanInfoPanel.h"
#include "shell/Game.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(ClanDonatorsPopup);

void ClanDonatorsPopup::Init() {
    Clans().ClanDonationsOfWeekUpdated.Add(this, &ClanDonatorsPopup::UpdateDonations);
    Clans().ClanPlayersUpdated.Add(this, &ClanDonatorsPopup::UpdateDonations);
    // Draws what the manager already has, without waiting for an event.
    UpdateDonations();
}

void ClanDonatorsPopup::UpdateDonations() {
    Brimwick::Extensions::DestroyChildrenImmediate(Part("Donators"));
    const ClanPlayer* me = Clans().ClanPlayer();
    if (!me) return;
    const auto& donations = Clans().ClanResourceDonationsOfWeek();
    // An empty list means that nobody has given only once the donations are loaded.
    Part("Nobody").SetActive(donations.empty() && Clans().HasLoadedDonationsOfWeek());
    bool isAmongThem = false;
    for (std::size_t i = 0; i < std::min(donations.size(), MAX_SHOW_PLAYER_AMOUNT); ++i) {
        DrawDonator(donations[i]);
        isAmongThem |= donations[i].playerUserId == me->userId;
    }
    if (isAmongThem) return;
    if (!donations.empty()) Instantiate(Engine::Template::Require("screens/Clans/Divider"), &Part("Donators"));
    // Stands in when the manager has no entry for the player, so that they still see a row of
    // their own.
    ClanPlayerDonation own;
    own.playerUserId = me->userId;
    DrawDonator(Clans().ClanResourceDonationsOfWeekOwn() ? *Clans().ClanResourceDonationsOfWeekOwn() : own);
}

void ClanDonatorsPopup::DrawDonator(const ClanPlayerDonation& donation) {
    const ClanPlayer* me = Clans().ClanPlayer();
    // UpdateDonations has made sure that there is a clan player before it calls this.
    const ClanPlayer* player = me->userId == donation.playerUserId ? me : Clans().FindPlayer(donation.playerUserId);
    if (!player) return;  // they have left
    const Engine::SceneObject& row = Instantiate(donatorPrefab_, &Part("Donators"));
    // A rank below 1 means no place, and is shown as a dash.
    row.Part<Engine::Label>("Place").SetText(donation.rank < 1 ? "-" : FormatUtils::FormatNumber(donation.rank));
    row.Part<Engine::Label>("Name").SetText(player->name);
    row.Part<Engine::Label>("Count/Number").SetText(FormatUtils::FormatNumber(donation.count));
    ShowPortrait(row.Part("Portrait"), *player);
}

void ClanDonatorsPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("donatorPrefab", donatorPrefab_);
}

ClanDonatorsPopup& OpenClanDonatorsPopup() { return UI::OpenPopup<ClanDonatorsPopup>(); }

}  // namespace Qarn
