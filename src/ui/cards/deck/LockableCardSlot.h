#pragma once

#include "cards/CardGroup.h"
#include "engine/base/OrderedMap.h"
#include "ui/cards/deck/CardSlot.h"

namespace Engine {
class Label;
}

namespace Qarn {

// Component of ui/LockableCardSlot: a slot of a deck that can be locked, where a level can forbid groups of cards, and
// that can hold a shard, which is a borrowed card.
class LockableCardSlot : public CardSlot {
public:
    bool IsInsertable(const Card& card) const override { return !isLocked_ && CardSlot::IsInsertable(card); }
    void InsertCard(const Card& card) override;
    void ClearCard() override;

    bool IsLocked() const { return isLocked_; }
    void SetLockState(bool isLocked);
    // Says what opens the slot.
    Engine::Label& SlotLockText() const { return *cardSlotLockText_; }

    // Cards of this group get a mark if they are in the slot.
    void AddProhibitedCardGroup(CardGroup group) { prohibitedCardGroups_.Add(group); }
    bool IsProhibited() const;
    void HideProhibitedRoot();

    // A shard can't be dragged, and locks the slot. It looks like one unless it is the player's own card.
    void InsertShard(const Card& card);
    bool IsFixed() const override { return hasShard_; }

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SceneObject> cardSlotLock_, prohibitedObjectRoot_;
    Engine::Ref<Engine::Label> cardSlotLockText_;
    Engine::OrderedSet<CardGroup> prohibitedCardGroups_;
    bool isLocked_ = false, hasShard_ = false;
};

}  // namespace Qarn
