/*
 * Shows the members of the clan and its settings, and sends what the player changes to the server.
 * News from the clan manager leads to Init for the settings and UpdatePlayers for the rows, but
 * only while the panel is active; OnEnable catches up on the rest. Edits in the details start a
 * timer, update_, whose end sends all settings at once, and while it runs or a text field has the
 * focus, Init leaves the editor alone. Rows are kept by user id and reused. Actions on members go
 * to the server, are logged on success, and end with a forced update of the clan.
 */
#include "screens/clans/ClanInfoPanel.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "animation/SpriterCharmapSupportInSpine.h"
#include "clans/ClanManager.h"
#include "combat/units/UnitType.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/clans/ClanCamp.h"
#include "screens/clans/ClanInfoDetails.h"
#include "screens/clans/ClanManagePlayerPopup.h"
#include "shell/Game.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(ClanInfoPanel);

namespace {

void Ignore(const std::exception_ptr&) {}  // the player has been told

std::string ClanLogName() {
    const Clan* clan = Clans().Clan();
    return clan ? clan->LogName() : "";
}

// Without applicants. 0 before the list has arrived.
std::int64_t CountMembers() {
    return std::ranges::count_if(Clans().ClanPlayers(),
                                 [](const ClanPlayer& player) { return player.rank != ClanPlayerRank::Applicant; });
}

// Ranks without a case of their own share the last sign.
const char* SignOf(ClanPlayerRank rank) {
    switch (rank) {
        case ClanPlayerRank::Owner:
            return "ui/resource_vip";
        case ClanPlayerRank::Officer:
            return "ui/shield";
        case ClanPlayerRank::Elder:
            return "ui/star";
        case ClanPlayerRank::Applicant:
            return "ui/mail";
        default:
            return "ui/resource_waves";
    }
}

// Shows at most one of the three controls; Nothing hides them all.
void ShowControls(const Engine::SceneObject& row, ClanMemberControls controls) {
    row.Part("Leave").SetActive(controls == ClanMemberControls::Leave);
    row.Part("Manage").SetActive(controls == ClanMemberControls::Manage);
    row.Part("Answer").SetActive(controls == ClanMemberControls::Answer);
}

}  // namespace

// Lays the skins of the hero over the figure one by one. The portrait must contain a figure, as
// the result of the search is used unchecked.
void ShowPortrait(const Engine::SceneObject& portrait, const ClanPlayer& player) {
    auto& figure = *portrait.GetInChildren<Engine::FigureGraphic>(Engine::Search::All);
    for (const std::string& skin : HeroOf(player).basicMapping) {
        SpriterCharmapSupportInSpine::ApplySkinByName(figure, skin);
    }
}

void ClanInfoPanel::OnCreate() {
    Part<Button>("LeaveClan").Clicked.Add(this, &ClanInfoPanel::AskToLeave);
    Part<ClanInfoDetails>("Details").Dirty.Add(this, &ClanInfoPanel::ScheduleUpdate);
    UI::EachSecond(*this, [this] { DrawAges(); });
    if (!GameManager::Instance() || !GameManager::Instance()->ClanManager()) return;  // where all templates are shown
    // An inactive panel can skip the news, because OnEnable reads everything again.
    Clans().ClanUpdated.Add(this, [this] {
        if (Object().IsActive()) Init();
    });
    Clans().ClanPlayersUpdated.Add(this, [this] {
        if (Object().IsActive()) UpdatePlayers();
    });
}

void ClanInfoPanel::OnEnable() {
    if (!GameManager::PlayerSave()) return;
    Init();
    UpdatePlayers();
}

void ClanInfoPanel::OnDisable() {
    // A change still waiting for its timer is sent at once when the panel closes.
    if (update_.IsAlive()) SendClanUpdate();
}

// --- Settings

bool ClanInfoPanel::IsBeingEdited() const {
    // A running timer means that the editor holds something the server hasn't been sent. Filling
    // it from the clan then would undo the player's change.
    return update_.IsAlive() || Part<Engine::TextInput>("Details/Name").IsFocused() ||
           Part<Engine::TextInput>("Details/Description").IsFocused();
}

void ClanInfoPanel::Init() {
    const Clan* clan = Clans().Clan();
    const ClanPlayer* me = Clans().ClanPlayer();
    if (!clan || !me || IsBeingEdited()) return;
    // Filling the editor can raise Dirty. With this flag ScheduleUpdate ignores that, so that data
    // from the server isn't sent straight back.
    isFilling_ = true;
    auto& details = Part<ClanInfoDetails>("Details");
    details.Init(*clan);
    details.SetAdmin(CanEditClanSettings(me->rank));
    isFilling_ = false;
    Part("LeaveClan").SetActive(!IsAdmin(me->rank));
    // The clan's own number only arrives with new settings.
    const std::int64_t members = CountMembers();
    // Prefers the count from the list: with 12 members and 3 applicants in it and room for 50,
    // this reads "12 / 50". An empty list falls back to the clan's own number.
    Part<Label>("Amount/Number")
        .SetText(fmt::format("{} / {}", members > 0 ? members : clan->playerCount, clan->playerMaxCount));
    // Nobody can require more than their own level. This corrects what another leader has left.
    if (CanEditClanSettings(me->rank)) {
        // Has to come after isFilling_ is cleared, since this change is meant to be sent. If 40 is
        // required and the player has level 30, it becomes 30, and Dirty starts the timer.
        details.SetMaxAvatarLevel(AvatarLevel());
    }
}

