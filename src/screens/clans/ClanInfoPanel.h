#pragma once

#include <string>
#include <unordered_map>

#include "engine/base/Enum.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tween.h"
#include "screens/clans/ClanPanel.h"

namespace Qarn {

// What the player can do with a member of the clan.
ENGINE_ENUM(ClanMemberControls, std::int32_t, Nothing, Leave, Answer, Manage)
constexpr ClanMemberControls GetMemberControls(ClanPlayerRank me, ClanPlayerRank member, bool isMyself) {
    if (!IsAdmin(me)) return ClanMemberControls::Nothing;  // the panel has a button to leave
    if (isMyself) return ClanMemberControls::Leave;
    if (IsApplying(member)) return ClanMemberControls::Answer;
    return IsHigherThan(me, member) ? ClanMemberControls::Manage : ClanMemberControls::Nothing;
}

// Panel with the members of the clan, and its settings. The leader changes them in place: they are sent shortly after
// the last change.
class ClanInfoPanel final : public ClanPanel {
public:
    static constexpr float DURATION_UNTIL_SENDING_UPDATE_TO_SERVER = 2;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Fields(Engine::FieldReader& f) override;

private:
    struct Row {
        Engine::Ref<Engine::SceneObject> object;
        ClanPlayer player;
    };

    void Init();
    bool IsBeingEdited() const;
    void ScheduleUpdate();
    void SendClanUpdate();

    void UpdatePlayers();
    Row& RowOf(const ClanPlayer& player);
    void DrawAges() const;
    void AskToLeave() const;
    void Manage(const std::string& userId);
    void Answer(const std::string& userId, bool isAccepted);
    void ShowAsMember(const std::string& userId);
    void RemoveRow(const std::string& userId);

    Engine::Template memberPrefab_;
    std::unordered_map<std::string, Row> rows_;  // by user id
    bool isFilling_ = false;                     // the editor reports what the panel itself changes, too
    Engine::Tween update_;
};

// Shows the face of a member, with all that they wear.
void ShowPortrait(const Engine::SceneObject& portrait, const ClanPlayer& player);

}  // namespace Qarn
