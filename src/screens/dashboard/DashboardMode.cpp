/*
 * Describes the game modes that come and go, as buttons for the home screen. For clan quests,
 * invasions, assaults and the two tiers of raids a function finds the current or next event,
 * checks the player's level and fills in a DashboardMode; ListDashboardModes then chooses which of
 * them fit. A mode is a picture of one moment: whether it is open is decided when it is built,
 * while its time function asks the managers at each call. The list therefore has to be built again
 * when something opens or closes. DashboardFeature uses the same functions for its banners.
 */
#include "screens/dashboard/DashboardMode.h"

#include <fmt/format.h>

#include <memory>
#include <utility>

#include "cards/ShardUtils.h"
#include "cards/rewards/RaidUtils.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "config/LibAssaultsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "engine/base/Enum.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "levels/locations/CardPools.h"
#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "map/InvasionManager.h"
#include "map/RaidGameStateData.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/clanquests/ClanQuestsWaitingPeriodPopup.h"
#include "screens/events/UpcomingEventPopup.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/NewShopGameStateData.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using GameConfigs::LibAssault, GameConfigs::LibInvasion, GameConfigs::LibRaid;

namespace {

// Room for three events and one raid button, or for up to two events and both raid buttons.
constexpr std::size_t MaxModes = 4;

// Makes it the button of a mode for which the player's level is too low.
DashboardMode Locked(DashboardMode mode, std::int32_t level, const char* title, const char* text) {
    mode.isOpen = false;
    // A level above 0 is how others recognise a locked mode; the invasion banner does so to
    // explain the level instead of opening the shop.
    mode.requiredLevel = level;
    // Title and text are captured as plain pointers and used at the tap, so callers have to pass
    // string literals or something that lives as long.
    mode.open = [=] { UI::OpenTextMessagePopup(UI::TextMessageConfig{{title}, {text, {level}}}); };
    return mode;
}

// An invasion can have a board of its own, which replaces the one that its record names.
std::string BoardOf(const LibInvasion& invasion) {
    // The board is looked up by the name of the invasion's id in lower case. If there is no such
    // sprite, the one from the record is used without a check.
    const std::string own = "ui/menu_board_" + Engine::ToLower(Engine::Enum::Name(invasion.id));
    return Engine::Sprite::Find(own) ? own : "ui/" + invasion.dashboardButtonBackground;
}

// A missing pool and an empty one count the same.
bool HasPool(const std::optional<GameConfigs::CardPools>& pools, std::int32_t generation) {
    const std::vector<CardBaseId>* pool = FindCardPool(pools, generation);
    return pool && !pool->empty();
}

}  // namespace

DashboardMode GetRaidsMode(RaidTier tier) {
    const GameConfigs::LibRaidsData& raids = Configuration().RaidsData();
    const std::int32_t level = raids.GetRequiredAvatarLevel(RaidDifficulty::Easy, tier);
    const LibRaid* raid = raids.GetCurrentRaid(tier, ServerTime());
    DashboardMode mode{.name = tier == RaidTier::Generic ? "Raids" : "SpecificRaids",
                       .title = {raid ? raid->titleKey : "UI_MENU_RAIDS"},
                       .icon = "ui/skull"};
    if (raid && tier == RaidTier::Specific) {
        mode.icon = fmt::format("ui/{}", RaidUtils::GetCombinedRaidButtonSpriteName(raid->id));
    }
    if (raid) {
        // The answer is captured with the function. When the raid ends, its time runs out and
        // doesn't jump to the wait for the next one until the mode has been built again.
        mode.isOpen = raid->scheduler.GetTimeLeft(ServerTime()) > Engine::TimeSpan();
        mode.time = [raid, isOpen = mode.isOpen] {
            return isOpen ? raid->scheduler.GetTimeLeft(ServerTime()) : raid->scheduler.GetTimeUntil(ServerTime());
        };
    }
    // Comes after the time has been set, so a locked button still has its countdown, and before
    // the check for a missing raid, so a low level is the reason that the player is told first.
    if (AvatarLevel() < level) {
        return Locked(std::move(mode), level, "UI_RAIDLAYER_GRADE_LOCKED_TITLE", "UI_RAIDLAYER_GRADE_LOCKED_TEXT");
    }
    // There may be no current raid at all. The button then stays in the list, but a tap only opens
    // a message about the network.
    if (!raid) {
        mode.textKey = "UI_RAID_UNAVAILABLE";
        mode.open = [] {
            UI::OpenTextMessagePopup(
                UI::TextMessageConfig{{"UI_NETWORK_REQUIRED_TITLE"}, {"UI_NETWORK_REQUIRED_TEXT"}});
        };
        return mode;
    }
    // Only the pointer is captured, so the raid's record has to outlive the button.
    mode.open = [raid] {
        GameManager::Instance()->ChangeGameState(GameStateId::Raid, std::make_shared<RaidGameStateData>(*raid));
    };
    mode.isDone = PlayerSave().GetRaidsProgress().IsRaidCompleted(*raid);
    mode.isNew = BadgeUtils::CheckForTutorialRaidBadge(tier);
    return mode;
}

