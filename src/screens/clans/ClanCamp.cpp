/*
 * Shows clan members as figures at the places of a camp, with the clan's flag if the template has
 * one. Draw picks the places that are fully on screen, fills them with the members seen last, and
 * builds the figures anew only if the list differs from the one in `shown_`. Once created, the
 * camp redraws itself when the clan or its players change, as long as it is active.
 */
#include "screens/clans/ClanCamp.h"

#include <algorithm>

#include "cards/avatar/AvatarUtils.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsAvatarSetup.h"
#include "combat/units/UnitType.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/cards/LargeFigure.h"
#include "ui/clans/ClanEmblem.h"

namespace Qarn {

ENGINE_COMPONENT(ClanCamp);

// The player's own hero comes from their save, the others' from the clan's data. A level below 1
// is raised to 1 for the others.
UnitType HeroOf(const ClanPlayer& player) {
    const ClanPlayer* me = Clans().ClanPlayer();
    if (me && me->userId == player.userId) return PlayerSave().GetAvatarSaveData().GetAvatarUnitType();
    const ClanQuestsAvatarSetup setup(player.avatarEquipment);
    EquipmentSetup equipment;
    for (const auto& [slot, card] : setup.GetAvatarSetup()) equipment.Set(slot, card.get());
    return UnitType::CreateAvatarUnit(std::max(player.avatarLevel, 1), equipment);
}

void ClanCamp::OnCreate() {
    ClanManager* clans = GameManager::Instance() ? GameManager::Instance()->ClanManager() : nullptr;
    if (!clans) return;  // where all templates are shown
    for (auto* event : {&clans->ClanUpdated, &clans->ClanPlayersUpdated}) {
        event->Add(this, [this] {
            // A hidden camp ignores the change and catches up at the next Draw.
            if (Object().IsActive()) Draw();
        });
    }
}

void ClanCamp::Draw() {
    const ClanManager* clans = GameManager::Instance() ? GameManager::Instance()->ClanManager() : nullptr;
    if (!clans || !GameManager::PlayerSave()) return;
    // The flag is updated before the list is compared, so a new emblem shows even if the members
    // are the same.
    if (Engine::SceneObject* flag = Object().FindPart("Flag")) {
        flag->SetActive(clans->Clan() != nullptr);
        if (clans->Clan()) flag->Part<ClanEmblem>("Emblem").InitFromString(clans->Clan()->emblem);
    }

    // Nobody stands where the edge of the screen would cut them off.
    std::vector<const Engine::SceneObject*> places;
    for (const auto& place : Part("Places").Children()) {
        const Engine::Rect bounds = place->GetRectTransform().WorldBounds();
        // The part of a place inside the canvas equals the whole place only if nothing sticks out.
        if (Engine::Canvas::Area().Intersection(bounds) == bounds) places.push_back(place.get());
    }
    std::vector<ClanPlayer> members;
    for (const ClanPlayer& player : clans->ClanPlayers()) {
        // Applicants are in the list of players but don't belong to the clan yet.
        if (player.rank != ClanPlayerRank::Applicant) members.push_back(player);
    }
    // The latest come first, so when there are more members than places, those away longest are
    // left out.
    std::ranges::stable_sort(members, std::greater(), &ClanPlayer::lastSeenNanostamp);
    // While no members are known, the player stands in the camp alone.
    if (members.empty() && clans->ClanPlayer()) members = {*clans->ClanPlayer()};
    members.resize(std::min(members.size(), places.size()));
    std::vector<std::string> shown;
    // One entry for each figure, made of name and equipment. If the entries and their order are
    // unchanged, the figures stay and aren't built again.
    for (const ClanPlayer& member : members) shown.push_back(member.name + " " + member.avatarEquipment);
    if (shown == shown_) return;
    shown_ = std::move(shown);

    Engine::SceneObject& place = Part("Members");
    Brimwick::Extensions::DestroyChildrenImmediate(place);
    // Later children are drawn over earlier ones, so with three members the order is 2, 1, 0, and
    // the first is on top. The index still matches member and place.
    for (std::size_t i = members.size(); i-- > 0;) {  // the first ones stand in front
        const Engine::SceneObject& member = Instantiate(memberPrefab_, &place);
        member.GetRectTransform().SetAnchoredPosition(places[i]->GetRectTransform().AnchoredPosition());
        auto& figure = *member.GetInChildren<Engine::FigureGraphic>(Engine::Search::All);
        ShowLargeFigure(figure, HeroOf(members[i]));
        // Only the sign and size across are taken from the place: -1 there mirrors the figure.
        figure.SetScale({places[i]->LocalScale().x, 1});  // turns it
        // Without a name, its whole part is hidden, not just the text.
        member.Part("Name").SetActive(!members[i].name.empty());
        member.Part<Engine::Label>("Name/Text").SetText(members[i].name);
    }
}

void ClanCamp::Fields(Engine::FieldReader& f) { f("memberPrefab", memberPrefab_); }

}  // namespace Qarn
