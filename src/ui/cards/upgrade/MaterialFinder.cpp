/*
 * Decides where a player can get a material, and either leads there or opens a popup that says
 * what is in the way. Evolve materials come from raids. Materials for levelling up come from
 * scavenging if some place has them, otherwise from a raid that can be entered, otherwise from the
 * shop. IsWithinReach and Find both branch on IsFromRaid first, so that the check and the trip
 * agree on the route.
 */
#include "ui/cards/upgrade/MaterialFinder.h"

#include <algorithm>
#include <memory>
#include <optional>

#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "cards/rewards/RaidUtils.h"
#include "config/LibRaidsData.h"
#include "config/LibScavengeLevelData.h"
#include "config/LibraryManager.h"
#include "framework/Logging.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "map/EventSchedules.h"
#include "map/RaidGameStateData.h"
#include "map/ScavengeGameStateData.h"
#include "map/ScavengeLook.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/NewShopGameStateData.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using GameConfigs::LibRaid;
using UI::TextMessageConfig;

namespace {

// A material without a descriptor counts as ITEM. That category belongs to neither raids nor
// scavenging, so Find only logs an error for it.
MaterialCategory CategoryOf(MaterialId material) {
    const MaterialDescriptor* descriptor = FindMaterial(material);
    return descriptor ? descriptor->materialCategory : MaterialCategory::ITEM;
}

const LibRaid* FindRaid(MaterialId material) {
    return RaidUtils::FindCorrectRaid(Configuration().RaidsData(), material, AvatarLevel(), ServerTime());
}

// Returns what keeps the player from getting the material in a raid now, if anything does.
std::optional<TextMessageConfig> FindObstacle(MaterialId material) {
    // Comes first because the choice of the raid and its schedule below both depend on the server
    // time.
    if (!ServerTime()) return TextMessageConfig{{"UI_NETWORK_REQUIRED_TITLE"}, {"UI_NETWORK_REQUIRED_TEXT"}};
    const LibRaid* raid = FindRaid(material);
    // Without a raid, the level for the generic tier is used. A player whose level is too low is
    // thus told about the level first, and not that the material can't be found in raids.
    const std::int32_t level =
        Configuration().RaidsData().GetRequiredAvatarLevel(RaidDifficulty::Easy, raid ? raid->tier : RaidTier::Generic);
    if (AvatarLevel() < level) {
        return TextMessageConfig{{"UI_RAIDLAYER_GRADE_LOCKED_TITLE"}, {"UI_RAIDLAYER_GRADE_LOCKED_TEXT", {level}}};
    }
    // From here on, `raid` isn't null.
    if (!raid || RaidUtils::EvolveMaterialIsLegendary(material)) {
        return TextMessageConfig{{"UI_CARDUPGRADELAYER_FIND_EVOLVE_LEGENDARY_POPUP_TITLE"},
                                 {"UI_CARDUPGRADELAYER_FIND_EVOLVE_LEGENDARY_POPUP_TEXT"}};
    }
    const Engine::TimeSpan timeUntil = raid->scheduler.GetTimeUntil(ServerTime());
    // Zero or less means that the raid has already begun, so nothing is in the way. Otherwise the
    // popup shows the time that is left.
    if (timeUntil <= Engine::TimeSpan()) return std::nullopt;
    return TextMessageConfig{
        {"UI_CARDUPGRADELAYER_FIND_EVOLVE_SPECIFIC_POPUP_TITLE"},
        {"UI_CARDUPGRADELAYER_FIND_EVOLVE_SPECIFIC_POPUP_TEXT", {FormatUtils::FormatTimeSpan(timeUntil)}}};
}

// Doesn't compare the level or the schedule itself; FindObstacle does that once the raid has been
// chosen as the route.
bool CanRaid(MaterialId material) {
    return GameManager::Instance()->CanEnterState(GameStateId::Raid) && FindRaid(material);
}

// Returns the first place that has the material, or null.
const GameConfigs::LibScavengeLevel* FindPlace(MaterialId material) {
    // The same kind of data that Find passes to the scavenging state serves as the test here, so
    // both share one notion of which loot is wanted.
    const ScavengeGameStateData wanted(material);
    const auto hasMaterial = [&](const GameConfigs::LibScavengeLevel& level) {
        return std::ranges::any_of(level.rewardTreeList, [&](const auto& loot) { return wanted.IsWanted(loot.item); });
    };
    const auto& places = Configuration().ScavengeLevelData().ScavengeLevelList();
    const auto place = std::ranges::find_if(places, hasMaterial);
    return place == places.end() ? nullptr : &*place;
}

bool CanScavenge() { return GameManager::Instance()->CanEnterState(GameStateId::Scavenge); }

// Places to search come first, because they are quicker than a raid.
bool IsFromRaid(MaterialId material) {
    const MaterialCategory category = CategoryOf(material);
    // EVOLVE counts as a raid material even if no raid can be entered, so that FindObstacle gets
    // to explain why. LEVEL_UP only does if no place has the material and a raid is open to the
    // player.
    return category == MaterialCategory::EVOLVE ||
           (category == MaterialCategory::LEVEL_UP && !FindPlace(material) && CanRaid(material));
}

}  // namespace

bool MaterialFinder::IsWithinReach(MaterialId material) {
    // Outside raids, the answer is false only if a place has the material but scavenging is still
    // locked. If no place has it, a material for levelling up leads to the shop, which needs no
    // check.
    return IsFromRaid(material) ? !FindObstacle(material) : CanScavenge() || !FindPlace(material);
}

void MaterialFinder::Find(MaterialId material) {
    GameManager& game = *GameManager::Instance();
    if (IsFromRaid(material)) {
        if (const auto obstacle = FindObstacle(material)) {
            UI::OpenTextMessagePopup(*obstacle);
        } else {
            // FindObstacle reports a missing raid as an obstacle. This branch relies on that when
            // it dereferences the result of FindRaid without a test.
            game.ChangeGameState(GameStateId::Raid, std::make_shared<RaidGameStateData>(*FindRaid(material)));
        }
    } else if (const MaterialCategory category = CategoryOf(material); category != MaterialCategory::LEVEL_UP) {
        Brimwick::Logging::LogErrorFormat("Not supported material category {0} for find.",
                                          Engine::Enum::Describe(category));
    } else if (const auto* place = FindPlace(material); !place) {
        // IsFromRaid was false, so there is no raid to enter either, and the shop is what remains.
        game.ChangeGameState(GameStateId::Shop, std::make_shared<NewShopGameStateData>(ShopCategory::Chests));
    } else if (CanScavenge()) {
        // The state gets the material and not the place; the place that was found is only needed
        // for the popup below.
        game.ChangeGameState(GameStateId::Scavenge, std::make_shared<ScavengeGameStateData>(material));
    } else {
        OpenScavengeLockedPopup(*place);
    }
}

void OpenScavengeLockedPopup(const GameConfigs::LibScavengeLevel& level) {
    const LocalizationManager& texts = LocalizationManager::Instance();
    const ScavengeLook look = LookOf(level);
    // Both names are translated beforehand, because they are inserted into the message as finished
    // texts.
    UI::OpenTextMessagePopup(TextMessageConfig{
        {"UI_SCAVENGE_LOCKED"},
        {"UI_SCAVENGE_LOCKED_POPUP_INFO", {texts.Translate(look.campaignTitleKey), texts.Translate(look.titleKey)}}});
}

}  // namespace Qarn
