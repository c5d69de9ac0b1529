#pragma once

#include <optional>

#include "cards/Card.h"
#include "cards/FuseEvolveCardIdent.h"
#include "framework/events/Slot.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Popup in which the player improves a card: what its next level or rank brings, what that costs, and a moment of
// triumph when it is paid.
class CardUpgradePopup final : public CustomClosablePopup {
public:
    // With the player's card, after each upgrade.
    Engine::Event<const Card&> CardUpgraded;
    // The player wants to look for a material, which may lead to another screen.
    Engine::Event<> FindMaterialClicked;

    // The player must own the card.
    void Init(const Card& card);

    // The buttons of the popup
    void Upgrade();
    void UpgradeWithGems();

    void OnCreate() override;
    void OnEnable() override;
    void Fields(Engine::FieldReader& f) override;

protected:
    void HandlePopupOpened() override;
    void HandlePopupClosed() override;

private:
    // Null if a save without the card was loaded meanwhile.
    const Card* OwnCard() const;
    void Draw();
    void DrawStage(const Card& card);
    void DrawSteps(const Card& card, const Card& next);
    void DrawCost();
    void DrawNextRankMaterials(const Card& card);
    void TellWhatIsMissing(const Card& card);

    std::optional<FuseEvolveCardIdent> ident_;
    Brimwick::Events::Slot evtSlot_;
};

// The player must own the card.
CardUpgradePopup& OpenCardUpgradePopup(const Card& card);

}  // namespace Qarn
