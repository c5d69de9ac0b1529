#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "engine/async/Routine.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tween.h"
#include "framework/events/Slot.h"
#include "ui/popups/CustomClosablePopup.h"
#include "ui/purchases/Purchase.h"

namespace Qarn {

class AttendanceDayItemView;

// The calendar of this month's daily rewards.
class AttendanceRewardsPopup final : public CustomClosablePopup {
public:
    void OnCreate() override;
    void Open() override;
    void Close() override;
    void Fields(Engine::FieldReader& f) override;

protected:
    void HandlePopupOpened() override;

private:
    void CreateDays();
    void Draw();
    void DrawTimes();
    void ScrollTo(const AttendanceDayItemView& day);

    void HandleClaimButton();
    // What the player can catch up on now. Tells them if there is nothing.
    std::optional<Purchase> MissedReward();
    // Stamps the day, and then shows what the player has got.
    void Celebrate(const std::optional<RewardItemList>& rewards);
    void ShowLoot();
    static void ShowInfo();
    // Tells players once that they can catch up.
    static void ExplainCatchUp();

    Engine::Template dayPrefab_;
    Brimwick::Events::Slot evtSlot_;
    std::vector<Engine::Ref<AttendanceDayItemView>> days_;
    RewardItemList loot_;  // that the player has got, but not seen
    Engine::Tween showLoot_;
};

}  // namespace Qarn
