/*
 * Keeps a button in step with the raid schedule. NextRaid picks one raid from the tiers open to
 * the player, and both the click and Redraw ask it afresh, so a click enters the raid that is next
 * at that moment. Redraw is repeated by a timer from OnCreate and hides the whole button while the
 * raid state can't be entered.
 */
#include "screens/raids/RaidDashboardButton.h"

#include <fmt/format.h>

#include <memory>

#include "cards/rewards/RaidUtils.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "map/EventSchedules.h"
#include "map/RaidGameStateData.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/kit/RedBadge.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using GameConfigs::LibRaid;

ENGINE_COMPONENT(RaidDashboardButton);

void RaidDashboardButton::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [] {
        if (const LibRaid* raid = NextRaid()) {
            GameManager::Instance()->ChangeGameState(GameStateId::Raid, std::make_shared<RaidGameStateData>(*raid));
        } else {
            UI::OpenTextMessagePopup(
                UI::TextMessageConfig{{"UI_NETWORK_REQUIRED_TITLE"}, {"UI_NETWORK_REQUIRED_TEXT"}});
        }
    });
    UI::EachSecond(*this, [this] { Redraw(); });
}

// The raid that runs now, or the one that begins first, of those that are open to the player.
const LibRaid* RaidDashboardButton::NextRaid() {
    const GameConfigs::LibRaidsData& raids = GameManager::Instance()->LibraryManager()->RaidsData();
    const std::int32_t level = GameManager::PlayerSave()->GetAvatarSaveData().GetAvatarLevel();
    const GameConfigs::NetworkTime now = ServerTime();
    const LibRaid* next = nullptr;
    for (const RaidTier tier : Engine::Enum::Values<RaidTier>()) {
        // A tier counts as open as soon as the player's level is enough for its Easy difficulty.
        if (level < raids.GetRequiredAvatarLevel(RaidDifficulty::Easy, tier)) continue;
        const LibRaid* raid = raids.GetCurrentRaid(tier, now);
        // The raid with the shortest time until its start wins: of 2 and 5 hours, the one in 2.
        // The comparison is strict, so among equals the earlier tier in the enum stays.
        if (raid && (!next || raid->scheduler.GetTimeUntil(now) < next->scheduler.GetTimeUntil(now))) next = raid;
    }
    return next;
}

void RaidDashboardButton::Redraw() {
    Object().SetActive(GameManager::Instance()->CanEnterState(GameStateId::Raid));
    if (!Object().IsActiveSelf()) return;
    const LibRaid* raid = NextRaid();
    // More than zero time left means that the raid is running. Otherwise the button turns grey.
    const bool isOpen = raid && raid->scheduler.GetTimeLeft(ServerTime()) > Engine::TimeSpan();
    Object().Require<Engine::Button>().SetGrey(!isOpen);
    Part("Number").SetActive(raid);
    Part("Done").SetActive(raid && GameManager::PlayerSave()->GetRaidsProgress().IsRaidCompleted(*raid));
    Part<UI::RedBadge>("Badge").Draw(BadgeUtils::CheckForTutorialRaidBadge());
    // Set after Draw, so that the mark is the text that remains.
    if (BadgeUtils::CheckForTutorialRaidBadge()) Part<UI::RedBadge>("Badge").SetBadgeText("!");
    // Without a raid the number is already hidden, and the icon keeps its last sprite.
    if (!raid) return;
    const auto& scheduler = raid->scheduler;
    // One label serves both times. The grey of the button tells the player which of them it is.
    const Engine::TimeSpan time = isOpen ? scheduler.GetTimeLeft(ServerTime()) : scheduler.GetTimeUntil(ServerTime());
    Part<Engine::Label>("Number").SetMarkup(FormatUtils::FormatTimeSpan(time).text);
    Part<Engine::Image>("Icon").SetSprite(
        Engine::Sprite::Find(fmt::format("ui/{}", RaidUtils::GetRaidButtonSpriteName(raid->id))));
}

}  // namespace Qarn
