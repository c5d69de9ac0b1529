/*
 * Hands out the slot views of a board by position and creates them when they are first asked for.
 * Each view's click is passed on together with its position, which the view itself doesn't know.
 */
#include "screens/clanquests/tasks/ClanQuestsSlotsView.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "framework/extensions/EngineExtensions.h"
#include "screens/clanquests/tasks/ClanQuestsSlotView.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsSlotsView);

ClanQuestsSlotView& ClanQuestsSlotsView::GetSlotView(std::size_t row, std::size_t slot) {
    const SlotViewPosition position(row, slot);
    // A new position gets a null entry; the reference lets the code below fill it in place.
    ClanQuestsSlotView*& view = slots_[position];
    if (!view) {
        Engine::SceneObject& list = rowPrefab_ ? GetRow(row).Part("Slots") : Object();
        view = &Instantiate(slotPrefab_, &list).Require<ClanQuestsSlotView>();
        view->Clicked.Add(this, [this, position](ClanQuestsSlotView& clicked) { SlotViewClicked(position, clicked); });
    }
    return *view;
}

// Creates the rows before it too: asking an empty list for row 2 makes rows 0, 1 and 2. Children
// are counted as rows, so nothing else may be put under this object.
Engine::SceneObject& ClanQuestsSlotsView::GetRow(std::size_t row) {
    while (Object().Children().size() <= row) Instantiate(rowPrefab_, &Object());
    return *Object().Children()[row];
}

void ClanQuestsSlotsView::Reset() {
    // The map has plain pointers to views that the next line destroys, so both must go together.
    slots_.clear();
    Brimwick::Extensions::DestroyChildrenImmediate(Object());
}

void ClanQuestsSlotsView::Fields(Engine::FieldReader& f) { f("slotPrefab", slotPrefab_)("rowPrefab", rowPrefab_); }

}  // namespace Qarn
