/*
 * Draws one mission as an offer, under way or over, and reports taps with its slot key. Init reads
 * the mission and its state once and builds the whole view. After that DrawTime alone needs
 * calling to keep the remaining time current, so a change of state calls for a new view.
 */
#include "screens/missions/MissionItemView.h"

#include <fmt/format.h>

#include <algorithm>

#include "cards/CardUtils.h"
#include "config/LibMissionsData.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "quests/MissionsManager.h"
#include "save/PlayerSaveData.h"
#include "screens/missions/MissionsGenericTitle.h"
#include "shell/Game.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Color, Engine::Label;

ENGINE_COMPONENT(MissionItemView);

void MissionItemView::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] {
        Part("New").SetActive(false);
        // This is the view's own event, not the button's; it passes on the key that Init has
        // stored.
        Clicked(slotKey_);
    });
}

// Call this once per view: it adds rewards and group icons without removing earlier ones, so a
// second call would show them twice.
void MissionItemView::Init(const std::string& slotKey) {
    constexpr Color ActiveColor{0.8f, 0.92f, 1, 1}, OverColor{0.85f, 0.96f, 0.66f, 1};
    slotKey_ = slotKey;
    const GameConfigs::LibMission& mission = *Missions().GetMissionForSlot(slotKey);
    const MissionState state = Missions().GetSlotState(slotKey);
    Part<Label>("Title").SetKey({MissionsGenericTitle::GetKey(mission.rewards)});
    for (const RewardItem& reward : mission.rewards) {
        AddItem(Part("Rewards"), reward, {.targetSize = Engine::Vec2(118), .isShowAmount = true, .forceAmount = true});
    }
    for (const CardGroup group : Engine::Enum::Values<CardGroup>()) {
        // One icon per card slot, ordered by group and not by slot: slots of groups A, B, A give
        // the icons A, A, B.
        const auto count = std::ranges::count(mission.cardSlots, group, &GameConfigs::LibMissionCardSlot::cardGroup);
        for (std::ptrdiff_t i = 0; i < count; ++i) {
            const std::string sprite(CardUtils::GetCardGroupIconSpriteName(group));
            Instantiate(Engine::Template::Require("screens/Missions/CardGroup"), &Part("Groups"))
                .Require<Engine::Image>()
                .SetSprite(Engine::Sprite::Find("cards/" + sprite));
        }
    }
    Part<Label>("SuccessRate")
        .SetKey({"UI_MISSIONSLAYER_SUCCESS_RATE"}, {Missions().GetDifficultyNumberForSlot(slotKey)});
    Part("Vip").SetActive(Missions().IsVipSlot(slotKey));
    const bool isOver = state == MissionState::Over, isSent = isOver || state == MissionState::Active;
    // An offer keeps the colour of its template.
    if (isSent) Object().Require<Engine::Image>().SetColor(isOver ? OverColor : ActiveColor);
    Part("Glow").SetActive(isOver);
    Part("SuccessRate").SetActive(!isSent);
    Part("Traveller").SetActive(isSent);
    if (isSent) Part<Engine::FigureGraphic>("Traveller").Play(isOver ? "cheer" : "walk");
    Part("New").SetActive(state == MissionState::InactiveUnseen);
    // Marked as seen only after the state was read above, so "New" still shows in this view, but
    // not in one that is built later.
    PlayerSave().GetMissionsProgress().GetMissionSlotProgress(slotKey)->seen = true;
    DrawTime();
}

void MissionItemView::DrawTime() const {
    Label& time = Part<Label>("Time");
    const auto finishDate = Missions().GetFinishDate(slotKey_);
    // A mission that hasn't been sent has no finish date, so its full duration is shown. For one
    // that ends in 90 seconds, it's those 90 seconds, and from zero on the text says that it's
    // over.
    const Engine::TimeSpan left = finishDate ? *finishDate - Now() : Missions().GetMissionForSlot(slotKey_)->duration;
    if (left <= Engine::TimeSpan()) return time.SetKey({"UI_MISSIONSLAYER_OVER"});
    time.SetMarkup(FormatUtils::FormatTimeSpan(left).text);
}

}  // namespace Qarn
