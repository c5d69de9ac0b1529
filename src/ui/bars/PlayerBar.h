#pragma once

#include <string_view>

#include "engine/templates/TextKey.h"
#include "framework/events/Slot.h"
#include "shell/GlobalNotifier.h"
#include "ui/bars/FillableBar.h"

namespace Qarn {

class PlayerSaveData;

// Base class of bars that show something the player has, and count to the new amount when it changes. A bar that was
// hidden meanwhile counts when it is shown again.
class PlayerBar : public FillableBar {
public:
    // A frozen bar keeps what it shows, until a reward has reached it, for example. Then it counts to the new amount.
    void SetFrozen(bool frozen);

    // What a tap does. By default it explains the bar.
    virtual void HandleTap();

    void OnEnable() override { Update(); }
    void Fields(Engine::FieldReader& f) override;

protected:
    // Shows what the player has.
    virtual void Redraw(bool animate) = 0;
    void UpdateOn(std::string_view eventId);
    // Redraws the bar, unless it is hidden or frozen.
    void Update();

private:
    Brimwick::Events::Slot evtSlot_{GlobalNotifier::Instance()};
    bool isFrozen_ = false;
    const PlayerSaveData* drawnSave_ = nullptr;  // only compared: a bar doesn't count from one account to another
    Engine::TextKey tooltipTitle_, tooltipText_;
};

}  // namespace Qarn