void ClanInfoPanel::ScheduleUpdate() {
    if (isFilling_ || !Object().IsActive()) return;
    // Each change starts the wait anew. With changes at 0 and 1.5 seconds, one update goes out at
    // 3.5 seconds and carries both.
    update_.Kill();
    update_ = Engine::Tween::Call(DURATION_UNTIL_SENDING_UPDATE_TO_SERVER, this, &ClanInfoPanel::SendClanUpdate);
}

void ClanInfoPanel::SendClanUpdate() {
    // Stops the timer for the call from OnDisable, which comes before its end. It would otherwise
    // send a second time.
    update_.Kill();
    if (!Clans().ClanPlayer() || !CanEditClanSettings(Clans().ClanPlayer()->rank)) return;  // they have just left
    // What couldn't be stored stays on the screen, so that nobody has to write it again. The next change sends it, too.
    Server().ClanUpdate(Part<ClanInfoDetails>("Details").Info()).Then([](const Clan&) {}).Catch(&Ignore);
}

// --- Members

ClanInfoPanel::Row& ClanInfoPanel::RowOf(const ClanPlayer& player) {
    // Adds an empty entry for an unknown id. A row whose equipment is unchanged is reused;
    // otherwise its object is built again, since skins are only applied to a fresh portrait.
    Row& row = rows_[player.userId];
    if (row.object && row.player.avatarEquipment == player.avatarEquipment) return row;
    // A rebuilt row goes back to its old place: one that stood at index 4 is created at the end
    // and then moved to 4.
    const int place = row.object ? row.object->SiblingIndex() : -1;  // new ones stand at the end
    if (row.object) DestroyNow(*row.object);
    row.object = &Instantiate(memberPrefab_, &Part("MemberList/Items"));
    if (place >= 0) row.object->SetSiblingIndex(place);
    row.object->SetName("Member-" + player.name);  // for scripts
    ShowPortrait(row.object->Part("Portrait"), player);
    // The buttons keep a copy of the id and look the player up at the tap, because the record
    // passed in belongs to a list that the caller soon drops.
    const std::string id = player.userId;
    row.object->Part<Button>("Leave").Clicked.Add(this, &ClanInfoPanel::AskToLeave);
    row.object->Part<Button>("Manage").Clicked.Add(this, [this, id] { Manage(id); });
    row.object->Part<Button>("Accept").Clicked.Add(this, [this, id] { Answer(id, true); });
    row.object->Part<Button>("Reject").Clicked.Add(this, [this, id] { Answer(id, false); });
    return row;
}

void ClanInfoPanel::UpdatePlayers() {
    Init();
    const ClanPlayer* me = Clans().ClanPlayer();
    if (!me) return;
    std::vector<ClanPlayer> players = Clans().ClanPlayers();
    // Latest seen first. The order counts when rows are created, as existing ones keep their place
    // in the list.
    std::ranges::stable_sort(players, std::greater(), &ClanPlayer::lastSeenNanostamp);
    // The map only refers to the scene objects, so the object of a lost member is destroyed along
    // with its entry.
    std::erase_if(rows_, [&](const auto& entry) {
        const bool isGone = !Clans().FindPlayer(entry.first);
        if (isGone && entry.second.object) DestroyNow(*entry.second.object);
        return isGone;
    });
    for (const ClanPlayer& player : players) {
        Row& row = RowOf(player);
        // Stored after RowOf, which compares the old equipment with the new. Stored earlier, the
        // two would be equal and the portrait would never change.
        row.player = player;
        const Engine::SceneObject& object = *row.object;
        object.Require<Engine::Image>().SetColor(
            player.rank == ClanPlayerRank::Applicant ? *Engine::ParseColor("#D8F5A8") : Engine::Color());
        object.Part<Label>("Name").SetText(player.name);
        object.Part<Label>("Rank").SetKey({ToLocalizationKey(player.rank)});
        object.Part<Engine::Image>("Sign").SetSprite(Engine::Sprite::Find(SignOf(player.rank)));
        object.Part<Label>("Score/Number").SetText(FormatUtils::FormatNumber(player.deckScore));
        ShowControls(object, GetMemberControls(me->rank, player.rank, player.userId == me->userId));
    }
    // Fills in the ages at once, so that new rows needn't wait for the next second.
    DrawAges();
}

