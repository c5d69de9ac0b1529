/*
 * Takes links that the attribution service reports and turns those with a known target into a
 * change of screen. A link that comes before the lobby is reached is kept in waiting_, and
 * HandleTransitionFinished processes it when the game goes from Bootstrap to Home. ProcessDeepLink
 * checks the action, the target, the current screen and the target's own conditions before it
 * calls GoTo.
 */
#include "screens/startup/DeepLinkManager.h"

#include <algorithm>
#include <string>
#include <utility>

#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "engine/base/Numbers.h"
#include "map/InvasionManager.h"
#include "screens/GameStateManager.h"
#include "shell/GameManager.h"
#include "shell/GameStates.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Constants::GameStates::Home;

namespace {

// The screens to which a link can lead. Chests are opened in the shop.
struct Target {
    // The state that the link names, and the one that is entered for it: Chests leads to Shop, and
    // Dashboard to Home.
    GameStateId named, opened;
};
constexpr Target SupportedSwitchMenus[] = {
    {GameStateId::Dashboard, Home},
    {GameStateId::Chests, GameStateId::Shop},
    {GameStateId::ClanQuests, GameStateId::ClanQuests},
    {GameStateId::Invasion, GameStateId::Invasion},
    {GameStateId::Shop, GameStateId::Shop},
};

const Target* FindTarget(const std::string& name) {
    auto id = Engine::Enum::ParseIgnoringCase<GameStateId>(name);
    // A target can also be given as a number, which then takes precedence over the name. Any
    // number can be cast, but only states listed in the table are found; the rest give null.
    if (const auto number = Engine::ParseNumber<std::int32_t>(name)) id = static_cast<GameStateId>(*number);
    const auto found = std::ranges::find(SupportedSwitchMenus, id, &Target::named);
    return found == std::end(SupportedSwitchMenus) ? nullptr : found;
}

// Clan quests are for members, and new ones have to wait.
bool HasClanQuests(const GameManager& game) {
    return game.ClanManager()->HasJoinedClan() && !game.ClanQuestsManager()->IsPlayerInWaitingPeriod();
}

}  // namespace

DeepLinkManager::DeepLinkManager(GameManager& game) : game_(game), evtSlot_(GlobalNotifier::Instance()) {
    evtSlot_.SubscribeOn(this, &DeepLinkManager::HandleTransitionFinished);
    Engine::Attribution::Instance().LinkOpened.Add(this, [this](const Engine::EventData& link) {
        if (hasReachedLobby_) return ProcessDeepLink(link);
        // A later link replaces an earlier one that is still waiting.
        waiting_ = link;
    });
}

// Beginners, who start on the map, would be led away when they come to the lobby much later.
void DeepLinkManager::HandleTransitionFinished(const LoadingScreenTransitionFinishedEvent& event) {
    if (event.FromState()->StateId() != GameStateId::Bootstrap || event.ToState()->StateId() != Home) return;
    hasReachedLobby_ = true;
    // The exchange empties waiting_ first, so that the link is processed only once.
    if (const auto link = std::exchange(waiting_, std::nullopt)) ProcessDeepLink(*link);
}

void DeepLinkManager::ProcessDeepLink(const Engine::EventData& link) {
    const std::string* action = link.Find("action");
    const std::string* name = link.Find("target");
    if (!action || *action != ACTION_SWITCH_MENU_KEY || !name) return;
    const Target* target = FindTarget(*name);
    GameStateManager& screens = *game_.GameStateManager();
    if (!target || screens.CurrentGameState().StateId() != Home) return;
    // These conditions depend on the state that is opened, not on the one named in the link.
    // CanEnterState is asked in addition to them.
    if (target->opened == GameStateId::ClanQuests && !HasClanQuests(game_)) return;
    if (target->opened == GameStateId::Invasion && !game_.InvasionManager()->GetActiveInvasion()) return;
    if (screens.CanEnterState(target->opened)) screens.GoTo(target->opened);
}

}  // namespace Qarn
