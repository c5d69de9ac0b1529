/*
 * Declares the notifications about amounts: currencies and other counters of the player or the
 * battle, materials, avatar levels and menu badges. The first group shares ResourceEvent, so a
 * listener reads the new amount through the same getter whichever counter it follows. The material
 * and badge events don't carry the amount, so their listeners have to fetch it themselves.
 */
#pragma once

#include <cstdint>
#include <string_view>

#include "cards/MaterialId.h"
#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

// The player, or the battle, has another amount of something now.
class ResourceEvent : public Brimwick::Events::Event {
public:
    // Takes the amount after the change, not the difference: when 100 becomes 150, pass 150. A
    // listener that wants to show +50 must remember the 100 itself.
    ResourceEvent(std::string_view id, std::int32_t newValue) : Event(id), newValue_(newValue) {}
    std::int32_t NewValue() const { return newValue_; }

private:
    std::int32_t newValue_;
};

// The second template argument brings in NewValue(), and the inherited constructors let the amount
// be passed when the event is created.
struct GoldUpdatedEvent : NamedEvent<"GoldUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct GemsUpdatedEvent : NamedEvent<"GemsUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct ManaUpdatedEvent : NamedEvent<"ManaUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct WaveUpdatedEvent : NamedEvent<"WaveUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct LifeUpdatedEvent : NamedEvent<"LifeUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct EnergyUpdatedEvent : NamedEvent<"EnergyUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct BattleTicketUpdatedEvent : NamedEvent<"BattleTicketUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct ClanQuestsCreditsUpdatedEvent : NamedEvent<"ClanQuestsCreditsUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct ExperienceUpdatedEvent : NamedEvent<"ExperienceUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct VipUpdatedEvent : NamedEvent<"VipUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct ShardsUpdatedEvent : NamedEvent<"ShardsUpdated", ResourceEvent> {
    using NamedEvent::NamedEvent;
};

class MaterialAmountChangedEvent : public NamedEvent<"MaterialAmountChanged"> {
public:
    // The type needs its namespace in front, because the getter below has the same name and hides
    // it inside the class.
    explicit MaterialAmountChangedEvent(Qarn::MaterialId materialId) : materialId_(materialId) {}
    Qarn::MaterialId MaterialId() const { return materialId_; }

private:
    Qarn::MaterialId materialId_;
};

class AvatarLevelUpEvent : public NamedEvent<"AvatarLevelUp"> {
public:
    // Both arguments are plain integers, so the compiler can't notice a swap:
    // AvatarLevelUpEvent(5, 1200) means level 5 with a threshold of 1200.
    AvatarLevelUpEvent(std::int32_t newAvatarLevel, std::int32_t newLevelUpThreshold)
        : newAvatarLevel_(newAvatarLevel), newLevelUpThreshold_(newLevelUpThreshold) {}
    std::int32_t NewAvatarLevel() const { return newAvatarLevel_; }
    std::int32_t NewLevelUpThreshold() const { return newLevelUpThreshold_; }

private:
    std::int32_t newAvatarLevel_;
    std::int32_t newLevelUpThreshold_;
};

// What the badges of the menus count.
struct GemsAnnuitiesChangedEvent : NamedEvent<"GemsAnnuitiesChangedEvent"> {};
// Says only that the count has changed; the new number isn't passed along.
struct CardCountChangedEvent : NamedEvent<"CardCountChangedEvent"> {};
struct QuestCountChangedEvent : NamedEvent<"QuestCountChangedEvent"> {};
struct ChestCountChangedEvent : NamedEvent<"ChestCountChangedEvent"> {};
struct ClanCountChangedEvent : NamedEvent<"ClanCountChangedEvent"> {};
struct ClanQuestCountChangedEvent : NamedEvent<"ClanQuestCountChangedEvent"> {};
struct ClanQuestShopCountChangedEvent : NamedEvent<"ClanQuestShopCountChangedEvent"> {};
struct ScavengeBadgeCountChangedEvent : NamedEvent<"ScavengeBadgeCountChangedEvent"> {};
struct ShopOffersBadgeCountChangedEvent : NamedEvent<"ShopOffersBadgeCountChangedEvent"> {};
struct MissionsBadgeCountUpdated : NamedEvent<"MissionsBadgeCountUpdated"> {};
struct InboxMessagesModifiedEvent : NamedEvent<"InboxMessagesModified"> {};

}  // namespace Qarn
