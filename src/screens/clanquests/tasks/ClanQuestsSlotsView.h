#pragma once

#include <cstddef>
#include <map>
#include <utility>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/templates/Template.h"

namespace Qarn {

class ClanQuestsSlotView;

// Component of a list with the tasks of a board. If the template names a `rowPrefab`, they are arranged in rows.
class ClanQuestsSlotsView final : public Engine::Component {
public:
    // The row and the place in it, both from 0.
    using SlotViewPosition = std::pair<std::size_t, std::size_t>;

    Engine::Event<SlotViewPosition, ClanQuestsSlotView&> SlotViewClicked;

    // Returns the view at this place, and creates it if it isn't there.
    ClanQuestsSlotView& GetSlotView(std::size_t row, std::size_t slot);
    // The object that has the slots of a row.
    Engine::SceneObject& GetRow(std::size_t row);
    void Reset();

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Template slotPrefab_, rowPrefab_;
    std::map<SlotViewPosition, ClanQuestsSlotView*> slots_;
};

}  // namespace Qarn
