#pragma once

#include "engine/base/Enum.h"
#include "framework/events/Slot.h"
#include "ui/kit/MenuSection.h"

namespace Qarn {

// The page of the shop for the shards of an assault: the cards that are forged from them, and more shards for money. It
// closes some days after the assault. What the player has left then must be used before the next assault's page opens.
class ShopShardShopSection final : public MenuSection {
public:
    bool IsAvailable() const override;
    int CountBadge() const override;
    // The player has entered the shop: from now on, shards belong to the assault that the page shows. What was new
    // keeps its badge until the player looks at the page.
    void MarkSeen();
    void Refresh() override;
    void RecycleItems() override;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    // What the page shows. After an assault, chests with shards come first, because they bring more of them.
    enum class State { Open, ExpiredChests, ExpiredShards, Over };

    static State GetState();
    void Draw();
    void DrawTimes();
    void CheckState();
    void UseWhatIsLeft();
    void ShowInfo();

    State state_ = State::Over;  // as shown
    bool isNew_ = false;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
