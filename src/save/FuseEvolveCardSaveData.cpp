/*
 * Holds the player's cards, the battle decks that refer to them, and the duplicates that wait to
 * be converted. Cards live in a collection keyed by ident, while decks and the conversion list
 * store just idents, so reading those looks the cards up and passes over the ones not owned. A new
 * card goes into the collection and a repeated one raises its duplicate count. Duplicates can
 * later be turned into rewards, and a counter on the card records how many are used up. Card
 * pointers handed out lead into the collection and end with ClearAllLumps.
 */
#include "save/FuseEvolveCardSaveData.h"

#include <algorithm>

#include "cards/CardEvents.h"
#include "cards/equipment/EquipmentType.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/rewards/CardConversionMechanism.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "quests/QuestManager.h"
#include "save/AvatarSaveData.h"
#include "save/PlayerLogEntries.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

// Reads the ident and the numbers from the same object. Without a descriptor for the ident no card
// can be built, and CardCollection then keeps the entry as it was.
std::optional<FuseEvolveCardSaveLump> FuseEvolveCardSaveLump::CreateFromJson(const Json& json) {
    FuseEvolveCardIdentSaveLump ident;
    ident.Load(json);
    const FuseEvolveCardDescriptor* descriptor = CardLibrary().GetCardDescriptor(ident.CardIdent());
    if (!descriptor) return std::nullopt;

    std::int32_t rank = 0, level = 0, dups = 0;
    JSONObjectUtils::GetField(json, rank, "Rank");
    JSONObjectUtils::GetField(json, level, "Level");
    JSONObjectUtils::GetField(json, dups, "Dups");
    // A card below the first rank or level could never be upgraded again.
    FuseEvolveCardSaveLump lump(
        Card(*descriptor, std::max(rank, Card::MINIMUM_RANK), std::max(level, Card::MINIMUM_LEVEL), dups));
    JSONObjectUtils::GetField(json, lump.converts_, "Converts");
    JSONObjectUtils::GetField(json, lump.isNew_, "IsNew");
    return lump;
}

// Starts from the ident's fields, so that CreateFromJson can read everything from one object.
// Converts and IsNew are left out when they are 0 and false.
Json FuseEvolveCardSaveLump::Save() const {
    Json json = FuseEvolveCardIdentSaveLump(card_.CardDescriptor().Ident()).Save();
    json.Add("Rank", card_.Rank());
    json.Add("Level", card_.Level());
    json.Add("Dups", card_.Dups());
    if (converts_ > 0) json.Add("Converts", converts_);
    if (isNew_) json.Add("IsNew", true);
    return json;
}

// Entries that the card library doesn't know, and second entries for a card, go to unknown_ rather
// than being lost. From A, A and an unknown X, the first A becomes a card and the other two are
// kept.
void CardCollection::Load(const Json& json) {
    Clear();
    unknown_ = Json::Array();
    const std::vector<Json>& items = json.Values();
    for (std::size_t i = 0; i < items.size(); ++i) {
        JSONObjectUtils::ReadAt(i, [&] {
            auto lump = FuseEvolveCardSaveLump::CreateFromJson(items[i]);
            if (lump && !Contains(lump->GetCard().CardDescriptor().Ident())) {
                Add(std::move(*lump));
            } else {
                unknown_.Append(items[i].Clone());
            }
        });
    }
}

// Cards come before the kept entries, so that of two entries for one card the same one wins at the
// next load.
Json CardCollection::Save() const {
    Json json = Json::Array();
    for (const auto& [ident, lump] : *this) json.Append(lump.Save());
    for (const Json& item : unknown_.Values()) json.Append(item.Clone());
    return json;
}

