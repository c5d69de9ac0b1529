/*
 * Answers questions about raids from two sources. A fixed table links each raid id to its button
 * sprites and to a run of four material tiers, and serves the sprite lookups and the legendary
 * check. The search for the raid to play uses the raids in the configuration instead: it looks
 * through the rewards of each grade, follows prizes into what they can contain, and ranks the
 * grades that fit.
 */
#include "cards/rewards/RaidUtils.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <utility>

#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "framework/Logging.h"
#include "map/ScavengeRewardDrawMechanism.h"
#include "shell/Game.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

struct Raid {
    std::string_view id, buttonSprite, combinedButtonSprite;
    MaterialId firstMaterial;  // of four tiers

    // Returns 0 if the raid doesn't give the material.
    std::int32_t TierOf(MaterialId material) const {
        // Needs the four tiers of a material to have consecutive values in MaterialId. A material
        // two places after firstMaterial gets 2 + 1 = 3. One place before it gives 0 and four
        // places after it gives 5, which both count as no tier.
        const std::int32_t tier = static_cast<std::int32_t>(material) - static_cast<std::int32_t>(firstMaterial) + 1;
        return tier >= 1 && tier <= 4 ? tier : 0;
    }
};

constexpr Raid RAIDS[] = {
    {"generic", "dash_raid_legion", "dash_raid_legion", MaterialId::FAIRYDUST_1},
    {"tower", "dash_raid_orc_clover", "dash_raid_combo_clover", MaterialId::FOURLEAFCLOVER_1},
    {"unit", "dash_raid_orc_dice", "dash_raid_combo_dice", MaterialId::LUCKYDICE_1},
    {"spell", "dash_raid_orc_rabbitfoot", "dash_raid_combo_rabbitfoot", MaterialId::RABBITFOOT_1},
    {"equipment", "dash_raid_orc_horseshoe", "dash_raid_combo_horseshoe", MaterialId::HORSESHOE_1},
};

const Raid* FindRaid(MaterialId material) {
    const auto* raid = std::ranges::find_if(RAIDS, [&](const Raid& each) { return each.TierOf(material) > 0; });
    return raid == std::end(RAIDS) ? nullptr : raid;
}

// The member pointer selects which of the two sprites is read, so that both getters share the
// lookup and its error handling.
std::string_view SpriteOf(std::string_view raidId, std::string_view Raid::* sprite, const char* error) {
    const auto* raid = std::ranges::find(RAIDS, raidId, &Raid::id);
    Logging::AssertFormat(raid != std::end(RAIDS), error, raidId);
    // Checked again because the code can go on after a failed assertion, and the end of the table
    // must not be dereferenced.
    return raid == std::end(RAIDS) ? "" : raid->*sprite;
}

}  // namespace

std::string_view RaidUtils::GetRaidButtonSpriteName(std::string_view raidId) {
    return SpriteOf(raidId, &Raid::buttonSprite, "Failed to get raid button icon for specific raid with id {0}.");
}

std::string_view RaidUtils::GetCombinedRaidButtonSpriteName(std::string_view raidId) {
    return SpriteOf(raidId, &Raid::combinedButtonSprite,
                    "Failed to get combined raid button icon for specific raid with id {0}.");
}

// Whether the reward is the material, or a surprise that can turn out to be it.
static bool CanBring(const RewardItem& reward, MaterialId material) {
    // Variants are equal if they hold the same alternative with the same value, so a card or chest
    // with the same number doesn't match.
    if (reward.id == RewardItem::Id(material)) return true;
    if (reward.type != RewardItemType::NEST_PRIZE) return false;
    const auto& prizes = Configuration().RewardsData().NestPrizesData();
    const auto* prize = prizes.GetNestPrize(std::get<NestPrizeId>(reward.id));
    // A prize can contain further prizes, hence the recursion. An unknown prize brings nothing.
    return prize && std::ranges::any_of(ScavengeRewardDrawMechanism::Unroll(*prize),
                                        [=](const auto& each) { return CanBring(each.item, material); });
}

static bool HasReward(const GameConfigs::LibRaidGrade& grade, MaterialId material) {
    const auto isFound = [=](const RewardItem& reward) { return CanBring(reward, material); };
    return std::ranges::any_of(grade.levelRewards,
                               [&](const RewardItemList& rewards) { return std::ranges::any_of(rewards, isFound); });
}

const GameConfigs::LibRaid* RaidUtils::FindCorrectRaid(const GameConfigs::LibRaidsData& raids, MaterialId material,
                                                       std::int32_t avatarLevel, GameConfigs::NetworkTime now) {
    // How many levels the player lacks for the material's grade, and the time until the raid opens.
    using Order = std::pair<std::int32_t, Engine::TimeSpan>;
    const GameConfigs::LibRaid* first = nullptr;
    Order orderOfFirst;
    for (const GameConfigs::LibRaid& raid : raids.Raids()) {
        for (const auto& [key, grade] : raid.grades) {
            if (!HasReward(grade, material)) continue;
            // Pairs compare their first parts first, so missing levels outweigh any waiting time.
            // At avatar level 6, a grade for level 5 that opens in two hours has (0, 2 h) and
            // beats one for level 8 with (2, 0 h). Without the lower limit of 0, levels beyond the
            // required one would count as an advantage.
            const Order order(std::max(raids.GetRequiredAvatarLevel(grade) - avatarLevel, 0),
                              raid.scheduler.GetTimeUntil(now));
            // On a tie the raid that comes earlier in the configuration stays.
            if (first && order >= orderOfFirst) continue;
            first = &raid;
            orderOfFirst = order;
        }
    }
    return first;
}

bool RaidUtils::EvolveMaterialIsLegendary(MaterialId material) {
    const Raid* raid = FindRaid(material);
    return raid && raid->TierOf(material) == 4;
}

}  // namespace Qarn
