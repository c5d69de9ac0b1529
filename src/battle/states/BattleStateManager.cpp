/*
 * Runs a battle as a state machine in which the event that is fired has the same value as the
 * state it leads to. Entering a state does the work: LoadLevel builds the level, then either the
 * choice of cards or the fight follows, and a restart returns to that same decision. Startup is
 * both the first state and the way out, so entering it again clears the battle away. Many entry
 * actions end by firing the next transition themselves.
 */
#include "battle/states/BattleStateManager.h"

#include <exception>
#include <utility>

#include "battle/deck/BattleDeckUtils.h"
#include "battle/hub/FightController.h"
#include "battle/states/BattlePictures.h"
#include "combat/BattleEvents.h"
#include "config/remote/RemoteConfigManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "framework/Logging.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/BattleLocation.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using enum BattleStateId;

// The way back to Startup isn't listed here, as the constructor adds it for the other states in
// use.
static constexpr std::pair<BattleStateId, BattleStateId> VALID_TRANSITIONS[] = {
    {Startup, LoadLevel},          {LoadLevel, BattleDeck},     {LoadLevel, Fight},
    {BattleDeck, Fight},           {Fight, BattleResult},       {Fight, BattleRestart},
    {BattleResult, BattleRestart}, {BattleRestart, BattleDeck}, {BattleRestart, Fight},
};

BattleStateManager::BattleStateManager(FightController& fight, BattleGameStateData data)
    : fight_(fight), data_(std::move(data)) {
    for (BattleStateId phase : Engine::Enum::Values<BattleStateId>()) phases_.DefineState(phase);
    for (const auto& [from, to] : VALID_TRANSITIONS) phases_.In(from).On(to).GoTo(to);
    // Startup itself is left out, so leaving a battle that has already been left doesn't clean up
    // or announce the exit again.
    for (BattleStateId phase : {LoadLevel, BattleDeck, Fight, BattleRestart, BattleResult}) {
        phases_.In(phase).On(Startup).GoTo(Startup);
    }
    // Startup has no entry action yet at this point, so creating the manager doesn't reset the
    // fight or trigger BattleExitEvent.
    phases_.Initialize(Startup);
    phases_.In(Startup).ExecuteOnEntry([this] { EnterStartup(); });
    phases_.In(LoadLevel).ExecuteOnEntry([this] { EnterLoadLevel(); });
    phases_.In(Fight).ExecuteOnEntry([this] { EnterFight(); });
    phases_.In(BattleRestart).ExecuteOnEntry([this] { EnterRestart(); });
}

void BattleStateManager::EnterLoadLevel() {
    std::unique_ptr<LevelData> level;
    try {
        level = LevelDataLoader::LoadLevel(*data_.battleLocation, LevelDataLoadMode::Battle);
    } catch (const std::exception& error) {
        Brimwick::Logging::LogErrorFormat("The battle can't begin: {0}", error.what());
        ExitBattle();
        // Without this return the code below would use the null level.
        return;
    }
    std::int32_t enemyStrengthPercentage = 100;
    if (data_.isReducedEnemyStrength) {
        level->ReduceEnemyStrength(true);
        enemyStrengthPercentage =
            RemoteConfigManager::Instance().VideoAdRemoteConfig().ReduceEnemyStrengthToPercentage();
    }
    startUsingAutoplay_ = data_.isAutoplay;
    // Read now, because the level is moved away in the next line.
    const std::int32_t levelId = level->LevelId();
    fight_.InitAndRenderLevel(std::move(level), data_.battleLocation, data_.seed, enemyStrengthPercentage);
    // Triggered once the fight has its level and location, which listeners such as BattleRecord
    // ask it for, and before the fight can begin.
    GlobalNotifier::Instance().Trigger(BattleLoadEvent(levelId));
    EnterDeckOrFight(data_.isAutoplay);
}

// Without the cards that the level doesn't allow.
std::vector<Card> BattleStateManager::SavedDeck() const {
    std::vector<Card> deck;
    const std::optional<Card> lent = data_.battleLocation->LentCard();
    // The lent card is taken without the checks below and uses up a slot: with four slots, three
    // saved cards fit beside it. A saved card with the same Ident is skipped, so the deck doesn't
    // hold it twice.
    if (lent) deck.push_back(*lent);
    PlayerSaveData& save = PlayerSave();
    const std::int32_t slots = BattleDeckUtils::AutoplaySlots(save);
    const LevelData& level = fight_.Level();
    for (const Card* card :
         save.GetFuseEvolveCardSaveData().GetBattleDeckCards(data_.battleLocation->BattleDeckIndex())) {
        const FuseEvolveCardDescriptor& descriptor = card->CardDescriptor();
        if (lent && descriptor.Ident() == lent->CardDescriptor().Ident()) continue;
        const bool isAllowed = !level.IsCardGroupProhibited(descriptor.base.group) &&
                               (!level.HasCardPool() || level.HasCardInCardPool(descriptor.Ident()));
        if (isAllowed && std::cmp_less(deck.size(), slots)) deck.push_back(*card);
    }
    return deck;
}

void BattleStateManager::EnterDeckOrFight(bool takesSavedDeck) {
    const bool needsCards = data_.cards.empty() && !fight_.Level().CutScene();
    if (!needsCards) return GoTo(Fight);
    if (takesSavedDeck) {
        chosenCards_ = SavedDeck();
        // Nobody waits for this promise; the fight begins while the figures are still loading.
        LoadCardPictures(chosenCards_);
        // If the level allows none of the saved cards, the player has to choose after all.
        if (!chosenCards_.empty()) return GoTo(Fight);
    }
    GoTo(BattleDeck);
    // Comes after the transition, because StartFight ignores calls outside BattleDeck and a
    // listener may call it at once.
    DeckEntered();
}

void BattleStateManager::StartFight(std::vector<Card> cards, std::shared_ptr<const UnitType> avatar) {
    // A second or late call changes neither the cards nor the avatar of a running fight.
    if (GetCurrentState() != BattleDeck) return;
    data_.avatar = std::move(avatar);
    chosenCards_ = std::move(cards);
    GoTo(Fight);
}

void BattleStateManager::EnterFight() {
    std::vector<BattleCard> cards;
    // Cards that were fixed for the battle take precedence over chosen ones.
    for (const Card& card : data_.cards.empty() ? chosenCards_ : data_.cards) cards.emplace_back(card);
    // The exchange lets autoplay apply to one fight only; after a restart the flag is already
    // false.
    fight_.StartFight(std::move(cards), data_.avatar.get(), std::exchange(startUsingAutoplay_, false));
}

void BattleStateManager::EnterRestart() {
    fight_.HandleFightStateExit();
    fight_.ResetLevelForBattleRestart();
    GlobalNotifier::Instance().Trigger(BattleRestartEvent());
    // With false the saved deck isn't taken, so unless the cards are fixed the player chooses
    // again.
    EnterDeckOrFight(false);
}

void BattleStateManager::EnterStartup() {
    fight_.HandleFightStateExit();
    fight_.ResetBattle();
    ResourcesCache::ResetSkeletonDataAsset();
    // Last, so that listeners find the battle already reset.
    GlobalNotifier::Instance().Trigger(BattleExitEvent());
}

}  // namespace Qarn