void FuseEvolveCardSaveData::Fields(JsonFields& f) {
    if (f.IsLoading()) {  // older saves have only one deck
        Deck deck;
        f("BattleDeckCardIdents", deck);
        // This must come before BattleDecks is read, or the old deck would replace the Neutral one
        // from there.
        if (!deck.empty()) battleDecks_.Set(BattleDeckIndex::Neutral, std::move(deck));
    }
    f("CardLumps", lumps_)("VideoAdSlot", videoAdSlot_)("VideoAdSlotCard", videoAdSlotCard_);
    f("BattleDecks", battleDecks_).EnumOr("CurrentBattleDeckIndex", currentBattleDeckIndex_, BattleDeckIndex::Autoplay);
    f.OmitEmpty("UnconvertedCardIdents", unconvertedCardIdents_);
    f.OmitEmpty("IsMultipleBattleDecksEnabled", isMultipleBattleDecksEnabled_);
}

// Relies on the order of the enum: the decks that can be selected lie from Neutral to Cloud.
// Another saved value gives Neutral, but stays in the field until a deck is chosen.
BattleDeckIndex FuseEvolveCardSaveData::CurrentBattleDeckIndex() const {
    const bool canBeSelected =
        currentBattleDeckIndex_ >= BattleDeckIndex::Neutral && currentBattleDeckIndex_ <= BattleDeckIndex::Cloud;
    return canBeSelected ? currentBattleDeckIndex_ : BattleDeckIndex::Neutral;
}

void FuseEvolveCardSaveData::SetCurrentBattleDeckIndex(BattleDeckIndex index) {
    if (index < BattleDeckIndex::Neutral || index > BattleDeckIndex::Cloud || index == currentBattleDeckIndex_) return;
    currentBattleDeckIndex_ = index;
    modified_();
}

void FuseEvolveCardSaveData::SetIsMultipleBattleDecksEnabled(bool isEnabled) {
    isMultipleBattleDecksEnabled_ = isEnabled;
    modified_();
}

void FuseEvolveCardSaveData::SetVideoAdSlot(bool isOpen) {
    videoAdSlot_ = isOpen;
    modified_();
}

void FuseEvolveCardSaveData::SetVideoAdSlotCard(std::optional<FuseEvolveCardIdentSaveLump> card) {
    videoAdSlotCard_ = std::move(card);
    modified_();
}

std::vector<Card*> FuseEvolveCardSaveData::GetAllCards() {
    std::vector<Card*> cards;
    for (auto& [ident, lump] : lumps_) cards.push_back(&lump.GetCard());
    return cards;
}

std::vector<Card*> FuseEvolveCardSaveData::GetAllCardsForGroups(const Engine::OrderedSet<CardGroup>& groups) {
    std::vector<Card*> cards = GetAllCards();
    std::erase_if(cards, [&](const Card* card) { return !groups.Contains(card->CardDescriptor().base.group); });
    return cards;
}

// The collection is keyed by the whole ident, so a search by base has to go through the cards.
bool FuseEvolveCardSaveData::ContainsCardBase(CardBaseId baseId) const {
    return std::ranges::any_of(lumps_, [&](const auto& entry) { return entry.first.baseId == baseId; });
}

bool FuseEvolveCardSaveData::ContainsCardGroup(CardGroup group) const {
    return std::ranges::any_of(
        lumps_, [&](const auto& entry) { return entry.second.GetCard().CardDescriptor().base.group == group; });
}

std::int32_t FuseEvolveCardSaveData::CountLumpsReveal() const {
    return static_cast<std::int32_t>(
        std::ranges::count_if(lumps_, [](const auto& entry) { return entry.second.IsNew(); }));
}

// Sums up all the player's cards, whether or not they are in a deck.
std::int64_t FuseEvolveCardSaveData::GetDeckScore() const {
    std::int64_t score = 0;
    for (const auto& [ident, lump] : lumps_) score += lump.GetCard().Score();
    return score;
}

std::vector<FuseEvolveCardSaveLump*> FuseEvolveCardSaveData::GetBattleDeckLumps(BattleDeckIndex index) {
    std::vector<FuseEvolveCardSaveLump*> found;
    const Deck* deck = battleDecks_.Find(index);
    if (!deck) return found;
    for (const FuseEvolveCardIdentSaveLump& card : *deck) {
        // The result can be shorter than the saved deck, since idents of cards that the player
        // doesn't have are skipped.
        if (FuseEvolveCardSaveLump* lump = GetLumpByCardId(card.CardIdent())) found.push_back(lump);
    }
    return found;
}

