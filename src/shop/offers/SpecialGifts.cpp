/*
 * Finds the gifts that are scheduled now and not yet claimed, picks one for the dashboard, and
 * gives a gift's rewards to the player. GetAvailableGifts is the base for the other two steps,
 * which add the VIP level through CanClaim. Claims are remembered by gift id in the save, so a
 * claimed gift drops out of the list.
 */
#include "shop/offers/SpecialGifts.h"

#include <algorithm>

#include "cards/rewards/RewardsGiver.h"
#include "config/LibOffersData.h"
#include "config/LibraryManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "shop/VipManager.h"
#include "shop/offers/ScheduleManager.h"

namespace Qarn {

using GameConfigs::LibSpecialGift;

namespace {

const ScheduledEntity* ScheduleOf(const LibSpecialGift& gift) {
    return GameManager::Instance()->ScheduleManager()->FindActive(ScheduledType::SpecialGiftSchedule, gift.id);
}

}  // namespace

// Doesn't look at the schedule. Callers here take the gift from GetAvailableGifts, which has done
// so.
bool SpecialGifts::CanClaim(const LibSpecialGift& gift) {
    return VipManager::VipLevel() >= gift.requiredVipLevel &&
           !PlayerSave().GetSpecialGiftsSaveData().IsItemClaimed(gift.id);
}

// Includes gifts for higher VIP levels. The pointers lead into the configuration's data, so they
// shouldn't be kept longer than it.
std::vector<const LibSpecialGift*> SpecialGifts::GetAvailableGifts() {
    std::vector<const LibSpecialGift*> gifts;
    for (const LibSpecialGift& gift : Configuration().SpecialGiftsData().GetGifts()) {
        const bool isClaimed = PlayerSave().GetSpecialGiftsSaveData().IsItemClaimed(gift.id);
        if (!isClaimed && ScheduleOf(gift)) gifts.push_back(&gift);
    }
    return gifts;
}

const LibSpecialGift* SpecialGifts::GetSpecialGiftForDashboardBox() {
    const LibSpecialGift* first = nullptr;
    for (const LibSpecialGift* gift : GetAvailableGifts()) {
        if (!CanClaim(*gift)) continue;
        // The gift that ends soonest wins: one until 12:00 goes before one until 18:00. With equal
        // ends, the one listed first stays.
        if (!first || ScheduleOf(*gift)->endDate < ScheduleOf(*first)->endDate) first = gift;
    }
    return first;
}

RewardItemList SpecialGifts::Claim(std::string_view id) {
    const std::vector<const LibSpecialGift*> gifts = GetAvailableGifts();
    const auto found = std::ranges::find(gifts, id, &LibSpecialGift::id);
    // An id that is unknown, over or already claimed isn't in the list, so all these cases return
    // no rewards and leave the save alone.
    if (!AccountManager::CanChangePlayerSave() || found == gifts.end() || !CanClaim(**found)) return {};
    const LibSpecialGift& gift = **found;
    RewardItemList rewards;
    {
        // The block ends the hold before SpecialGiftClaimedEvent is sent, so listeners of that
        // event find the claim and the rewards already in the save.
        const GlobalNotifier::Hold hold;
        PlayerSaveData& save = PlayerSave();
        save.GetSpecialGiftsSaveData().AddClaimedItem(gift.id);
        rewards = RewardsGiver::GiveRewards(gift.rewards);
        save.SetDirty();
    }
    GlobalNotifier::Instance().TriggerAndReport(SpecialGiftClaimedEvent());
    return rewards;
}

}  // namespace Qarn
