#include "screens/dashboard/DashboardMode.h"

#include <fmt/format.h>

#include <memory>
#include <tuple>
#include <utility>

#include "cards/ShardUtils.h"
#include "cards/rewards/RaidUtils.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "config/LibAssaultsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "levels/locations/CardPools.h"
#include "map/AssaultManager.h"
#include "map/EventSchedules.h"
#include "map/InvasionManager.h"
#include "map/RaidGameStateData.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/clanquests/ClanQuestsWaitingPeriodPopup.h"
#include "screens/events/UpcomingEventPopup.h"
#include "shell/GameManager.h"
#include "shop/NewShopGameStateData.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using GameConfigs::LibAssault, GameConfigs::LibInvasion, GameConfigs::LibRaid;

namespace {

constexpr std::size_t MaxModes = 4;
// Players see a mode some levels before it opens to them, but beginners see none.
constexpr std::int32_t LevelsAhead = 3;
// Players hear of clan quests when they join a clan, or from this level on.
constexpr std::int32_t FirstLevelWithoutClan = 9;

std::int32_t AvatarLevel() { return GameManager::PlayerSave()->GetAvatarSaveData().GetAvatarLevel(); }

// The button of a mode for which the player's level is too low, or none if it is far too low.
std::optional<DashboardMode> Locked(std::string name, std::string icon, std::int32_t level, std::string title,
                                    std::string text) {
    if (AvatarLevel() + LevelsAhead < level) return std::nullopt;
    return DashboardMode{.name = std::move(name),
                         .icon = std::move(icon),
                         .open =
                             [=] {
                                 UI::OpenTextMessagePopup(UI::TextMessageConfig{{title}, {text, {level}}});
                             },
                         .requiredLevel = level};
}

bool HasPool(const std::optional<GameConfigs::CardPools>& pools, std::int32_t generation) {
    const std::vector<CardBaseId>* pool = FindCardPool(pools, generation);
    return pool && !pool->empty();
}

std::optional<DashboardMode> Raids(RaidTier tier) {
    const GameConfigs::LibRaidsData& raids = GameManager::Instance()->LibraryManager()->RaidsData();
    const std::int32_t level = raids.GetRequiredAvatarLevel(RaidDifficulty::Easy, tier);
    const LibRaid* raid = raids.GetCurrentRaid(tier, ServerTime());
    const std::string name = tier == RaidTier::Generic ? "Raids" : "SpecificRaids";
    const std::string icon = raid ? fmt::format("ui/{}", RaidUtils::GetRaidButtonSpriteName(raid->id)) : "ui/skull";
    if (AvatarLevel() < level) {
        return Locked(name, icon, level, "UI_RAIDLAYER_GRADE_LOCKED_TITLE", "UI_RAIDLAYER_GRADE_LOCKED_TEXT");
    }
    DashboardMode mode{.name = name, .icon = icon};
    if (!raid) {
        mode.open = [] {
            UI::OpenTextMessagePopup(
                UI::TextMessageConfig{{"UI_NETWORK_REQUIRED_TITLE"}, {"UI_NETWORK_REQUIRED_TEXT"}});
        };
        return mode;
    }
    mode.open = [raid] {
        GameManager::Instance()->ChangeGameState(GameStateId::Raid, std::make_shared<RaidGameStateData>(*raid));
    };
    mode.isOpen = raid->scheduler.GetTimeLeft(ServerTime()) > Engine::TimeSpan();
    mode.time = [raid, isOpen = mode.isOpen] {
        return isOpen ? raid->scheduler.GetTimeLeft(ServerTime()) : raid->scheduler.GetTimeUntil(ServerTime());
    };
    mode.isDone = GameManager::PlayerSave()->GetRaidsProgress().IsRaidCompleted(*raid);
    mode.isNew = BadgeUtils::CheckForTutorialRaidBadge(tier);
    return mode;
}

}  // namespace

static void OpenClanQuests() {
    GameManager& game = *GameManager::Instance();
    if (!game.ClanManager()->HasJoinedClan()) return game.ChangeGameState(GameStateId::Clans);
    if (game.ClanQuestsManager()->IsPlayerInWaitingPeriod()) {
        OpenClanQuestsWaitingPeriodPopup(game.ClanManager()->ClanPlayer()->canJoinQuestsNanostamp);
    } else {
        game.ChangeGameState(GameStateId::ClanQuests);
    }
}

std::optional<DashboardMode> GetClanQuestsMode() {
    const GameManager& game = *GameManager::Instance();
    const ClanQuestsManager* manager = game.ClanQuestsManager();
    const ClanQuestsHeader* quests = manager ? manager->ActiveHeader() : nullptr;
    if (!quests || !quests->address.IsValidSeason() || !game.CanEnterState(GameStateId::ClanQuests))
        return std::nullopt;
    if (!game.ClanManager()->HasJoinedClan() && AvatarLevel() < FirstLevelWithoutClan) return std::nullopt;
    const auto secondsUntil = &ClanQuestsManager::GetClanDateFromTime;
    const auto [begin, end] = quests->seasonSchedule;
    if (secondsUntil(end) <= 0) return std::nullopt;
    const bool isOpen = secondsUntil(begin) <= 0;
    return DashboardMode{
        .name = "ClanQuests",
        .icon = "ui/trophy",
        .open = OpenClanQuests,
        .isOpen = isOpen,
        .time = [=] { return Engine::TimeSpan::FromSeconds(static_cast<double>(secondsUntil(isOpen ? end : begin))); },
        .isNew = BadgeUtils::GetClanQuestBadgeCount() > 0};
}