std::vector<Card*> FuseEvolveCardSaveData::GetBattleDeckCards(BattleDeckIndex index) {
    std::vector<Card*> cards;
    for (FuseEvolveCardSaveLump* lump : GetBattleDeckLumps(index)) cards.push_back(&lump->GetCard());
    return cards;
}

void FuseEvolveCardSaveData::AddIdentToBattleDeck(BattleDeckIndex index, const FuseEvolveCardIdent& ident) {
    battleDecks_.GetOrAdd(index).emplace_back(ident);
}

void FuseEvolveCardSaveData::SetBattleDeck(BattleDeckIndex index, const std::vector<const Card*>& cards) {
    Deck deck;
    for (const Card* card : cards) deck.emplace_back(card->CardDescriptor().Ident());
    SetBattleDeck(index, std::move(deck));
}

void FuseEvolveCardSaveData::AddFuseEvolveCard(const FuseEvolveCardDescriptor* descriptor) {
    if (!descriptor) return Brimwick::Logging::LogError("Tried to add null card descriptor to player Save");
    if (FuseEvolveCardSaveLump* owned = GetLumpByCardId(descriptor->Ident())) {
        owned->GetCard().AddDups();
    } else {
        FuseEvolveCardSaveLump& lump = lumps_.Add(FuseEvolveCardSaveLump(Card(*descriptor)));
        lump.SetIsNew(true);
        PlayerLogEntries::Add({.command = "CardFound", .target1 = descriptor->LogName()});
        if (descriptor->base.group == CardGroup::EQUIPMENT) {
            PutOnIfSlotIsEmpty(lump.GetCard());
        } else {
            GlobalNotifier::Instance().TriggerAndReport(CardCountChangedEvent());
        }
    }
    modified_();
    // A save that is still being built has no quests yet.
    PlayerSaveData* save = GameManager::PlayerSave();
    if (!save || &save->GetFuseEvolveCardSaveData() != this) return;
    QuestManager::Report({.event = QuestEvent::CardObtain, .card = &GetLumpByCardId(descriptor->Ident())->GetCard()});
}

void FuseEvolveCardSaveData::PutOnIfSlotIsEmpty(const Card& equipment) {
    if (!avatar_) return;
    const EquipmentSlot slot = equipment.GetEquipmentType()->slot;
    const FuseEvolveCardIdent* worn = avatar_->GetEquippedIdent(slot);
    // A slot also counts as empty if it names an item that the player no longer owns, as after
    // ClearAllLumps.
    if (!worn || !ContainsCardIdent(*worn)) avatar_->SetAvatarEquipment(slot, equipment);
}

void FuseEvolveCardSaveData::AddFuseEvolveCards(const std::vector<const FuseEvolveCardDescriptor*>& descriptors) {
    for (const FuseEvolveCardDescriptor* descriptor : descriptors) AddFuseEvolveCard(descriptor);
}

void FuseEvolveCardSaveData::ClearAllLumps() {
    // A new collection also drops the entries in unknown_, which Save would otherwise write again.
    lumps_ = CardCollection();
    battleDecks_ = {};
    modified_();
}

bool FuseEvolveCardSaveData::CanUpgradeLump(const FuseEvolveCardIdent& ident) {
    const FuseEvolveCardSaveLump* lump = GetLumpByCardId(ident);
    return lump && !lump->GetCard().IsMaxed() && PlayerSave().HasUpgradeResource(lump->GetCard().GetUpgradeCost());
}

bool FuseEvolveCardSaveData::CanRankUpLump(const FuseEvolveCardIdent& ident) {
    // CanUpgradeLump comes first because it is false for a card that isn't owned, for which the
    // lookup after it would give null.
    return CanUpgradeLump(ident) && GetLumpByCardId(ident)->GetCard().IsEvolvePossible();
}

