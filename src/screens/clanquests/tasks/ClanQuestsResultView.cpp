/*
 * Shows the clan's board as it was before a battle, then lets the bars grow by what the battle
 * adds. Show draws the slots dimmed, lights those with an increment and schedules GrowBars. The
 * server's answer can come before or after that, so both ways work on `battle_`: HandleAnswer
 * corrects it, and GrowBar reads it anew at each call. `hasGrown_` tells whether the bars must be
 * moved again after a correction.
 */
#include "screens/clanquests/tasks/ClanQuestsResultView.h"

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "screens/clanquests/tasks/ClanQuestsSlotView.h"
#include "screens/clanquests/tasks/ClanQuestsSlotsView.h"
#include "screens/clanquests/tasks/ClanQuestsTaskDetailsPopup.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using Engine::CanvasGroup;

ENGINE_COMPONENT(ClanQuestsResultView);

static constexpr float DimmedAlpha = 0.4f;

// The view must have a CanvasGroup already; Show adds it to each slot of the setup.
static void Light(const ClanQuestsSlotView& view, bool isLit) {
    constexpr float TURN_OFF_CLAN_QUESTS_DIMMER_DELAY = 0.125f, TURN_OFF_CLAN_QUESTS_DIMMER_DURATION = 0.125f;
    TweenHelper::FadeTo(view.Object().Require<CanvasGroup>(), isLit ? 1 : DimmedAlpha,
                        TURN_OFF_CLAN_QUESTS_DIMMER_DELAY, TURN_OFF_CLAN_QUESTS_DIMMER_DURATION);
}

void ClanQuestsResultView::Show(const ClanQuestsBattleResultConfig& battle) {
    constexpr float FadeDuration = 0.2f, INCREMENT_CLAN_QUESTS_DELAY = 0.75f;
    // Kept in a member because the delayed call and the answer need it after this method has
    // returned.
    battle_ = battle;
    hasGrown_ = false;
    Object().SetActive(true);
    TweenHelper::FadeIn(Object().Require<CanvasGroup>(), 0, FadeDuration);
    auto& tasks = Part<ClanQuestsSlotsView>("Tasks");
    battle_.setup.Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
        const std::int64_t others = battle_.others.GetValueForRow(row, index);
        const std::int64_t all = others + battle_.mine.GetValueForRow(row, index);
        ClanQuestsSlotView& view = tasks.GetSlotView(row, index);
        // The increment's layer starts level with what was done before the battle, so that GrowBar
        // can animate it from there.
        view.Init(ClanQuestsSlotView::ViewState::Incomplete, slot, {others, all, all});
        view.Object().Add<CanvasGroup>().SetAlpha(DimmedAlpha);
    });
    // Without quests, the popup shows the task and its reward, but no progress or contributors.
    tasks.SlotViewClicked.Add(this, [](ClanQuestsSlotsView::SlotViewPosition, ClanQuestsSlotView& view) {
        OpenClanQuestsTaskDetailsPopup(view.SlotData());
    });
    // This comes after the views are set up, because HandleAnswer changes them. If it is called at
    // once, the loop below already sees the corrected increments and doesn't light a slot for
    // which nothing was accepted.
    if (battle_.answer) battle_.answer->Then(this, &ClanQuestsResultView::HandleAnswer);  // often it is there already
    battle_.increment.Iterate([&](std::int64_t increment, std::size_t row, std::size_t index) {
        if (increment > 0) Light(tasks.GetSlotView(row, index), true);
    });
    Engine::Tween::Call(INCREMENT_CLAN_QUESTS_DELAY, this, [this] { GrowBars(); });
}

void ClanQuestsResultView::GrowBars() {
    hasGrown_ = true;
    battle_.increment.Iterate([&](std::int64_t, std::size_t row, std::size_t index) { GrowBar(row, index); });
    // If the answer came before the bars grew, there is nothing left to wait for.
    Part("Submitting").SetActive(battle_.answer && !battle_.answer->IsSettled());
}

// Can be called again for the same slot. With 40 from others, 10 from the player and an increment
// of 5, the layers go to 40, 50 and 55.
void ClanQuestsResultView::GrowBar(std::size_t row, std::size_t index) {
    const std::int64_t others = battle_.others.GetValueForRow(row, index);
    const std::int64_t all = others + battle_.mine.GetValueForRow(row, index);
    const std::int64_t increment = battle_.increment.GetValueForRow(row, index);
    const ClanQuestsSlotView& view = Part<ClanQuestsSlotsView>("Tasks").GetSlotView(row, index);
    view.SetProgressBar({others, all, all + increment}, true);
    view.SetIncrementValueText(increment);
}

void ClanQuestsResultView::HandleAnswer(const ClanQuestsAnswer& answer) {
    Part("Submitting").SetActive(false);
    battle_.increment.Iterate([&](std::int64_t increment, std::size_t row, std::size_t index) {
        const ClanQuestsSetupSlot* slot = battle_.setup.GetSlot(row, index);
        const std::int64_t accepted = answer.board.GetValueForRow(row, index);
        // Only slots for which less was accepted than expected need a correction.
        if (increment <= accepted || !slot) return;
        battle_.increment.GetOrCreateSlot(row, index) = accepted;
        if (answer.result == ClanResult::Success) {
            const std::int64_t mine = battle_.mine.GetValueForRow(row, index);
            // When a battle succeeds but counts for less, the others are taken to have filled the
            // rest. With a total of 100, 10 from before and 5 accepted out of 20, they get 85, so
            // the bar ends at 85 + 10 + 5 = 100.
            battle_.others.GetOrCreateSlot(row, index) = slot->quest->total - mine - accepted;
        }
        Light(Part<ClanQuestsSlotsView>("Tasks").GetSlotView(row, index), accepted > 0);
        // Before the bars have grown, GrowBars will pick up the corrected numbers by itself.
        if (hasGrown_) GrowBar(row, index);
    });
}

}  // namespace Qarn
