/*
 * Drives a page whose buttons open popups and overlays about rewards, offers, events and results,
 * filled with sample data. LoadPlayer makes sure that there is a player before the buttons are
 * switched on. Several methods then change the player's save or the shared clock, so what one
 * button does can affect what the next one shows. The result and the deck are created from
 * templates, and put the page's top panel back when they are left.
 */
#include "gallery/RewardPopups.h"

#include <string>
#include <utility>
#include <vector>

#include "cards/Card.h"
#include "cards/ChestId.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "clans/ClanEvents.h"
#include "clans/ClanRecords.h"
#include "combat/units/UnitType.h"
#include "config/LibAssaultsData.h"
#include "config/LibChestsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "engine/templates/FieldReader.h"
#include "gallery/ManyCards.h"
#include "inbox/InboxManager.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "localization/LocalizationManager.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "screens/battle/BattleDeckController.h"
#include "screens/battle/BattleResultOverlay.h"
#include "screens/calendar/AttendanceRewardsPopup.h"
#include "screens/events/UpcomingEventPopup.h"
#include "screens/inbox/InboxPopup.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/AttendanceRewardsManager.h"
#include "shop/offers/SpecialOffersManager.h"
#include "shop/purchases/IAPManager.h"
#include "ui/PopupManager.h"
#include "ui/avatar/AvatarLevelUpPopup.h"
#include "ui/messages/StoreReviewPrompt.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/purchases/ChestPurchaseConfirmationPopup.h"
#include "ui/purchases/GemsAnnuityPopups.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"
#include "ui/purchases/SpecialOfferPopup.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/DuplicatedCardLootPopup.h"
#include "ui/rewards/LootListPopup.h"
#include "ui/rewards/PromotionPopup.h"
#include "ui/rewards/SwordsAnimationRewardPopup.h"
#include "ui/vip/VipLevelUpPopup.h"

