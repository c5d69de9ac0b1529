#pragma once

#include "cards/FuseEvolveCardIdent.h"
#include "screens/MenuGameStateController.h"

namespace Qarn {

class Card;
class CardGrid;

// The player's collection, where cards are improved. Experienced players can filter it.
class CardsGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void HideMenu() override;

    // The buttons of the screen
    void OpenAvatar();
    void OpenBestiary();

    // For the tutorial. FindUpgradableCard returns a card that is in view and can be improved now, or null.
    void SetScrollingEnabled(bool isEnabled);
    Engine::SceneObject* FindUpgradableCard() const;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void ClosePopups();
    void LoadCards();
    void DrawShelf();
    void LoadFilters();
    void SaveFilters() const;
    void ApplyFilters();
    void OpenCard(const FuseEvolveCardIdent& ident);
    CardGrid& Grid() const;

    bool isLoadingFilters_ = false;
    bool isLookingForMaterial_ = false;  // that the card of the open popup needs; the list waits for the player
};

}  // namespace Qarn