void ClanInfoPanel::DrawAges() const {
    for (const auto& [id, row] : rows_) {
        if (row.object) {
            row.object->Part<Label>("Seen").SetKey({"UI_CLANLAYER_LAST_SEEN"},
                                                   {TimeSince(row.player.lastSeenNanostamp)});
        }
    }
}

void ClanInfoPanel::AskToLeave() const {
    // Applicants don't count: one member with two applicants still gets the question for the last
    // one.
    const bool endsClan = CountMembers() == 1;
    UI::YesNoPopupConfig question{
        {{"UI_CLANLAYER_LEAVE_TITLE"}, {endsClan ? "UI_CLANLAYER_LEAVE_LAST_TEXT" : "UI_CLANLAYER_LEAVE_TEXT"}}};
    question.onYesAction = [](UI::YesNoPopup& popup) {
        popup.Close();
        // Taken before the request, because the clan may be gone from the manager when the answer
        // arrives.
        const std::string clan = ClanLogName();
        // The answer leads to the list of clans.
        Server()
            .ClanLeave()
            .Then([clan] { PlayerLogEntries::Add({.command = "ClanLeaveClan", .target1 = clan}); })
            .Catch(&Ignore);
    };
    question.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
    UI::OpenYesNoPopup(question);
}

// The name is copied into the handler, as the list that holds the player may be replaced before
// the server answers. The row changes only on success, while the forced update follows a failure,
// too.
void ClanInfoPanel::Answer(const std::string& userId, bool isAccepted) {
    const ClanPlayer* player = Clans().FindPlayer(userId);
    if (!player) return;
    (isAccepted ? Server().ClanAcceptPlayer(userId) : Server().ClanRejectPlayer(userId))
        .Then([userId, name = player->name, isAccepted] {
            PlayerLogEntries::Add({.command = isAccepted ? "ClanAcceptPlayer" : "ClanRejectPlayer",
                                   .target1 = userId,
                                   .target2 = name,
                                   .extra = ClanLogName()});
        })
        .Then(this, [this, userId, isAccepted] { isAccepted ? ShowAsMember(userId) : RemoveRow(userId); })
        .Catch(&Ignore)
        .Finally([] { Clans().ForceUpdateOfClanInfo(); });
}

// Until the next list of members brings the new rank.
void ClanInfoPanel::ShowAsMember(const std::string& userId) {
    const auto row = rows_.find(userId);
    if (row != rows_.end() && row->second.object) ShowControls(*row->second.object, ClanMemberControls::Manage);
}

// Removes the row without waiting for a new list. If the next list still names the player,
// UpdatePlayers creates the row again.
void ClanInfoPanel::RemoveRow(const std::string& userId) {
    const auto row = rows_.find(userId);
    if (row == rows_.end()) return;
    if (row->second.object) DestroyNow(*row->second.object);
    rows_.erase(row);
}

void ClanInfoPanel::Manage(const std::string& userId) {
    const ClanPlayer* player = Clans().FindPlayer(userId);
    if (!player) return;
    // The rank at the time of opening. It is what the new rank is compared with and what the log
    // names, even if the list changes while the popup is open.
    const ClanPlayerRank oldRank = player->rank;
    ClanManagePlayerPopup& popup = OpenClanManagePlayerPopup(
        {.myRank = Clans().ClanPlayer()->rank, .userName = player->name, .userId = userId, .userRank = oldRank});
    popup.ChangeRank.Add(this, [userId, oldRank](ClanPlayerRank rank) {
        // A higher rank than the old one is a promotion; anything else is sent as a demotion.
        const auto action = IsLowerThan(oldRank, rank) ? ClanRankAction::Promote : ClanRankAction::Demote;
        Server()
            .ClanPromoteOrDemote(action, userId, rank)
            .Then([=] {
                PlayerLogEntries::Add(
                    {.command = "ClanChangeRank",
                     .target1 = userId,
                     .target2 = fmt::format("{} ---> {}", Engine::Enum::Name(oldRank), Engine::Enum::Name(rank)),
                     .extra = ClanLogName()});
            })
            .Catch(&Ignore)
            .Finally([] { Clans().ForceUpdateOfClanInfo(); });
    });
    // Leaves the row in place until the server has agreed, so a failed request changes nothing on
    // the screen.
    popup.Kick.Add(this, [this, userId] {
        Server()
            .ClanKickPlayer(userId)
            .Then([userId] {
                PlayerLogEntries::Add({.command = "ClanKickPlayer", .target1 = userId, .target2 = ClanLogName()});
            })
            .Then(this, [this, userId] { RemoveRow(userId); })
            .Catch(&Ignore)
            .Finally([] { Clans().ForceUpdateOfClanInfo(); });
    });
}

void ClanInfoPanel::Fields(Engine::FieldReader& f) { f("memberPrefab", memberPrefab_); }

}  // namespace Qarn