namespace Gallery {

using namespace Qarn;

ENGINE_COMPONENT(RewardPopups);

void RewardPopups::OnStart() {
    if (GameManager::Instance()) StartRoutine(LoadPlayer());
}

Engine::Routine RewardPopups::LoadPlayer() {
    if (!GameManager::PlayerSave()) co_await GameManager::Instance()->LoadPlayer();
    PanelsManager::Instance()->AddTopPanel(Object(), {.hasBackButton = false});
    // Comes last, as the methods behind the buttons use the player's save.
    Object().Find("Buttons")->SetActive(true);
}

void RewardPopups::LackEnergy() {
    PlayerSaveData& save = PlayerSave();
    // Adds one potion of each kind on every call, so the amounts grow when the popup is opened
    // again.
    for (const MaterialId potion : {MaterialId::ITEM_ENERGY_1, MaterialId::ITEM_ENERGY_3}) save.AddMaterial(potion, 1);
    OpenNotEnoughEnergyPopup();
}

void RewardPopups::BuyChests() {
    OpenChestPurchaseConfirmationPopup(*Configuration().ChestsData().GetChestData(ChestId::GOLD));
}

// A bit of everything, the precious things first.
static RewardItemList Loot(int count) {
    using Type = RewardItemType;
    const RewardItemList some = {
        {Type::CARD, 1, FuseEvolveCardIdent{CardBaseId::SPELL_FIRESTORM, CardRarity::UNCOMMON}},
        {Type::GOLD, 1250, {}},
        {Type::GEMS, 25, {}},
        {Type::CHEST, 2, ChestId::GOLD},
        {Type::CARD, 1, FuseEvolveCardIdent{CardBaseId::SPELL_DEATHRAY, CardRarity::COMMON}},
        {Type::MATERIAL, 12, MaterialId::AMBER_2},
        {Type::ENERGY, 10, {}},
        {Type::MATERIAL, 3, MaterialId::HORSESHOE_3},
    };
    RewardItemList loot;
    // Goes round the list of eight: a count of 5 takes the first five, and 30 takes all of them
    // three times and then the first six. Repeated rewards remain separate entries, and a count of
    // 0 gives an empty list.
    for (int i = 0; i < count; ++i) loot.push_back(some[static_cast<std::size_t>(i) % some.size()]);
    return loot;
}

static void Gain(int count) { ClaimedRewardsDisplayer::GiveRewardsWithGainedLootPopup(Loot(count)); }
void RewardPopups::GainOne() { Gain(1); }
void RewardPopups::GainSome() { Gain(5); }
void RewardPopups::GainMany() { Gain(30); }

void RewardPopups::ReachMilestone() {
    OpenSwordsAnimationRewardPopup(UI::TextMessageConfig{{"CAMPAIGN_MILL"}, {"UI_MENUSCENE_MILESTONE_REACHED"}},
                                   Loot(5))
        .SetPicture("landmarks/campaign_mill");
}

void RewardPopups::ExchangeDuplicates() {
    int count = 0;
    for (auto& [ident, lump] : SavedCards().GetAllLumps()) {
        // The remainders go 1, 2, 0, and the loop runs once more than the remainder, so the lumps
        // get 2, 3, 1 duplicates and then the same again. Each lump thus gets at least one.
        for (int i = ++count % 3; i >= 0; --i) lump.GetCard().AddDups();
    }
    OpenDuplicatedCardLootPopup();
}

void RewardPopups::ListLoot() {
    OpenLootListPopup({.titleKey = "SHOP_ALL_ITEMS",
                       .rewards = Loot(30),
                       .showsAmounts = true,
                       .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
}

void RewardPopups::ReceiveDonations() {
    ClanResourceRequest request;
    request.materialKey = "wood_1";
    ClanResourceDonation robin, marian;
    robin.playerName = "Robin of the Oaks";
    marian.playerName = "Marian";
    robin.count = marian.count = 2;
    // The event carries pointers to locals of this method, so its receivers can use them only
    // until the method returns.
    GlobalNotifier::Instance().Trigger(ClanResourceDonationsEvent(&request, {&robin, &marian}));
}

void RewardPopups::ReachVipLevel() { OpenVipLevelUpPopup(2, 3); }

// Without stars the battle gives 30 gold and 20 experience; with one or more it gives 60 and 40,
// whatever their number. The stars also decide how many rewards are shown.
void RewardPopups::ShowResult(int stars) {
    PanelsManager::Instance()->TopPanel().FreezeResourceBars();
    PlayerSaveData& save = PlayerSave();
    const UnitType avatar = save.GetAvatarSaveData().GetAvatarUnitType();
    // The list stores the address of avatar, so that has to be a named variable that outlives the
    // call of Show.
    std::vector<const UnitType*> heroes = {&avatar};
    for (const Card* card : save.GetFuseEvolveCardSaveData().GetAllCardsForGroups({CardGroup::UNIT})) {
        heroes.push_back(card->GetUnitType());
    }
    const Card ranger(*CardLibrary().GetCardDescriptor({CardBaseId::UNIT_ARTEMIS, CardRarity::COMMON}));
    heroes.push_back(ranger.GetUnitType());
    // There is one reward per star, from the front: two stars give iron and gold. The three
    // entries limit stars to the range 0 to 3, as the iterator would pass the end beyond that.
    const RewardItemList rewards = {{RewardItemType::MATERIAL, 30, MaterialId::IRON_1},
                                    {RewardItemType::GOLD, 30, {}},
                                    {RewardItemType::GEMS, 2, {}}};
    auto& overlay =
        Instantiate(Engine::TemplateOf<BattleResultOverlay>(Engine::Template::Require("screens/Battle/Result")));
    overlay.Show({.stars = stars,
                  .gold = stars > 0 ? 60 : 30,
                  .experience = stars > 0 ? 40 : 20,
                  .rewards = {rewards.begin(), rewards.begin() + stars}},
                 5, heroes);
    // Both buttons do the same here, so "again" starts no battle. The overlay is destroyed first,
    // and then the page gets its top panel back.
    const auto close = [this, &overlay] {
        Destroy(overlay.Object());
        PanelsManager::Instance()->AddTopPanel(Object(), {.hasBackButton = false});
    };
    overlay.LeaveClicked.Add(this, close);
    overlay.AgainClicked.Add(this, close);
}

void RewardPopups::ShowDeck() {
    const auto location = std::make_shared<TestBattleLocation>("level/first_steps");
    // Kept in a member because the deck is given a reference to the level and is used after this
    // method has returned.
    level_ = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle);
    auto& deck =
        Instantiate(Engine::TemplateOf<BattleDeckController>(Engine::Template::Require("screens/Battle/Deck")));
    deck.Init(*level_, location);
    deck.ShowMenu();
    deck.LeaveClicked.Add(this, [this, &deck] {
        deck.HideMenu();
        Destroy(deck.Object());
        PanelsManager::Instance()->AddTopPanel(Object(), {.hasBackButton = false});
    });
}

void RewardPopups::ShowLargeDeck() {
    // 300 is the total to reach, not the number to add, so a second call adds nothing while the
    // collection is that large.
    AddManyCards(300);
    ShowDeck();
}

// The next one each time.
void RewardPopups::ReachLevel() { OpenAvatarLevelUpPopup(++reachedLevel_); }

void RewardPopups::Promote() { OpenPromotionPopup(Loot(4), 3); }
void RewardPopups::MakeOffer() {
    PlayerSave().GetLocalPlayerSaveData().shouldPromptSpecialOffer = true;  // as after a victory
    PlayerSave().GetAvatarSaveData().SetAvatarLevel(5);
    // Runs after the flag and the level have been set, so that it sees the prepared save, and
    // before the popup asks for the daily offer.
    GameManager::Instance()->SpecialOffersManager()->ProcessOffers();
    OpenSpecialOfferPopup({SpecialOfferSlot::Daily});
}
void RewardPopups::AskForRating() { OpenRateAppPopup(); }

void RewardPopups::AnnounceInvasion() {
    // Takes the first configured invasion, so the configuration has to contain one.
    OpenUpcomingInvasionPopup(Configuration().InvasionsData().GetInvasions().front());
}
void RewardPopups::AnnounceAssault() { OpenUpcomingAssaultPopup(Configuration().AssaultsData().Assaults().front()); }

void RewardPopups::ExplainDailyGems() {
    // Takes the first annuity of the map and finds the shop item by its id; both have to exist.
    const auto& annuity = Configuration().AnnuitiesData().GemsAnnuities().begin()->second;
    OpenShopGemsAnnuityAwardedContentInfoPopup(
        Configuration().ShopItemsData().FindShopGemsAnnuityShopItem(annuity.id)->content);
}

// A message of each kind, one of them with a long letter. The second time, the inbox is empty.
void RewardPopups::OpenInbox() {
    InboxSaveData& inbox = PlayerSave().GetInboxSaveData();
    // The new value is computed before the exchange, so this flips the flag and tests what it was:
    // false fills the inbox, true empties it.
    if (std::exchange(hasMail_, !hasMail_)) {
        std::vector<std::string> ids;
        // Collects the ids first, since removing messages during the loop would change the
        // container that it walks through.
        for (const auto& [id, message] : inbox.InboxMessages()) ids.push_back(id);
        inbox.RemoveMessages(ids);
    } else {
        const RewardItemList gems = {{RewardItemType::GEMS, 30, {}}};
        InboxManager::AddMessage({.days = 3, .daysLeft = 27, .totalDays = 60, .length = 30}, gems);
        InboxManager::AddMessage(InboxMessageType::DailyVip,
                                 {{RewardItemType::MATERIAL, 2, MaterialId::ITEM_AUTOMATON_CHARGE_1}});
        InboxManager::AddMessage(InboxMessageType::Offerwall, gems);
        InboxManager::AddMessage(InboxMessageType::AdminCommand, Loot(8));
        const auto product = IAPManager::ProductIds(Configuration()).front();
        // One gift has the first product id of the configuration, the other an invented id, as if
        // it came from a version with more products.
        for (const std::string& id : {product, std::string("of a newer version")}) {
            InboxMessage gift(InboxMessageType::AdminCommand);
            gift.description = "APP_UI_ADMIN_COMMAND_POPUP_TEXT";
            gift.parameters.productId = id;
            inbox.AddMessage(std::move(gift));
        }
        InboxMessage letter(InboxMessageType::Dev);
        letter.description = "FAQ_PROGRESS";
        for (const char* key : {"PROGRESS", "DEVICE", "OFFLINE", "PURCHASE", "ENERGY", "CARDS", "STRONGER", "HARD"}) {
            // Builds a key such as "FAQ_DEVICE_ANSWER" and puts a blank line after each translated
            // answer. Eight answers make up the long letter.
            letter.parameters.message +=
                LocalizationManager::Instance().Translate("FAQ_" + std::string(key) + "_ANSWER").text + "\n\n";
        }
        letter.rewardList = Loot(3);
        inbox.AddMessage(std::move(letter));
    }
    UI::OpenPopup<InboxPopup>();
}

// Opens the calendar of the next season, after a week with two missed days.
void RewardPopups::OpenCalendar() {
    NetworkTimeManager& clock = NetworkTimeManager::Instance();
    AttendanceRewardsManager& calendar = AttendanceRewardsManager::Instance();
    // Starts at the beginning of a month: from 10 March the next month begins on 1 April, and two
    // months more give 1 June. Since this counts from the shared clock, another call moves on to a
    // later month.
    clock.SetNetworkTimestamp(
        AttendanceRewardsManager::CalculateBeginningOfNextMonth(clock.CurrentTime()).AddMonths(2));
    for (int day = 1; day <= 7; ++day) {
        // Claims on days 1, 2, 4, 6 and 7. The clock also moves on after a missed day, and stands
        // on day 8 when the popup opens, with no claim made for that day here.
        if (day != 3 && day != 5) calendar.ClaimTodayReward();
        clock.SetNetworkTimestamp(clock.CurrentTime() + Engine::TimeSpan::FromDays(1));
    }
    UI::OpenPopup<AttendanceRewardsPopup>();
}

// The names are plain strings, so the compiler doesn't notice a typing error or a swapped pair.
void RewardPopups::Fields(Engine::FieldReader& f) {
    f.Operation("LackEnergy", &RewardPopups::LackEnergy).Operation("BuyChests", &RewardPopups::BuyChests);
    f.Operation("GainOne", &RewardPopups::GainOne).Operation("GainSome", &RewardPopups::GainSome);
    f.Operation("GainMany", &RewardPopups::GainMany).Operation("ReachMilestone", &RewardPopups::ReachMilestone);
    f.Operation("ExchangeDuplicates", &RewardPopups::ExchangeDuplicates).Operation("ListLoot", &RewardPopups::ListLoot);
    f.Operation("ReceiveDonations", &RewardPopups::ReceiveDonations);
    f.Operation("ReachVipLevel", &RewardPopups::ReachVipLevel);
    f.Operation("ShowDeck", &RewardPopups::ShowDeck).Operation("ShowLargeDeck", &RewardPopups::ShowLargeDeck);
    f.Operation("Lose", &RewardPopups::Lose).Operation("WinOneStar", &RewardPopups::WinOneStar);
    f.Operation("WinTwoStars", &RewardPopups::WinTwoStars).Operation("WinThreeStars", &RewardPopups::WinThreeStars);
    f.Operation("ReachLevel", &RewardPopups::ReachLevel).Operation("Promote", &RewardPopups::Promote);
    f.Operation("MakeOffer", &RewardPopups::MakeOffer);
    f.Operation("AskForRating", &RewardPopups::AskForRating);
    f.Operation("AnnounceInvasion", &RewardPopups::AnnounceInvasion);
    f.Operation("AnnounceAssault", &RewardPopups::AnnounceAssault);
    f.Operation("ExplainDailyGems", &RewardPopups::ExplainDailyGems);
    f.Operation("OpenInbox", &RewardPopups::OpenInbox).Operation("OpenCalendar", &RewardPopups::OpenCalendar);
}

}  // namespace Gallery
