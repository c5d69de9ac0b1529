#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "cards/FuseEvolveCardIdent.h"
#include "config/LibOffersData.h"
#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"
#include "save/SavedMap.h"

namespace Qarn {

// What a special offer is made from. Each type has only some of the fields.
struct SpecialOfferContent final : JsonRecord {
    using LibSpecialOfferItem = GameConfigs::LibSpecialOfferItem;

    SpecialOfferContentType type = SpecialOfferContentType::Item;
    std::string itemId;        // the offer in the configuration, for Item and Churning
    FuseEvolveCardIdent card;  // for Card, which has what the card needs for its second rank, and Churning
    RewardBundle goods;        // for Material, like the next one
    PaymentMethod paymentMethod{0};

    static SpecialOfferContent Item(std::string itemId);
    static SpecialOfferContent Card(const FuseEvolveCardIdent& card);
    static SpecialOfferContent Material(MaterialsCollection materials, std::int32_t tenthsOfGems);
    static SpecialOfferContent Churning(std::string itemId, const FuseEvolveCardIdent& card);

    // Whether both are the same offer. Two of materials always are.
    bool IsSame(const SpecialOfferContent& other) const {
        return type == other.type && itemId == other.itemId && card == other.card;
    }
    // Returns no value if the configuration doesn't have the item or the card any more.
    std::optional<LibSpecialOfferItem> GetItem() const;

private:
    void Fields(JsonFields& f) override;
};

struct SpecialOfferSlotSaveData final : JsonRecord {
    SpecialOfferContent content;
    Engine::DateTime expirationDate;

    bool IsActive() const;

private:
    void Fields(JsonFields& f) override;
};

// The special offers that the shop has for the player: at most one in each slot.
class SpecialOffersSaveData final : public JsonRecord {
public:
    explicit SpecialOffersSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    // Whether the player has seen the starter kits, and the one that is paid with tokens.
    bool HasSeenStarterKits() const { return hasSeenStarterKits_; }
    void SetHasSeenStarterKits(bool seen);
    bool HasSeenBRELLCOINStarterKit() const { return hasSeenTokenStarterKit_; }
    void SetHasSeenBRELLCOINStarterKit(bool seen);

    const SavedMap<SpecialOfferSlot, SpecialOfferSlotSaveData>& Slots() const { return slots_; }
    // Returns an offer that begins now, or no value if the content isn't in the configuration.
    static std::optional<SpecialOfferSlotSaveData> CreateSlot(SpecialOfferContent content);
    // The slot must be free.
    void AddSlot(SpecialOfferSlot slot, SpecialOfferSlotSaveData offer);
    void RemoveSlot(SpecialOfferSlot slot);
    // Logs an error and returns null if the slot is free.
    const SpecialOfferSlotSaveData* GetGeneratedSpecialOffer(SpecialOfferSlot slot) const;

    std::vector<SpecialOfferSlot> GetActiveOffers() const;
    std::int32_t GetUnseenOffersCount() const;
    // These return no value if there is none.
    std::optional<SpecialOfferSlot> GetSpecialOfferWithMinTimeLeft() const;
    // Also the one that ends first. But an offer for real money isn't replaced by a later one for gems, of which there
    // is a new one each day.
    std::optional<SpecialOfferSlot> GetSpecialOfferForDashboardBox() const;

    // A slot is busy while it has an offer, and as long as the next one has to wait.
    bool IsSlotBusy(SpecialOfferSlot slot) const;
    void SetSlotCooldown(SpecialOfferSlot slot, Engine::DateTime end) { cooldowns_.Set(slot, end); }

    // Offers for players who may leave have a card that was drawn for the player. When such an offer is bought, the
    // save keeps it, because its slot can be empty or have another offer when the purchase arrives. Returns whether the
    // store's product is such an offer.
    bool KeepForPurchase(const std::string& iapId);
    // Returns the kept offer, or else that of the slot. Null if there is none.
    const SpecialOfferContent* FindContentForPurchase(std::string_view iapId) const;
    // The player has got the offer. Another one that has taken its slot stays.
    void RemoveBought(std::string_view iapId, const SpecialOfferContent& content);

    // Offers of the configuration that the player doesn't get again.
    void AddConsumedItem(const std::string& id);
    bool IsItemConsumed(std::string_view id) const { return consumedItems_.Contains(id); }
    // Slots whose offer the player has seen.
    void AddSeenItem(SpecialOfferSlot slot);
    bool HasSeenItem(SpecialOfferSlot slot) const { return seenItems_.Contains(Engine::Enum::Describe(slot)); }

private:
    void Fields(JsonFields& f) override;
    void OnSlotChanged();

    ModifiedHook modified_;
    SavedMap<SpecialOfferSlot, SpecialOfferSlotSaveData> slots_;
    SavedMap<SpecialOfferSlot, Engine::DateTime> cooldowns_;
    Engine::OrderedMap<std::string, SpecialOfferContent> keptForPurchases_;  // by the store's id
    Engine::OrderedSet<std::string> consumedItems_, seenItems_;
    bool hasSeenStarterKits_ = false, hasSeenTokenStarterKit_ = false;
};

// The gifts that the player has claimed.
class SpecialGiftsSaveData final : public JsonRecord {
public:
    void AddClaimedItem(const std::string& id);
    bool IsItemClaimed(std::string_view id) const { return claimedItems_.Contains(id); }

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedSet<std::string> claimedItems_;
};

}  // namespace Qarn
