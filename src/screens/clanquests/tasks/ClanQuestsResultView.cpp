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

static void Light(const ClanQuestsSlotView& view, bool isLit) {
    constexpr float TURN_OFF_CLAN_QUESTS_DIMMER_DELAY = 0.125f, TURN_OFF_CLAN_QUESTS_DIMMER_DURATION = 0.125f;
    TweenHelper::FadeTo(view.Object().Require<CanvasGroup>(), isLit ? 1 : DimmedAlpha,
                        TURN_OFF_CLAN_QUESTS_DIMMER_DELAY, TURN_OFF_CLAN_QUESTS_DIMMER_DURATION);
}

void ClanQuestsResultView::Show(const ClanQuestsBattleResultConfig& battle) {
    constexpr float FadeDuration = 0.2f, INCREMENT_CLAN_QUESTS_DELAY = 0.75f;
    battle_ = battle;
    Object().SetActive(true);
    TweenHelper::FadeIn(Object().Require<CanvasGroup>(), 0, FadeDuration);
    auto& tasks = Part<ClanQuestsSlotsView>("Tasks");
    battle_.setup.Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
        const std::int64_t others = battle_.others.GetValueForRow(row, index);
        const std::int64_t all = others + battle_.mine.GetValueForRow(row, index);
        ClanQuestsSlotView& view = tasks.GetSlotView(row, index);
        view.Init(ClanQuestsSlotView::ViewState::Incomplete, slot, {others, all, all});
        view.Object().Add<CanvasGroup>().SetAlpha(DimmedAlpha);
        Light(view, battle_.increment.GetValueForRow(row, index) > 0);
    });
    tasks.SlotViewClicked.Add(this, [](ClanQuestsSlotsView::SlotViewPosition, ClanQuestsSlotView& view) {
        OpenClanQuestsTaskDetailsPopup(view.SlotData());
    });
    Engine::Tween::Call(INCREMENT_CLAN_QUESTS_DELAY, this, [this] { GrowBars(); });
}

void ClanQuestsResultView::GrowBars() {
    battle_.increment.Iterate([&](std::int64_t increment, std::size_t row, std::size_t index) {
        if (increment <= 0 || !battle_.setup.GetSlot(row, index)) return;
        const std::int64_t others = battle_.others.GetValueForRow(row, index);
        const std::int64_t all = others + battle_.mine.GetValueForRow(row, index);
        const ClanQuestsSlotView& view = Part<ClanQuestsSlotsView>("Tasks").GetSlotView(row, index);
        view.SetProgressBar({others, all, all + increment}, true);
        view.SetIncrementValueText(increment);
    });
    if (!battle_.answer) return;
    Part("Submitting").SetActive(!battle_.answer->IsSettled());
    battle_.answer->Then(this, [this](const ClanQuestsAnswer& answer) { HandleAnswer(answer); });
}

void ClanQuestsResultView::HandleAnswer(const ClanQuestsAnswer& answer) {
    Part("Submitting").SetActive(false);
    if (answer.result != ClanResult::Success) return;
    battle_.increment.Iterate([&](std::int64_t increment, std::size_t row, std::size_t index) {
        const ClanQuestsSetupSlot* slot = battle_.setup.GetSlot(row, index);
        const std::int64_t accepted = answer.board.GetValueForRow(row, index);
        if (increment <= accepted || !slot) return;
        const std::int64_t total = slot->quest->total,
                           others = total - battle_.mine.GetValueForRow(row, index) - accepted;
        const ClanQuestsSlotView& view = Part<ClanQuestsSlotsView>("Tasks").GetSlotView(row, index);
        view.SetProgressBar({others, total - accepted, total}, true);
        view.SetIncrementValueText(accepted);
        Light(view, accepted > 0);
    });
}

}  // namespace Qarn