static void OpenClanQuests() {
    GameManager& game = *GameManager::Instance();
    // Membership comes first, because only members have a waiting period to ask about. Someone
    // without a clan is led to the clans instead.
    if (!game.ClanManager()->HasJoinedClan()) return game.ChangeGameState(GameStateId::Clans);
    if (game.ClanQuestsManager()->IsPlayerInWaitingPeriod()) {
        OpenClanQuestsWaitingPeriodPopup(game.ClanManager()->ClanPlayer()->canJoinQuestsNanostamp);
    } else {
        game.ChangeGameState(GameStateId::ClanQuests);
    }
}

std::optional<DashboardMode> GetClanQuestsMode() {
    const GameManager& game = *GameManager::Instance();
    // The manager and its header can both be null, and either means that there is no button.
    const ClanQuestsManager* manager = game.ClanQuestsManager();
    const ClanQuestsHeader* quests = manager ? manager->ActiveHeader() : nullptr;
    if (!quests || !quests->address.IsValidSeason() || !game.CanEnterState(GameStateId::ClanQuests))
        return std::nullopt;
    // A newer server can have seasons that this game doesn't know.
    if (quests->address.configuration > manager->SetupData().ConfigurationCount()) return std::nullopt;
    // Despite its name, the function is used here for the seconds from now until a moment; 0 or
    // less means that the moment has passed.
    const auto secondsUntil = &ClanQuestsManager::GetClanDateFromTime;
    const auto [begin, end] = quests->seasonSchedule;
    if (secondsUntil(end) <= 0) return std::nullopt;
    // If the season began an hour ago and ends in two hours, it is open and the time shows two
    // hours. If it begins in ten minutes, it isn't open and the time shows ten minutes. After the
    // end there is no mode, as decided above.
    const bool isOpen = secondsUntil(begin) <= 0;
    const ClanManager& clans = *game.ClanManager();
    return DashboardMode{
        .name = "ClanQuests",
        .title = {"UI_DASHBOARD_FEATURE_TEXT", {manager->SetupData().GetSeasonNameForAddress(quests->address)}},
        .icon = "ui/trophy",
        .open = OpenClanQuests,
        .isOpen = isOpen,
        .time = [=] { return Engine::TimeSpan::FromSeconds(static_cast<double>(secondsUntil(isOpen ? end : begin))); },
        .isNew = BadgeUtils::GetClanQuestBadgeCount() > 0,
        .emblem = clans.HasJoinedClan() && clans.Clan() ? clans.Clan()->emblem : ""};
}

std::optional<DashboardMode> GetInvasionMode() {
    InvasionManager& invasions = *GameManager::Instance()->InvasionManager();
    const LibInvasion* active = invasions.GetActiveInvasion();
    const LibInvasion* invasion = active ? active : invasions.GetUpcomingInvasion();
    if (!invasion) return std::nullopt;
    InvasionsProgress& progress = PlayerSave().GetInvasionsProgress();
    // The same invasion can come back in another generation, with other cards and affinities, so
    // the number must belong to the event chosen above.
    const std::int32_t generation = active ? invasions.GetCurrentGeneration() : invasions.GetUpcomingGeneration();
    DashboardMode mode{.name = "Invasion",
                       .title = {invasion->titleKey},
                       .icon = "ui/" + invasion->dashboardButtonIcon,
                       .background = BoardOf(*invasion),
                       .isOpen = active != nullptr,
                       .time =
                           [&invasions, isOpen = active != nullptr] {
                               return isOpen ? invasions.GetTimeLeftFromInvasion() : invasions.GetTimeUntilInvasion();
                           },
                       .hasCardPool = HasPool(invasion->cardPools, generation)};
    // The first grade that has a most favourable affinity decides; later grades are no longer
    // asked.
    for (const GameConfigs::LibInvasionGrade& grade : invasion->grades) {
        if (!mode.affinity) {
            mode.affinity = invasion->GetAffinityFactorsOverride(generation, grade.id).GetMostFavorable();
        }
    }
    const std::int32_t level = InvasionManager::GetMinimumAvatarLevel(*invasion);
    // Who already has progress in the running invasion keeps access even below the minimum level.
    // With a minimum of 20, a player of level 18 with progress gets in, and one without sees the
    // lock.
    if (AvatarLevel() < level && !(active && progress.GetInvasionProgress(*active))) {
        return Locked(std::move(mode), level, "UI_ARENASLAYER_LOCKED", "UI_GENERIC_UNLOCKS_AT_AVATAR_LEVEL");
    }
    if (!active) {
        mode.open = [invasion] { OpenUpcomingInvasionPopup(*invasion); };
        return mode;
    }
    // Both parts are compared, so an invasion that returns in a new generation is marked as new
    // again.
    mode.isNew = progress.latestSeenInvasion != invasion->id || progress.latestSeenInvasionGeneration != generation;
    mode.open = [] { GameManager::Instance()->ChangeGameState(GameStateId::Invasion); };
    return mode;
}

