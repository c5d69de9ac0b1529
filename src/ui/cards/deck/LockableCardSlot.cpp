/*
 * Adds a lock, a mark for prohibited groups, and shards to a card slot. InsertCard and ClearCard
 * extend those of CardSlot. As CardSlot::InsertCard calls the virtual ClearCard, an insertion
 * first drops the mark and the shard of the old card.
 */
#include "ui/cards/deck/LockableCardSlot.h"

#include <tuple>
#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

ENGINE_COMPONENT(LockableCardSlot);

void LockableCardSlot::InsertCard(const Card& card) {
    CardSlot::InsertCard(card);
    prohibitedObjectRoot_->SetActive(IsProhibited());
}

void LockableCardSlot::ClearCard() {
    CardSlot::ClearCard();
    HideProhibitedRoot();
    // Opens the slot if a shard had locked it; without a shard, the lock stays as it is.
    if (std::exchange(hasShard_, false)) SetLockState(false);
}

bool LockableCardSlot::IsProhibited() const {
    const DraggableCardView* view = GetDraggableCardView();
    return view && prohibitedCardGroups_.Contains(view->GetCardView().GetCard().CardDescriptor().base.group);
}

void LockableCardSlot::HideProhibitedRoot() { prohibitedObjectRoot_->SetActive(false); }

void LockableCardSlot::SetLockState(bool isLocked) {
    isLocked_ = isLocked;
    cardSlotLock_->SetActive(isLocked);
}

void LockableCardSlot::InsertShard(const Card& card) {
    PlayerSaveData* save = GameManager::PlayerSave();
    auto* own = save ? save->GetFuseEvolveCardSaveData().GetLumpByCardId(card.CardDescriptor().Ident()) : nullptr;
    const auto stats = [](const Card& card) { return std::tuple(card.Rank(), card.Level(), card.Dups()); };
    // The same ident isn't enough: if the player's card has level 5 and this one level 7, it is
    // shown as a shard. So is any card when there is no save.
    const bool isOwn = own && stats(own->GetCard()) == stats(card);
    InsertCard(card);
    GetDraggableCardView()->SetDraggable(false);
    GetDraggableCardView()->GetCardView().SetShard(!isOwn);
    // Set after InsertCard, whose ClearCard would undo the lock of an earlier shard. Without
    // SetLockState, this doesn't switch on the lock object.
    hasShard_ = isLocked_ = true;
}

void LockableCardSlot::Fields(Engine::FieldReader& f) {
    CardSlot::Fields(f);
    f("cardSlotLock", cardSlotLock_)("cardSlotLockText", cardSlotLockText_);
    f("prohibitedObjectRoot", prohibitedObjectRoot_);
}

}  // namespace Qarn