LumpUpgradeResult FuseEvolveCardSaveData::UpgradeLump(const FuseEvolveCardIdent& ident) {
    if (!CanUpgradeLump(ident)) return {};
    Card& card = GetLumpByCardId(ident)->GetCard();
    // The cost is taken before the level or rank changes, as it belongs to the card's present
    // state.
    const FuseEvolveUpgradeCost cost = card.GetUpgradeCost();
    PlayerSaveData& save = PlayerSave();
    for (const MaterialAmount& material : cost.materials) save.SubtractMaterial(material.id, material.count);
    save.SubtractCurrency(CurrencyType::Gold, cost.gold, "UpgradeCard");

    if (card.IsFusePossible()) {
        card.AddLevel();
        QuestManager::Report({.event = QuestEvent::CardFuse, .card = &card});
        return {true, LumpUpgradeType::Fuse};
    }
    // CanUpgradeLump has ruled out maxed cards, so one that can't gain a level gets a rank
    // instead.
    card.AddRank();
    return {true, LumpUpgradeType::Evolve};
}

FuseEvolveCardSaveLump* FuseEvolveCardSaveData::FindUpgradeableLump() {
    for (auto& [ident, lump] : lumps_) {
        if (CanUpgradeLump(ident)) return &lump;
    }
    return nullptr;
}

std::vector<FuseEvolveCardIdent> FuseEvolveCardSaveData::FindDuplicateCard() const {
    std::vector<FuseEvolveCardIdent> duplicates;
    for (const auto& [ident, lump] : lumps_) {
        const std::int32_t count = std::min(lump.GetCard().Dups() - lump.Converts(), MaxDuplicatesAtOnce);
        // With 5 duplicates and 2 converted, the ident is listed 3 times, or fewer if
        // MaxDuplicatesAtOnce is lower. The test keeps a negative difference out of insert, which
        // would take it for a huge size.
        if (count > 0) duplicates.insert(duplicates.end(), count, ident);
    }
    return duplicates;
}

// Leaves out cards that aren't owned. An ident that was added twice comes back twice, once for
// each duplicate to convert.
std::vector<FuseEvolveCardIdent> FuseEvolveCardSaveData::GetUnconvertedCardIdents() const {
    std::vector<FuseEvolveCardIdent> idents;
    for (const FuseEvolveCardIdentSaveLump& card : unconvertedCardIdents_) {
        if (ContainsCardIdent(card.CardIdent())) idents.push_back(card.CardIdent());
    }
    return idents;
}

void FuseEvolveCardSaveData::AddUnconvertedCardIdents(const std::vector<FuseEvolveCardIdent>& idents) {
    for (const FuseEvolveCardIdent& ident : idents) unconvertedCardIdents_.emplace_back(ident);
    modified_();
}

void FuseEvolveCardSaveData::ClearUnconvertedCardIdents() {
    if (unconvertedCardIdents_.empty()) return;
    unconvertedCardIdents_.clear();
    modified_();
}

// Gives the rewards itself, so the returned sum tells the caller what was given and must not be
// added once more.
RewardItemList FuseEvolveCardSaveData::ConvertUnconvertedCards() {
    RewardItemList sum;
    // The loop runs over a copy, so rewards that change the save don't disturb it. The idents in
    // it are owned, which lets the lookup be used without a test for null.
    for (const FuseEvolveCardIdent& ident : GetUnconvertedCardIdents()) {
        FuseEvolveCardSaveLump& lump = *GetLumpByCardId(ident);
        if (!lump.HasUnconvertedDuplicate()) continue;
        // Counted at once, so that the test above sees the new number if the same ident comes
        // again.
        lump.AddConverts();
        const auto rewards = CardConversionMechanism::GetCardConversionRewards(lump.GetCard().CardDescriptor());
        for (const RewardItem& reward : rewards) {
            reward.AddToPlayerSave();
            sum.Add(reward);
        }
    }
    ClearUnconvertedCardIdents();
    return sum;
}

}  // namespace Qarn
