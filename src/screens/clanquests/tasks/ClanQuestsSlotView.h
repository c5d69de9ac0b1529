#pragma once

#include <cstdint>

#include "clans/ClanQuests.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "screens/clanquests/tasks/ClanQuestsProgressBar.h"

namespace Engine {
class FigureGraphic;
}

namespace Qarn {

// Dresses the figure of a menu as a member who takes part.
void DressFigure(Engine::FigureGraphic& figure, const ClanQuestsPlayer& player);

// Component of screens/ClanQuests/Slot: a note on the clan's board. It shows the task, then its reward, then who has
// done most for it.
class ClanQuestsSlotView final : public Engine::Component {
public:
    ENGINE_NESTED_ENUM(ViewState, std::int32_t, Incomplete, Claimable, Claimed)
    static constexpr float SCALE_TEXT_DURATION = 0.25f;

    Engine::Event<ClanQuestsSlotView&> Clicked;

    // The member may be null. Keeps what it shows already.
    void Init(ViewState state, const ClanQuestsSetupSlot& slot, const ClanQuestsSlotValues& values,
              const ClanQuestsPlayer* topContributor = nullptr);
    const ClanQuestsSetupSlot& SlotData() const { return slot_; }

    // These are for tasks that aren't complete: what a battle has added to them.
    void SetProgressBar(const ClanQuestsSlotValues& values, bool animate) const;
    void SetIncrementValueText(std::int64_t increment) const;

    void OnCreate() override;

private:
    Engine::SceneObject& ReplaceContent(const char* prefab) const;

    ClanQuestsSetupSlot slot_;
};

}  // namespace Qarn