std::optional<DashboardMode> GetAssaultMode() {
    AssaultManager& assaults = Assaults();
    const LibAssault* active = assaults.GetActiveAssault();
    const LibAssault* shop = assaults.GetActiveShardShop();
    AssaultsProgress& progress = PlayerSave().GetAssaultsProgress();
    // What is left of an earlier assault has to be used first.
    const bool hasLeftovers = ShardUtils::HasExpiredShards() || ShardUtils::HasExpiredShardChests();
    // An open shop goes before an upcoming assault. Leftovers alone are the last reason to show
    // the button, and then it bears the name of the assault seen last.
    const LibAssault* assault = shop ? shop : assaults.GetUpcomingAssault();
    if (!assault && hasLeftovers) {
        assault = Configuration().AssaultsData().GetAssault(*progress.latestSeenAssault);
    }
    if (!assault) return std::nullopt;
    const std::int32_t generation = shop ? assaults.GetCurrentEventGeneration() : assaults.GetUpcomingEventGeneration();
    DashboardMode mode{.name = "Assault",
                       .title = {assault->titleKey},
                       .icon = "ui/" + assault->dashboardButtonIcon,
                       .background = "ui/" + assault->dashboardButtonBackground,
                       .isOpen = shop || hasLeftovers,
                       .hasCardPool = HasPool(assault->cardPools, generation)};
    const AffinityDomain affinity = shop ? assaults.GetCurrentAffinity() : assaults.GetUpcomingAffinity();
    // Neutral means that no affinity is favoured, so the field stays empty.
    if (affinity != AffinityDomain::Neutral) mode.affinity = affinity;
    // The time runs to the end of the assault, then to the end of the shop, or else to the next
    // start. With nothing but leftovers there is no time to show.
    if (active) {
        mode.time = [&assaults] { return assaults.GetTimeLeftFromAssault(); };
    } else if (shop) {
        mode.time = [&assaults] { return assaults.GetTimeLeftFromClearance(); };
    } else if (assaults.GetUpcomingAssault()) {
        mode.time = [&assaults] { return assaults.GetTimeUntilAssault(); };
    }
    const std::int32_t level = AssaultManager::GetMinimumAvatarLevel(*assault);
    // Leftovers and progress in the current assault both lift the lock, so that a player below the
    // level can still use what is there.
    if (AvatarLevel() < level && !hasLeftovers && !(shop && progress.GetCurrentAssaultProgress(*shop))) {
        return Locked(std::move(mode), level, "UI_ARENASLAYER_LOCKED", "UI_GENERIC_UNLOCKS_AT_AVATAR_LEVEL");
    }
    // Leftovers lead to the shard shop even while a new assault is running. In that case the
    // affinity and the card pool stay, since they belong to the running one.
    if (hasLeftovers || (shop && !active)) {
        if (!active) {
            mode.textKey = "UI_ASSAULTS_EVENT_OVER_TITLE";
            mode.affinity.reset();  // there is nothing to prepare for
            mode.hasCardPool = false;
        }
        mode.isNew = true;
        mode.open = [] {
            GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                                     std::make_shared<NewShopGameStateData>(ShopCategory::Shards));
        };
    } else if (active) {
        // Counts from 1: after 2 days and 5 hours it is day 3, as in the banner's text.
        mode.day = assaults.GetTimeFromAssaultStart().Days() + 1;
        mode.isDone = progress.IsAssaultPerfected(*active);
        mode.isNew = !ShardUtils::HasSeenShardShop();
        mode.open = [] { GameManager::Instance()->ChangeGameState(GameStateId::Assault); };
    } else {
        // Before the start there is only a popup about what is coming.
        mode.open = [assault] { OpenUpcomingAssaultPopup(*assault); };
    }
    return mode;
}

// One button for both kinds of raids: it leads to the one that is open, and of two open ones to the treasure raid until
// that is done.
static DashboardMode EitherRaid(DashboardMode generic, DashboardMode specific) {
    // A locked raid isn't open either, so a raid that the player may enter goes before a locked
    // one.
    if (generic.isOpen != specific.isOpen) return generic.isOpen ? generic : specific;
    // Reached when both are open or both are closed. The generic raid is preferred until it is
    // done.
    return generic.isDone ? specific : generic;
}

std::vector<DashboardMode> ListDashboardModes() {
    std::vector<DashboardMode> modes;
    const auto add = [&](std::optional<DashboardMode> mode) {
        if (mode) modes.push_back(std::move(*mode));
    };
    // The order of these calls is the order of the buttons, with raids at the end.
    add(GetClanQuestsMode());
    add(GetInvasionMode());
    add(GetAssaultMode());
    DashboardMode generic = GetRaidsMode(RaidTier::Generic), specific = GetRaidsMode(RaidTier::Specific);
    // With two events the sum is 4 and both raids fit. With three it is 5, so the raids share one
    // button and the list still ends at 4.
    if (modes.size() + 2 <= MaxModes) {
        add(std::move(generic));
        add(std::move(specific));
    } else {
        add(EitherRaid(std::move(generic), std::move(specific)));
    }
    return modes;
}

}  // namespace Qarn
