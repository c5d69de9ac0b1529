#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "cards/BattleDeckIndex.h"
#include "cards/Card.h"
#include "cards/FuseEvolveCardIdent.h"
#include "screens/MenuGameStateController.h"
#include "shell/input/EscManager.h"

namespace Qarn {

class BattleLocation;
class DeckManipulator;
class LevelData;
class LockableCardSlot;
class VideoAdCardSlot;

// Component of screens/Battle/Deck, where the player chooses the cards for a battle. The level is visible behind it.
class BattleDeckController final : public MenuGameStateController, public IEscProcessor {
public:
    // With the cards that the player takes along. The screen is hidden already.
    Engine::Event<const std::vector<Card>&> ToBattleClicked;
    Engine::Event<> LeaveClicked;

    // To be called before ShowMenu. The level has to exist as long as the screen.
    void Init(const LevelData& level, std::shared_ptr<const BattleLocation> location);
    void ShowMenu() override;
    // Keeps the deck in the save.
    void HideMenu() override;
    void HandleEscKey() override { MenuGameStateController::HandleEscKey(); }

    // --- For the tutorial
    bool HasCardInDeck(const FuseEvolveCardIdent& ident) const;
    // These return what the player sees, or null.
    Engine::SceneObject* FindOwnedCard(const FuseEvolveCardIdent& ident) const;
    Engine::SceneObject* FindSlotForNextCard() const;
    // Leaves the screen with a saved deck.
    void SkipWith(BattleDeckIndex deck);
    void SetToBattleEnabled(bool isEnabled) { isToBattleEnabled_ = isEnabled; }

    // The buttons of the screen
    void AutoPick();
    void Scout();
    void ShowAvatar();
    void ShowCards();
    void ShowCardPool();
    void ToBattle();

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void OnDisable() override;
    void Fields(Engine::FieldReader& f) override;

private:
    bool IsOffered(const Card& card) const;
    void PrepareSlots();
    void PrepareDecks();
    bool HasChoiceOfDecks() const;
    BattleDeckIndex ShownDeck() const;
    void SelectBattleDeck(BattleDeckIndex deck);
    void ShowSavedDeck();
    void SaveDeck() const;
    void HandleCardSelected(const Card* card);
    void HandleDeckUpdated();
    // The cards of the deck that the level allows, and the sum of their scores.
    std::vector<Card> UsableDeck() const;
    bool HasSpaceForMore() const;
    void GoToBattle();

    const LevelData* level_ = nullptr;
    std::shared_ptr<const BattleLocation> location_;
    std::optional<Card> lentCard_;
    Engine::Ref<DeckManipulator> deckManipulator_;
    std::vector<LockableCardSlot*> deckSlots_;  // without that of the video ad
    VideoAdCardSlot* adSlot_ = nullptr;
    bool isToBattleEnabled_ = true;
    float fittedWidth_ = 0;           // for which the slots are arranged
    bool hasSpaceBelowDeck_ = false;  // for the details of the selected card
    // Each warning is shown once, until the player comes back to the screen.
    bool isWarnedForNotFilledDeck_ = false, isWarnedForTooDifficultScore_ = false;
};

}  // namespace Qarn