std::optional<DashboardMode> GetInvasionMode() {
    InvasionManager& invasions = *GameManager::Instance()->InvasionManager();
    const LibInvasion* active = invasions.GetActiveInvasion();
    const LibInvasion* invasion = active ? active : invasions.GetUpcomingInvasion();
    if (!invasion) return std::nullopt;
    InvasionsProgress& progress = GameManager::PlayerSave()->GetInvasionsProgress();
    const std::string icon = "ui/" + invasion->dashboardButtonIcon;
    const std::int32_t level = InvasionManager::GetMinimumAvatarLevel(*invasion);
    if (AvatarLevel() < level && !(active && progress.GetInvasionProgress(*active))) {
        return Locked("Invasion", icon, level, "UI_ARENASLAYER_LOCKED", "UI_GENERIC_UNLOCKS_AT_AVATAR_LEVEL");
    }
    const std::int32_t generation = active ? invasions.GetCurrentGeneration() : invasions.GetUpcomingGeneration();
    DashboardMode mode{.name = "Invasion",
                       .icon = icon,
                       .isOpen = active != nullptr,
                       .hasCardPool = HasPool(invasion->cardPools, generation)};
    for (const GameConfigs::LibInvasionGrade& grade : invasion->grades) {
        if (!mode.affinity) {
            mode.affinity = invasion->GetAffinityFactorsOverride(generation, grade.id).GetMostFavorable();
        }
    }
    if (!active) {
        mode.time = [&invasions] { return invasions.GetTimeUntilInvasion(); };
        mode.open = [invasion] { OpenUpcomingInvasionPopup(*invasion); };
        return mode;
    }
    mode.time = [&invasions] { return invasions.GetTimeLeftFromInvasion(); };
    mode.isNew = progress.latestSeenInvasion != invasion->id || progress.latestSeenInvasionGeneration != generation;
    mode.open = [] { GameManager::Instance()->ChangeGameState(GameStateId::Invasion); };
    return mode;
}

std::optional<DashboardMode> GetAssaultMode() {
    AssaultManager& assaults = *GameManager::Instance()->AssaultManager();
    const LibAssault* active = assaults.GetActiveAssault();
    const LibAssault* shop = assaults.GetActiveShardShop();
    AssaultsProgress& progress = GameManager::PlayerSave()->GetAssaultsProgress();
    // What is left of an earlier assault has to be used first.
    const bool hasLeftovers = ShardUtils::HasExpiredShards() || ShardUtils::HasExpiredShardChests();
    const LibAssault* assault = shop ? shop : assaults.GetUpcomingAssault();
    if (!assault && hasLeftovers) {
        assault = GameManager::Instance()->LibraryManager()->AssaultsData().GetAssault(*progress.latestSeenAssault);
    }
    if (!assault) return std::nullopt;
    const std::string icon = "ui/" + assault->dashboardButtonIcon;
    const std::int32_t level = AssaultManager::GetMinimumAvatarLevel(*assault);
    if (AvatarLevel() < level && !hasLeftovers && !(shop && progress.GetCurrentAssaultProgress(*shop))) {
        return Locked("Assault", icon, level, "UI_ARENASLAYER_LOCKED", "UI_GENERIC_UNLOCKS_AT_AVATAR_LEVEL");
    }
    const std::int32_t generation = shop ? assaults.GetCurrentEventGeneration() : assaults.GetUpcomingEventGeneration();
    DashboardMode mode{.name = "Assault",
                       .icon = icon,
                       .isOpen = shop || hasLeftovers,
                       .hasCardPool = HasPool(assault->cardPools, generation)};
    const AffinityDomain affinity = shop ? assaults.GetCurrentAffinity() : assaults.GetUpcomingAffinity();
    if (affinity != AffinityDomain::Neutral) mode.affinity = affinity;
    if (hasLeftovers || (shop && !active)) {
        if (shop) mode.time = [&assaults] { return assaults.GetTimeLeftFromClearance(); };
        mode.isNew = true;
        mode.open = [] {
            GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                                     std::make_shared<NewShopGameStateData>(ShopCategory::Shards));
        };
    } else if (active) {
        mode.time = [&assaults] { return assaults.GetTimeLeftFromAssault(); };
        mode.day = assaults.GetTimeFromAssaultStart().Days() + 1;
        mode.isDone = progress.IsAssaultPerfected(*active);
        mode.isNew = !ShardUtils::HasSeenShardShop();
        mode.open = [] { GameManager::Instance()->ChangeGameState(GameStateId::Assault); };
    } else {
        mode.time = [&assaults] { return assaults.GetTimeUntilAssault(); };
        mode.open = [assault] { OpenUpcomingAssaultPopup(*assault); };
    }
    return mode;
}

// One button for both kinds of raids: it leads to the one that is open and not done, or else opens first.
static std::optional<DashboardMode> EitherRaid(std::optional<DashboardMode> generic,
                                               std::optional<DashboardMode> specific) {
    if (!generic || !specific) return generic ? generic : specific;
    const auto rank = [](const DashboardMode& mode) {
        return std::tuple(!mode.isOpen, mode.isDone, mode.time ? mode.time() : Engine::TimeSpan::FromDays(99));
    };
    return rank(*specific) < rank(*generic) ? specific : generic;
}

std::vector<DashboardMode> ListDashboardModes() {
    std::vector<DashboardMode> modes;
    const auto add = [&](std::optional<DashboardMode> mode) {
        if (mode) modes.push_back(std::move(*mode));
    };
    add(GetClanQuestsMode());
    add(GetInvasionMode());
    add(GetAssaultMode());
    std::optional<DashboardMode> generic = Raids(RaidTier::Generic), specific = Raids(RaidTier::Specific);
    if (modes.size() + 2 <= MaxModes) {
        add(std::move(generic));
        add(std::move(specific));
    } else {
        add(EitherRaid(std::move(generic), std::move(specific)));
    }
    return modes;
}

}  // namespace Qarn
