/*
 * Adds up what the clan's members have done for one slot, and shows such sums as three fills and a
 * number. Of makes the sums from the boards of the players, and SetValues scales them to the
 * task's total. Sums with a battle's increment come from the caller, since Of leaves that field at
 * 0.
 */
#include "screens/clanquests/tasks/ClanQuestsProgressBar.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "clans/ClanQuests.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "localization/FormatUtils.h"

namespace Qarn {

using Engine::Image;

ENGINE_COMPONENT(ClanQuestsProgressBar);

ClanQuestsSlotValues ClanQuestsSlotValues::Of(const ClanQuests& quests, std::size_t row, std::size_t slot) {
    ClanQuestsSlotValues values;
    for (const ClanQuestsPlayer& player : quests.players) {
        const std::int64_t value = player.board.GetValueForRow(row, slot);
        values.all += value;
        // The player's own part is only in `all`, so the difference between the two sums is what
        // they have done.
        if (!player.playerIsSelf) values.others += value;
    }
    return values;
}

void ClanQuestsProgressBar::SetValues(const ClanQuestsSlotValues& values, std::int64_t total, bool animate) {
    const std::pair<const char*, std::int64_t> layers[] = {
        {"Others", values.others}, {"Mine", values.all}, {"Increment", values.withIncrement}};
    // With a total of 200, the values 50, 80 and 100 fill 0.25, 0.4 and 0.5 of the bar. A total
    // below 1 fills each layer and avoids a division by zero.
    for (const auto& [name, value] : layers) {
        auto& layer = Part<Image>(name);
        const float amount =
            total < 1 ? 1 : std::clamp(static_cast<float>(value) / static_cast<float>(total), 0.0f, 1.0f);
        // A tween that still runs would go on changing the fill after the new amount is set.
        Engine::Tween::KillAll(layer);
        if (animate) {
            Engine::Tween::To(layer, &Image::FillAmount, &Image::SetFillAmount, amount, FILL_BAR_DURATION);
        } else {
            layer.SetFillAmount(amount);
        }
    }
    // The increment's sum may be 0, so the larger one counts. It stops at the total: 190 and 230
    // of 200 show as 200.
    const std::int64_t done = std::min(std::max(values.all, values.withIncrement), total);
    Part<Engine::Label>("Number").SetText(
        fmt::format("{} / {}", FormatUtils::FormatNumber(done), FormatUtils::FormatNumber(total)));
}

}  // namespace Qarn
