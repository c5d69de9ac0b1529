#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "cards/BattleDeckIndex.h"
#include "cards/Card.h"
#include "cards/CardGroup.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/FuseEvolveCardIdentSaveLump.h"
#include "cards/rewards/RewardItem.h"
#include "data/json/Json.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"
#include "save/SavedMap.h"

namespace Qarn {

class AvatarSaveData;

// A card in the player's collection.
class FuseEvolveCardSaveLump {
public:
    explicit FuseEvolveCardSaveLump(Card card) : card_(std::move(card)) {}

    Card& GetCard() { return card_; }
    const Card& GetCard() const { return card_; }

    // Duplicates of the card that the player has already converted into rewards.
    std::int32_t Converts() const { return converts_; }
    void AddConverts() { ++converts_; }
    bool HasUnconvertedDuplicate() const { return converts_ < card_.Dups(); }

    // Whether the player hasn't seen the card in the collection yet.
    bool IsNew() const { return isNew_; }
    void SetIsNew(bool isNew) { isNew_ = isNew; }

    // Returns no value if this version of the game doesn't know the card.
    static std::optional<FuseEvolveCardSaveLump> CreateFromJson(const Json& json);
    Json Save() const;

private:
    Card card_;
    std::int32_t converts_ = 0;
    bool isNew_ = false;
};

enum class LumpUpgradeType { Fuse, Evolve };

struct LumpUpgradeResult {
    bool upgradeSuccess = false;
    LumpUpgradeType upgradeType = LumpUpgradeType::Fuse;
};

// The player's cards, in the order in which the player got them. A card's address stays the same. Cards that only newer
// versions of the game know aren't among them, but are saved again.
class CardCollection : public Engine::OrderedMap<FuseEvolveCardIdent, FuseEvolveCardSaveLump> {
public:
    FuseEvolveCardSaveLump& Add(FuseEvolveCardSaveLump lump) {
        const FuseEvolveCardIdent ident = lump.GetCard().CardDescriptor().Ident();
        return OrderedMap::Add(ident, std::move(lump));
    }

    // Replaces what was there.
    void Load(const Json& json);
    Json Save() const;

private:
    Json unknown_;
};

// The cards that the player owns, and the decks for battles.
class FuseEvolveCardSaveData final : public JsonRecord {
public:
    using Deck = std::vector<FuseEvolveCardIdentSaveLump>;

    // The avatar, if there is one, puts on new equipment.
    explicit FuseEvolveCardSaveData(ModifiedHook modified, AvatarSaveData* avatar = nullptr)
        : modified_(std::move(modified)), avatar_(avatar) {}

    // The deck that the player selected last. Only Neutral, Sun, Moon and Cloud can be selected.
    BattleDeckIndex CurrentBattleDeckIndex() const;
    void SetCurrentBattleDeckIndex(BattleDeckIndex index);
    // Whether the player has a deck for each affinity domain.
    bool IsMultipleBattleDecksEnabled() const { return isMultipleBattleDecksEnabled_; }
    void SetIsMultipleBattleDecksEnabled(bool isEnabled);
    // An additional slot of the deck for the next battle, which the player opens by watching an ad.
    bool VideoAdSlot() const { return videoAdSlot_; }
    void SetVideoAdSlot(bool isOpen);
    const std::optional<FuseEvolveCardIdentSaveLump>& VideoAdSlotCard() const { return videoAdSlotCard_; }
    void SetVideoAdSlotCard(std::optional<FuseEvolveCardIdentSaveLump> card);

    CardCollection& GetAllLumps() { return lumps_; }
    const CardCollection& GetAllLumps() const { return lumps_; }
    std::vector<Card*> GetAllCards();
    std::vector<Card*> GetAllCardsForGroups(const Engine::OrderedSet<CardGroup>& groups);
    // Returns null if the player doesn't own the card.
    FuseEvolveCardSaveLump* GetLumpByCardId(const FuseEvolveCardIdent& ident) { return lumps_.Find(ident); }
    bool ContainsCardIdent(const FuseEvolveCardIdent& ident) const { return lumps_.Contains(ident); }
    bool ContainsCardBase(CardBaseId baseId) const;
    bool ContainsCardGroup(CardGroup group) const;
    // Returns the number of cards that the player hasn't seen in the collection yet.
    std::int32_t CountLumpsReveal() const;
    std::int64_t GetDeckScore() const;

    const SavedMap<BattleDeckIndex, Deck>& GetAllDecks() const { return battleDecks_; }
    // These leave out the cards of the deck that the player doesn't own.
    std::vector<FuseEvolveCardSaveLump*> GetBattleDeckLumps(BattleDeckIndex index);
    std::vector<Card*> GetBattleDeckCards(BattleDeckIndex index);
    // Changes of decks don't make the save dirty: the deck screen does so when it is closed.
    void AddIdentToBattleDeck(BattleDeckIndex index, const FuseEvolveCardIdent& ident);
    void SetBattleDeck(BattleDeckIndex index, const std::vector<const Card*>& cards);
    void SetBattleDeck(BattleDeckIndex index, Deck deck) { battleDecks_.Set(index, std::move(deck)); }

    // Adds a new card, or a duplicate if the player owns it already. The avatar puts on new equipment if it has none in
    // that slot. Logs an error for null.
    void AddFuseEvolveCard(const FuseEvolveCardDescriptor* descriptor);
    void AddFuseEvolveCards(const std::vector<const FuseEvolveCardDescriptor*>& descriptors);
    // Removes all cards and decks.
    void ClearAllLumps();

    // Whether the player owns the card, it can go up, and the player can pay for that. CanRankUpLump is only true if
    // the next upgrade is another rank.
    bool CanUpgradeLump(const FuseEvolveCardIdent& ident);
    bool CanRankUpLump(const FuseEvolveCardIdent& ident);
    // Pays for the card's next level or rank. Does nothing if it can't be upgraded.
    LumpUpgradeResult UpgradeLump(const FuseEvolveCardIdent& ident);
    // Returns the first card that can be upgraded, or null.
    FuseEvolveCardSaveLump* FindUpgradeableLump();

    // A damaged save can have billions of duplicates.
    static constexpr std::int32_t MaxDuplicatesAtOnce = 1000;
    // Returns the duplicates that can be converted into rewards. A card with several is there several times, up to
    // MaxDuplicatesAtOnce.
    std::vector<FuseEvolveCardIdent> FindDuplicateCard() const;
    // The duplicates that the player has been told of, but hasn't converted yet.
    std::vector<FuseEvolveCardIdent> GetUnconvertedCardIdents() const;
    void AddUnconvertedCardIdents(const std::vector<FuseEvolveCardIdent>& idents);
    void ClearUnconvertedCardIdents();
    // Gives the player the rewards for them, and returns their sum. Each duplicate is converted once, even if it was
    // added several times.
    RewardItemList ConvertUnconvertedCards();

private:
    void Fields(JsonFields& f) override;

    void PutOnIfSlotIsEmpty(const Card& equipment);

    ModifiedHook modified_;
    AvatarSaveData* avatar_;
    CardCollection lumps_;
    SavedMap<BattleDeckIndex, Deck> battleDecks_;
    BattleDeckIndex currentBattleDeckIndex_ = BattleDeckIndex::Neutral;
    bool isMultipleBattleDecksEnabled_ = false;
    bool videoAdSlot_ = false;
    std::optional<FuseEvolveCardIdentSaveLump> videoAdSlotCard_;
    Deck unconvertedCardIdents_;
};

}  // namespace Qarn
