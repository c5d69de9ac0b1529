/*
 * Works out the numbers on the badges of the game's screens from the player's save and the
 * managers. Nothing is stored here: each call counts afresh, and a badge goes away when the state
 * behind it changes. GetBadgeCount picks the count for a screen, while other badges have methods
 * of their own. MarkIntroduced and MarkRaidsIntroduced are the ones that write, by completing
 * tutorial sections. Most counts read the save through PlayerSave, so a player has to be loaded.
 */
#include "notifications/BadgeUtils.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "cards/ShardUtils.h"
#include "cards/chests/ChestManager.h"
#include "cards/equipment/EquipmentType.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "config/LibCampaignsData.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "engine/base/Enum.h"
#include "inbox/InboxManager.h"
#include "map/AssaultManager.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/AttendanceRewardsManager.h"
#include "shop/MerchantUtils.h"
#include "shop/ShardShop.h"
#include "shop/offers/ShopOffer.h"
#include "shop/offers/TimedOfferManager.h"
#include "shop/offers/WalletOffer.h"

namespace Qarn {

// The badge for cards includes equipment for the avatar, which has no case of its own. Screens
// that aren't listed show no badge.
std::int32_t BadgeUtils::GetBadgeCount(GameStateId screen) {
    switch (screen) {
        case GameStateId::Cards:
            return GetCardsBadgeCount() + GetAvatarBadgeCount();
        case GameStateId::Scavenge:
            return GetScavengeBadgeCount();
        case GameStateId::Quests:
            return GetQuestBadgeCount();
        case GameStateId::Missions:
            return GetMissionBadgeCount();
        case GameStateId::Clans:
            return GetClansBadgeCount();
        case GameStateId::Merchant:
            return GetMerchantBadgeCount();
        case GameStateId::Shop:
            return GetShopBadgeCount();
        default:
            return 0;
    }
}

// Completes the lesson that belongs to the screen, unless that has happened already. Screens
// without an entry in the table change nothing.
void BadgeUtils::MarkIntroduced(GameStateId screen) {
    constexpr std::pair<GameStateId, TutorialSectionId> Lessons[] = {
        {GameStateId::Cards, TutorialSectionId::LEVEL_UP_CARDS},
        {GameStateId::Quests, TutorialSectionId::QUESTS_INTRODUCTION},
    };
    TutorialSaveData& tutorial = PlayerSave().GetTutorialSaveData();
    for (const auto& [place, lesson] : Lessons) {
        if (place == screen && !tutorial.HasCompletedTutorialSection(lesson)) {
            tutorial.AddCompletedTutorialSection(lesson);
        }
    }
}

bool BadgeUtils::CanUpgradeCard() { return SavedCards().FindUpgradeableLump(); }

std::int32_t BadgeUtils::GetCardsBadgeCount() { return SavedCards().CountLumpsReveal(); }

// Counts the empty slots that the player could fill, not the pieces of equipment. With two empty
// slots, three pieces for the first and none for the second, the result is 1.
std::int32_t BadgeUtils::GetAvatarBadgeCount() {
    Engine::OrderedSet<EquipmentSlot> empty;
    for (const EquipmentSlot slot : Engine::Enum::Values<EquipmentSlot>()) {
        if (!PlayerSave().GetAvatarSaveData().GetAvatarEquipment(slot)) empty.Add(slot);
    }
    std::int32_t count = 0;
    for (const auto& [ident, lump] : SavedCards().GetAllLumps()) {
        if (empty.IsEmpty()) break;  // this saves reading the stats of all equipment
        // Other cards are skipped before the equipment type is read, which the next line uses
        // without a test.
        if (lump.GetCard().CardDescriptor().base.group != CardGroup::EQUIPMENT) continue;
        // Removing the slot makes further pieces for it count nothing.
        if (empty.Remove(lump.GetCard().GetEquipmentType()->slot)) ++count;
    }
    return count;
}

std::int32_t BadgeUtils::GetScavengeBadgeCount() { return PlayerSave().GetScavengeModeProgress().GetUnseenCount(); }

std::int32_t BadgeUtils::GetQuestBadgeCount() { return GameManager::Instance()->QuestManager()->GetBadgeCount(); }

std::int32_t BadgeUtils::GetMissionBadgeCount() { return Missions().GetBadgeCount(); }

std::int32_t BadgeUtils::GetChestBadgeCount() { return GameManager::Instance()->ChestManager()->GetTotalBadgeCount(); }

std::int32_t BadgeUtils::GetMerchantBadgeCount() {
    // The badge shows as long as the saved generation is behind the present one, and is 1 however
    // many were missed.
    return PlayerSave().GetMerchantSaveData().Generation() < MerchantUtils::GetGeneration() ? 1 : 0;
}

// Adds up news about the membership, messages from others, an available resource request,
// applicants and the clan quests. Without a clan server or a clan player there is nothing to
// count.
std::int32_t BadgeUtils::GetClansBadgeCount() {
    if (!GameManager::Instance()->ClanManager()) return 0;  // there is no server
    const ClanManager& clans = Clans();
    const ClanPlayer* me = clans.ClanPlayer();
    if (!me) return 0;
    using enum ClanPlayerState;
    // Being rejected, kicked or banned counts as one piece of news. Messages are counted just for
    // members.
    std::int32_t count = me->state == Rejected || me->state == Kicked || me->state == Banned ? 1 : 0;
    if (me->state == Member) {
        const std::int64_t unseen =
            clans.ClanSummary().messageCount - PlayerSave().GetClanSaveData().SeenMessagesCount();
        const auto& messages = clans.ClanMessages();
        const auto last = messages.end();
        // The number of unseen messages can exceed those at hand, or be negative if the save has
        // seen more than the clan's total, so it is limited to the list. With a total of 50, 40
        // seen and 6 at hand, the last 6 are looked at; if 2 are the player's own, 4 count.
        const auto first = last - std::clamp<std::int64_t>(unseen, 0, static_cast<std::int64_t>(messages.size()));
        count += static_cast<std::int32_t>(
            std::count_if(first, last, [&](const ClanMessage& message) { return message.senderUserId != me->userId; }));
        if (PlayerSave().GetClanSaveData().HasResourceRequestAvailable()) ++count;
    }
    // Applicants are shown to the owner alone, one for each.
    if (me->rank == ClanPlayerRank::Owner) {
        count += static_cast<std::int32_t>(
            std::ranges::count(clans.ClanPlayers(), ClanPlayerRank::Applicant, &ClanPlayer::rank));
    }
    return count + GetClanQuestBadgeCount();
}

// The season that the player's clan plays. Null if the player can't take part yet.
static const ClanQuestsHeader* GetClanQuests() {
    const GameManager& game = *GameManager::Instance();
    // The manager is null without a server, so this test has to come before the other uses of it.
    if (!game.ClanManager() || !game.ClanManager()->HasJoinedClan()) return nullptr;
    if (!game.CanEnterState(GameStateId::ClanQuests)) return nullptr;
    if (game.ClanQuestsManager()->IsPlayerInWaitingPeriod()) return nullptr;
    const ClanQuestsHeader& quests = game.ClanManager()->ClanSummary().clanQuestsHeader;
    // A header without a valid address means that there is no season to show, and both badges
    // below stay away.
    return quests.address.IsValid() ? &quests : nullptr;
}

std::int32_t BadgeUtils::GetClanQuestBadgeCount() {
    const ClanQuestsHeader* quests = GetClanQuests();
    // Compares the whole address with the one saved for the badge, so any change of it brings the
    // badge back.
    return quests && quests->address != PlayerSave().GetClanSaveData().GetClanQuestSaveData().badgeAddress ? 1 : 0;
}

std::int32_t BadgeUtils::GetClanQuestShopBadgeCount() {
    const ClanQuestsHeader* quests = GetClanQuests();
    const std::int64_t seen = PlayerSave().GetClanSaveData().GetClanQuestSaveData().LastSeenShopStage();
    // Here just the stage counts: a new address with the same stage brings no badge for the shop.
    return quests && quests->address.stage != seen ? 1 : 0;
}

std::int32_t BadgeUtils::GetOffersBadgeCount() {
    const std::vector<ShopOffer> offers = ShopOffer::GetAll();
    const auto isNew = [](const ShopOffer& offer) { return !offer.HasBeenSeen(); };
    const bool isWalletOfferNew = IsWalletOfferAvailable() && !HasSeenWalletOffer();
    // The wallet offer is counted apart from the list and adds 1 if it is new: two unseen offers
    // and a new wallet offer give 3.
    return static_cast<std::int32_t>(std::ranges::count_if(offers, isNew)) + isWalletOfferNew;
}

std::int32_t BadgeUtils::GetShardShopBadgeCount() {
    // Expired shards or chests show the badge even when no shard shop is active, so they are
    // tested first.
    if (ShardUtils::HasExpiredShards() || ShardUtils::HasExpiredShardChests()) return 1;
    if (!Assaults().GetActiveShardShop()) return 0;
    // A shop that hasn't been seen is enough. After that, a single rarity with a badge keeps it at
    // 1, and several don't add up.
    return !ShardUtils::HasSeenShardShop() || std::ranges::any_of(ShardUtils::Rarities, ShardShop::HasBadge) ? 1 : 0;
}

std::int32_t BadgeUtils::GetInboxBadgeCount() { return InboxManager::UnreadMessageCount(); }

std::int32_t BadgeUtils::GetCalendarBadgeCount() {
    return AttendanceRewardsManager::Instance().HasRewardToClaim() ? 1 : 0;
}

std::int32_t BadgeUtils::GetAccountBadgeCount() {
    const bool hasGift = !PlayerSave().GetPlayerTracker().LoginIncentiveReceived();
    const bool isBeginner = AvatarLevel() < 3;
    // All three conditions are needed: a player of level 2 sees no badge, and one of level 3 sees
    // it until the gift is received or the account screen has been opened.
    return hasGift && !isBeginner && !PlayerSave().GetLocalPlayerSaveData().hasSeenAccountScreen ? 1 : 0;
}

bool BadgeUtils::IsNewCampaign(const GameConfigs::LibCampaign& campaign) {
    const CampaignModeProgress& progress = PlayerSave().GetCampaignModeProgress();
    const CampaignProgress* visited = progress.GetCampaignProgress(campaign.campaignId);
    // A campaign without saved progress has a null entry here and counts as unseen. A locked one
    // isn't new, whether it was seen or not.
    return !(visited && visited->seen) && !progress.IsCampaignLocked(campaign);
}

std::int32_t BadgeUtils::GetUnseenCampaignCount(CampaignDifficulty difficulty) {
    const auto campaigns = Configuration().CampaignsData().GetCampaignsWithDifficulty(difficulty);
    return static_cast<std::int32_t>(
        std::ranges::count_if(campaigns, [](const auto* campaign) { return IsNewCampaign(*campaign); }));
}

static TutorialSectionId SectionOf(RaidTier tier) {
    // Each tier other than Generic shares the one section for specific raids.
    return tier == RaidTier::Generic ? TutorialSectionId::RAID_GENERIC : TutorialSectionId::RAID_SPECIFIC;
}

bool BadgeUtils::CheckForTutorialRaidBadge() {
    return CheckForTutorialRaidBadge(RaidTier::Generic) || CheckForTutorialRaidBadge(RaidTier::Specific);
}

bool BadgeUtils::CheckForTutorialRaidBadge(RaidTier tier) {
    // The level required for the Easy difficulty decides when the badge appears. It then stays
    // until the section is completed.
    return AvatarLevel() >= Configuration().RaidsData().GetRequiredAvatarLevel(RaidDifficulty::Easy, tier) &&
           !PlayerSave().GetTutorialSaveData().HasCompletedTutorialSection(SectionOf(tier));
}

void BadgeUtils::MarkRaidsIntroduced(RaidTier tier) {
    // The test also covers the level: if this is called before the player may raid in that tier,
    // nothing is marked, and the badge still appears later.
    if (CheckForTutorialRaidBadge(tier))
        PlayerSave().GetTutorialSaveData().AddCompletedTutorialSection(SectionOf(tier));
}

}  // namespace Qarn
